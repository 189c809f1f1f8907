namespace Vantor.RuntimeData;

public static class CollectionScoutExtensions
{
    extension(RuntimeCollectionScriptableData collections)
    {
        /// <summary>Chooses the auction that is most likely to contain a missing item of the collection for which the scout is searching.</summary>
        public void UpdateScoutChosenGameplay(PlayerData playerData)
        {
            collections.ScoutChosenGameplayId = null;
            if (!collections.IsScoutActive() || collections.GetCollectionSaveByCollectionId(collections.scout.collectionId) is not { } save)
                return;

            try
            {
                var missingItemIds = save.GetItemsOfInterest();
                var level = playerData.playerStatus.level;
                var auctions = GameData.Get<DatabaseAuctionsScriptable>().GetAvailableAuctionsWithOneOfItems(missingItemIds, level, includeFTUE: false);
                collections.ScoutChosenGameplayId = new ItemProbabilityCalculator(GameData.Get<DatabaseAuctionPoolsScriptable>())
                    .GetAuctionWithHighestProbabilityForItems(auctions, missingItemIds, level).Auction?.id ?? "";
            }
            catch (Exception failure)
            {
                VtrLogger.LogException(failure);
            }
        }
    }
}
