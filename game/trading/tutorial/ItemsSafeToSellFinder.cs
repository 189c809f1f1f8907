namespace Vantor;

/// <summary>Finds items that the player doesn't need. Tips suggest selling them.</summary>
public static class ItemsSafeToSellFinder
{
    public static bool PlayerHasItemsSafeToSell => GameData.Inventory.itemsData.Exists(IsSafeToSell);

    /// <summary>Returns true if no collection needs the item, and the player has no building that could clean or repair it before the sale.</summary>
    public static bool IsSafeToSell(RuntimeItemData item)
    {
        if (GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item))
            return false;

        return item.state switch
        {
            ItemState.DIRTY => !HelperCity.IsBuildingAvailable(BuildingType.CLEANING),
            ItemState.BROKEN => !HelperCity.IsBuildingAvailable(BuildingType.REPAIRSHOP),
            _ => true,
        };
    }
}
