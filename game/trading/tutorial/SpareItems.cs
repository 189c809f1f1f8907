namespace Vantor;

/// <summary>Finds items that the player doesn't need, so that tips can suggest selling them.</summary>
public static class SpareItems
{
    public static bool Exist => DataContainers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData.Exists(IsSpare);

    /// <summary>Returns true if no collection needs the item, and no building that is open to the player could clean or repair it first.</summary>
    public static bool IsSpare(RuntimeItemData item) => !DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item) && item.state switch
    {
        ItemState.DIRTY => !HelperCity.IsOpenToPlayer(BuildingType.CLEANING),
        ItemState.BROKEN => !HelperCity.IsOpenToPlayer(BuildingType.REPAIRSHOP),
        _ => true,
    };
}
