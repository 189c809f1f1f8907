namespace Vantor;

/// <summary>Finds pins and auctions in the map's settings, and logs an error if they are missing.</summary>
public static class MapLookups
{
    extension(MapGameplayPinsData map)
    {
        /// <summary>Returns the pin that offers an auction.</summary>
        public GameplayPinData? GetPinByAuctionId(string auctionId) =>
            map.gameplayPinsData.Find(pin => pin.Offers(auctionId)) ?? Miss<GameplayPinData>($"Pin not found for auction id: {auctionId}");

        public GameplayPinData? GetPinForBigTask(string bigTaskId) =>
            map.Big5OnMap.FirstOrDefault(pin => pin.auctionsData.Exists(offer => offer.bigTasksId == bigTaskId)) ?? Miss<GameplayPinData>($"Pin not found for big task id: {bigTaskId}");

        /// <summary>Returns -1 if no auction belongs to the task.</summary>
        public int GetAuctionOrderForBigTask(string taskId) =>
            (map.GetPinsByType(MapPinType.BIG_FIVE).SelectMany(static pin => pin.auctionsData).FirstOrDefault(offer => offer.bigTasksId == taskId)
                ?? Miss<MapPinAuctionData>($"Auction order not found for task id: {taskId}"))?.order ?? -1;
    }

    static T? Miss<T>(string message) where T : class
    {
        VtrLogger.LogException(message);
        return null;
    }
}
