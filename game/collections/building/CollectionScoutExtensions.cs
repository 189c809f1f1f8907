namespace Vantor.RuntimeData;

public static class CollectionScoutExtensions
{
    extension(RuntimeCollectionScriptableData collections)
    {
        /// <summary>Chooses the auction that is most likely to contain a missing item of the collection for which the scout is searching.</summary>
        public void UpdateScoutChosenGameplay(PlayerData playerData)
        {
            collections.ScoutChosenGameplayId = null;
            if (!collections.IsScoutActive())
                return;

            var save = collections.GetCollectionSaveByCollectionId(collections.scout.collectionId);
            if (save is null)
                return;

            // after an error, the id stays null
            try
            {
                collections.ScoutChosenGameplayId = FindBestAuctionId(save.GetItemsOfInterest(), playerData.playerStatus.level);
            }
            catch (Exception failure)
            {
                VtrLogger.LogException(failure);
            }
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
