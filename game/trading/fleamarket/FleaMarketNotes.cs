namespace Vantor;

/// <summary>What waits at the flea market.</summary>
public static class FleaMarketNotes
{
    extension(NotificationHelper)
    {
        /// <summary>No count of them is defined.</summary>
        public static int FleaMarketGetAmountItemsToAdd() => 0;

        /// <summary>Whether somebody at the flea market has something left.</summary>
        public static bool FleaMarketCompletedOffer() => Containers.Get<RuntimeFleaMarketScriptable>().Data is { playerFleaMarketData: not null, FleaMarketIsClosed: false };
    }
}
