namespace Vantor.SettingsData;

/// <summary>Settings that don't belong to a single feature.</summary>
public class SettingsGlobalGameplayData : BaseData
{
    /// <summary>The hour (UTC) at which a new day begins in the game.</summary>
    public int dailyResetUtcHour;
    public float itemToBoxSizeMin;
    public float itemToBoxSizeMax;
    public LocalNotificationSettingsData localNotification = new();
    public GlobalAuctionConfig globalAuctionConfig = new();
    public GlobalGuessThePriceConfig globalGuessThePriceConfig = new();

    /// <summary>Returns the time at which the current day of the game ends. Exactly at the end of a day, this is the current time.</summary>
    public DateTime GetCurrentDailyResetDate(DateTime now)
    {
        var todaysReset = now.Date.AddHours(dailyResetUtcHour);
        return now <= todaysReset ? todaysReset : todaysReset.AddDays(1);
    }
}
