namespace Vantor;

/// <summary>Calculates what the flea market's badges in the city show.</summary>
public static class FleaMarketBadgeExtensions
{
    extension(NotificationHelper)
    {
        /// <summary>Returns the number of the player's items that the flea market asks for. The game doesn't count them, so the result is always 0.</summary>
        public static int FleaMarketGetAmountItemsToAdd() => 0;

        /// <summary>Despite its name, returns true if any stall of the flea market still has an open offer.</summary>
        public static bool FleaMarketCompletedOffer() =>
            GameData.FleaMarket.playerFleaMarketData is not null && !GameData.FleaMarket.FleaMarketIsClosed;
    }
}
