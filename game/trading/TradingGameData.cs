namespace Vantor;

/// <summary>Adds names to <see cref="GameData"/> for the data of the buildings in which the player trades.</summary>
public static class TradingGameData
{
    extension(GameData)
    {
        /// <summary>The player's pawnshop as the server last sent it.</summary>
        public static RuntimePawnshopData Pawnshop => GameData.Get<RuntimePawnshopScriptable>().Data;

        /// <summary>The player's flea market as the server last sent it.</summary>
        public static RuntimeFleaMarketData FleaMarket => GameData.Get<RuntimeFleaMarketScriptable>().Data;

        /// <summary>The player's deals in the global market, and the deal that is open on the page.</summary>
        public static GlobalMarketData GlobalMarket => GameData.Get<RuntimeGlobalMarketScriptable>().Data;
    }
}

/// <summary>Schedules when a building's data is loaded again. Used by the badges of the buildings in which the player trades.</summary>
static class BadgeReloadExtensions
{
    /// <summary>Schedules a reload for the given time. If a reload is already scheduled for an earlier time, changes nothing.</summary>
    public static void ScheduleReload(this BuildingNotificationsTriggerComponent badge, DateTime? time) =>
        badge.buildingLoadAgain?.SetReloadEndpointDate(time);

    public static void CancelScheduledReload(this BuildingNotificationsTriggerComponent badge) =>
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);

    /// <summary>Schedules a reload for the given time, instead of the one that was scheduled before. null only cancels that one.</summary>
    public static void ReplaceScheduledReload(this BuildingNotificationsTriggerComponent badge, DateTime? time)
    {
        badge.CancelScheduledReload();
        badge.ScheduleReload(time);
    }
}
