namespace Vantor;

/// <summary>Tells how far the player has come on the map, in collections and in the catalog. Used to check the requirements of auctions.</summary>
sealed class CurrentPlayerProgress : IPlayerProgress
{
    public static readonly CurrentPlayerProgress Instance = new();

    public bool HasCompletedMapPinGoals(string pinId) =>
        DataContainers.Get<RuntimePlayerMapPinsServerDataScriptable>().Data.GetMapPinStateData(pinId)?.hasCompletedGoals == true;

    public bool HasCompletedCollectionOfRarity(Rarity rarity) =>
        DataContainers.Get<SettingsCollectionsScriptable>().Data.GetCollectionsDataByTypeAndRarity(CollectionType.NORMAL, rarity)
            .Any(static collection => DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.CollectionIsCompleted(collection.collectionId));

    public bool HasDiscoveredItem(string itemConfigId) => DataContainers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(itemConfigId);
}

/// <summary>Checks whether the player can play an auction.</summary>
public static class SettingsAuctionDataExtensions
{
    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    extension(SettingsAuctionData auction)
    {
        public bool IsPlayable(IReadOnlyCollection<RequirementsType>? ignoredRequirements = null) =>
            auction.IsPlayable(Player, CurrentPlayerProgress.Instance, GameTimeController.GetServerCurrentTime(), ignoredRequirements);

        /// <summary>Returns for each requirement whether it is met.</summary>
        public List<(RequirementsType Type, bool IsMet)> GetPlayableResults() =>
            auction.GetPlayableResults(Player, CurrentPlayerProgress.Instance, GameTimeController.GetServerCurrentTime());
    }
}
