namespace Vantor;

/// <summary>What a player can sell without being sorry.</summary>
public static class SpareFinds
{
    public static bool AreThere => Containers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData.Exists(IsSpare);

    /// <summary>No collection needs it, and nobody in town could make more of it first.</summary>
    public static bool IsSpare(RuntimeItemData item) => !Containers.Get<RuntimeCollectionsScriptable>().PlayerData.Needs(item) && item.state switch
    {
        ItemState.DIRTY => !HelperCity.IsOpenToPlayer(BuildingType.CLEANING),
        ItemState.BROKEN => !HelperCity.IsOpenToPlayer(BuildingType.REPAIRSHOP),
        _ => true,
    };
}
