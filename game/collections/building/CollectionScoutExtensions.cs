namespace Vantor.RuntimeData;

public static class CollectionScoutExtensions
{
    extension(RuntimeCollectionScriptableData collections)
    {
        /// <summary>Chooses the auction that is most likely to contain a missing item of the collection for which the scout is searching.</summary>
        public void UpdateScoutChosenGameplay(PlayerData playerData)
        {
            var auctionId = collections.IsScoutActive() ? FindAuctionForScout(collections, playerData) : null;
            collections.ScoutChosenGameplayId = auctionId;
        }
    }

    /// <summary>Returns the id of the auction that the scout recommends. Null if the scout's collection has no data yet, or after an error.</summary>
    static string? FindAuctionForScout(RuntimeCollectionScriptableData collections, PlayerData playerData)
    {
        var save = collections.GetCollectionSaveByCollectionId(collections.scout.collectionId);
        if (save is null)
            return null;

        try
        {
            return FindBestAuctionId(save.GetItemsOfInterest(), playerData.playerStatus.level);
        }
        catch (Exception failure)
        {
            VtrLogger.LogException(failure);
            return null;
        }
    }

    /// <summary>Returns the id of the auction that is most likely to contain one of the items. Empty if no auction contains any of them.</summary>
    static string FindBestAuctionId(List<string> itemIds, int playerLevel)
    {
        var auctions = GameData.Get<DatabaseAuctionsScriptable>().GetAvailableAuctionsWithOneOfItems(itemIds, playerLevel, includeFTUE: false);
        var calculator = new ItemProbabilityCalculator(GameData.Get<DatabaseAuctionPoolsScriptable>());
        return calculator.GetAuctionWithHighestProbabilityForItems(auctions, itemIds, playerLevel).Auction?.id ?? "";
    }
}
