namespace Vantor;

/// <summary>Items for pages that are opened without a player.</summary>
public static class SampleInventory
{
    /// <summary>Fills an inventory that is still empty; always with the same items.</summary>
    public static PlayerInventoryData Fill(int count, int limit)
    {
        var inventory = Containers.Get<RuntimePlayerInventoryScriptable>().Data;
        if (inventory.itemsData.Count > 0)
            return inventory;
        SamplePlayers.Fill(inventory, Containers.Get<DatabaseItemsScriptable>(), count, limit);
        return inventory;
    }
}
