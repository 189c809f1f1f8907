namespace Vantor;

/// <summary>Extension methods that find pins and auctions in the settings of the map. They log an error if nothing is found.</summary>
public static class MapSettingsExtensions
{
    extension(MapGameplayPinsData map)
    {
        /// <summary>Returns the map pin that offers an auction, or null if there is none.</summary>
        public GameplayPinData? GetPinByAuctionId(string auctionId) =>
            map.gameplayPinsData.Find(pin => pin.HasAuction(auctionId)) ?? LogMissing<GameplayPinData>($"Pin not found for auction id: {auctionId}");

        public GameplayPinData? GetPinForBigTask(string bigTaskId) =>
            map.EnabledBig5Pins.FirstOrDefault(pin => pin.auctionsData.Exists(offer => offer.bigTasksId == bigTaskId))
            ?? LogMissing<GameplayPinData>($"Pin not found for big task id: {bigTaskId}");

        /// <summary>Returns the number of the auction that a set of Big 5 tasks unlocks, or -1 if there is none.</summary>
        public int GetAuctionOrderForBigTask(string taskId)
        {
            var offers = map.GetPinsByType(MapPinType.BIG_FIVE).SelectMany(static pin => pin.auctionsData);
            var unlockedOffer = offers.FirstOrDefault(offer => offer.bigTasksId == taskId)
                ?? LogMissing<MapPinAuctionData>($"Auction order not found for task id: {taskId}");
            return unlockedOffer?.order ?? -1;
        }
    }

    /// <summary>Logs an error and returns null.</summary>
    static T? LogMissing<T>(string message) where T : class
    {
        VtrLogger.LogException(message);
        return null;
    }
}
