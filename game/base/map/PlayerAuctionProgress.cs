namespace Vantor;

/// <summary>What auctions ask of the player beyond his record.</summary>
sealed class PlayerAuctionProgress : IAuctionProgress
{
    public static readonly PlayerAuctionProgress Instance = new();

    public bool HasCompletedPinGoals(string pinId) => Containers.Get<RuntimePlayerMapPinsServerDataScriptable>().Data.GetMapPinStateData(pinId)?.hasCompletedGoals == true;

    public bool HasCompletedNormalCollection(Rarity rarity) => Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionsDataByTypeAndRarity(CollectionType.NORMAL, rarity)
        .Any(static one => Containers.Get<RuntimeCollectionsScriptable>().PlayerData.CollectionIsCompleted(one.collectionId));

    public bool HasDiscoveredItem(string itemConfigId) => Containers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(itemConfigId);
}

/// <summary>Whether the player may play an auction.</summary>
public static class AuctionCalls
{
    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    extension(SettingsAuctionData auction)
    {
        public bool IsPlayable(IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null) =>
            auction.IsPlayable(Player, PlayerAuctionProgress.Instance, GameTimeController.GetServerCurrentTime(), ignoreSubTypes);

        /// <summary>Each requirement's outcome.</summary>
        public List<(RequirementsType Type, bool Holds)> GetPlayableResults() =>
            auction.GetPlayableResults(Player, PlayerAuctionProgress.Instance, GameTimeController.GetServerCurrentTime());
    }
}
