namespace Vantor;

/// <summary>Tells how far the player has come on the map, in collections and in the catalog. Used to check the requirements of auctions.</summary>
sealed class CurrentPlayerProgress : IPlayerProgress
{
    public static readonly CurrentPlayerProgress Instance = new();

    public bool HasCompletedMapPinGoals(string pinId) =>
        GameData.Get<RuntimePlayerMapPinsServerDataScriptable>().Data.GetMapPinStateData(pinId)?.hasCompletedGoals == true;

    public bool HasCompletedCollectionOfRarity(Rarity rarity)
    {
        var ownCollections = GameData.Get<RuntimeCollectionsScriptable>().PlayerData;
        var collectionsOfRarity = GameData.CollectionSettings.GetCollectionsDataByTypeAndRarity(CollectionType.NORMAL, rarity);
        return collectionsOfRarity.Any(collection => ownCollections.CollectionIsCompleted(collection.collectionId));
    }

    public bool HasDiscoveredItem(string itemConfigId) => GameData.Catalog.HasDiscoveredItem(itemConfigId);
}

/// <summary>Checks whether the player can play an auction.</summary>
public static class SettingsAuctionDataExtensions
{
    extension(SettingsAuctionData auction)
    {
        /// <summary>Returns whether the player meets all requirements of the auction now, except the ignored ones.</summary>
        public bool IsPlayable(IReadOnlyCollection<RequirementsType>? ignoredRequirements = null) =>
            auction.IsPlayable(GameData.Player, CurrentPlayerProgress.Instance, GameTimeController.GetServerCurrentTime(), ignoredRequirements);

        /// <summary>Returns for each requirement whether it is met.</summary>
        public List<(RequirementsType Type, bool IsMet)> GetPlayableResults() =>
            auction.GetPlayableResults(GameData.Player, CurrentPlayerProgress.Instance, GameTimeController.GetServerCurrentTime());
    }
}
