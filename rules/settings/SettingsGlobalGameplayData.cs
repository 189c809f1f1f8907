namespace Vantor.SettingsData;

/// <summary>Values that belong to no single feature.</summary>
public class SettingsGlobalGameplayData : BaseData
{
    /// <summary>The hour of universal time at which a new day begins.</summary>
    public int dailyResetUtcHour;
    public float itemToBoxSizeMin;
    public float itemToBoxSizeMax;
    public LocalNotificationSettingsData localNotification = new();
    public GlobalAuctionConfig globalAuctionConfig = new();
    public GlobalGuessThePriceConfig globalGuessThePriceConfig = new();

    /// <summary>When the running day ends; at that very moment it is that moment.</summary>
    public DateTime GetCurrentDailyResetDate(DateTime now)
    {
        var reset = now.Date.AddHours(dailyResetUtcHour);
        return now > reset ? reset.AddDays(1) : reset;
    }
}
