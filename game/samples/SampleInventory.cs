namespace Vantor;

/// <summary>Creates items for sample pages that don't load a player.</summary>
public static class SampleInventory
{
    /// <summary>Fills the player's inventory with sample items if it is empty. They are always the same.</summary>
    public static PlayerInventoryData FillAndGetPlayerInventory(int itemCount, int inventoryCapacity)
    {
        var inventory = GameData.Inventory;
        if (inventory.itemsData.Count > 0)
            return inventory;

        SamplePlayerGenerator.FillInventory(inventory, GameData.Items, itemCount, inventoryCapacity);
        return inventory;
    }
}
