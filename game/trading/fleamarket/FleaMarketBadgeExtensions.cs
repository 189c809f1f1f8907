namespace Vantor;

/// <summary>Values for the flea market's notifications.</summary>
public static class FleaMarketBadgeExtensions
{
    extension(NotificationHelper)
    {
        /// <summary>Always 0: such items aren't counted.</summary>
        public static int FleaMarketGetAmountItemsToAdd() => 0;

        /// <summary>Returns whether any stall still has an open offer.</summary>
        public static bool FleaMarketCompletedOffer() =>
            DataContainers.Get<RuntimeFleaMarketScriptable>().Data is { playerFleaMarketData: not null, FleaMarketIsClosed: false };
    }
}
