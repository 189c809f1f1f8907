namespace Vantor;

/// <summary>Creates items for sample pages that don't load a player.</summary>
public static class SampleInventory
{
    /// <summary>Fills the inventory if it is empty, always with the same items.</summary>
    public static PlayerInventoryData Fill(int count, int limit)
    {
        var inventory = Containers.Get<RuntimePlayerInventoryScriptable>().Data;
        if (inventory.itemsData.Count > 0)
            return inventory;
        SamplePlayers.Fill(inventory, Containers.Get<DatabaseItemsScriptable>(), count, limit);
        return inventory;
    }
}
