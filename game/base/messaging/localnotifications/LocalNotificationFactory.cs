using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Creates notifications. Those about a single feature are created in the folder of that feature.</summary>
public static class LocalNotificationFactory
{
    const int MorningHour = 8, EveningHour = 19;

    /// <summary>The current time in the device's time zone.</summary>
    public static DateTime LocalNow => World.Current.Clock.GetLocalNow().DateTime;

    static DateTime LocalToday => LocalNow.Date;

    /// <summary>Converts a server time to the device's time zone.</summary>
    public static DateTime ToLocalTime(DateTime serverTime) =>
        TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(serverTime, DateTimeKind.Utc), World.Current.Clock.LocalTimeZone);

    public static string GetLocalNotificationLocalization(string key) => HelperCore.GetLocalizedString(TextTables.LocalNotification, key);

    /// <param name="id">What the notification is about, for example a slot number. Empty for types with only one notification at a time.</param>
    /// <param name="fireTime">When the notification is shown, in the device's time zone.</param>
    /// <param name="key">The common beginning of the text keys for the title and the message.</param>
    /// <param name="isMovable">True if the notification may be moved to a permitted hour of the day. Otherwise it is discarded at another hour.</param>
    public static LocalNotificationSettings CreateNotification(LocalNotificationType notificationType,
        string id, DateTime fireTime, string key, bool isMovable = false)
    {
        var settings = new LocalNotificationSettings
        {
            notificationType = notificationType,
            id = id,
            fireTime = fireTime,
            adjustedNextAvailableDate = isMovable,
            key = key,
        };
        UpdateTexts(settings);
        return settings;
    }

    /// <summary>Sets the title and the text in the player's current language.</summary>
    public static void UpdateTexts(LocalNotificationSettings settings)
    {
        settings.title = GetLocalNotificationLocalization($"{settings.key}_title");
        settings.text = GetLocalNotificationLocalization($"{settings.key}_message");
    }

    public static LocalNotificationSettings EnergyFullLocalNotification(DateTime fireDate) =>
        CreateNotification(ENERGY_FULL, "", fireDate, "energy_notification");

    /// <summary>Creates a notification for a player who hasn't played for some days.</summary>
    public static LocalNotificationSettings ComebackNotification(string id, double days) =>
        CreateNotification(COMEBACK, id, LocalNow.AddDays(days), "comeback_notification", isMovable: true);

    public static LocalNotificationSettings DayOfWeekLocalNotification(DayOfWeek weekday)
    {
        var name = weekday.ToString().ToLowerInvariant();
        return CreateNotification(DAY_OF_WEEK, name, GetNextDateForTheDayOfWeek(weekday), $"{name}_day_of_week_notification", isMovable: true);
    }

    /// <summary>Creates a notification for a player who hasn't played for this number of days.</summary>
    /// <param name="hours">The hour of the day at which it is shown.</param>
    public static LocalNotificationSettings DaysOutLocalNotification(int daysOut, double hours) =>
        CreateNotificationForDay(DAYS_OUT, daysOut, LocalToday.AddDays(daysOut).AddHours(hours), "days_out");

    public static LocalNotificationSettings EarlyGameLevelLocalNotification(int level, int hour) =>
        CreateNotification(EARLY_GAME_LEVEL, "", GetNextTime(hour, 0), $"level_{level}", isMovable: true);

    /// <param name="day">The number of the day on which it is shown. Today is day 1.</param>
    public static LocalNotificationSettings MorningEngagementLocalNotification(int day) =>
        CreateNotificationForDay(MORNING_ENGAGEMENT, day, LocalToday.AddDays(day - 1).AddHours(MorningHour), "morning_engagement");

    /// <param name="day">The number of the day on which it is shown. Today is day 1.</param>
    public static LocalNotificationSettings WeeklyEngagementLocalNotification(int day) =>
        CreateNotificationForDay(WEEKLY_ENGAGEMENT, day, LocalToday.AddDays(day - 1).AddHours(EveningHour), "weekly_engagement");

    public static LocalNotificationSettings OnboardingLocalNotification() =>
        CreateNotification(ONBOARDING, "D0", LocalToday + new TimeSpan(18, 20, 0), "onboarding", isMovable: true);

    /// <summary>Creates a notification of a type with different texts for each day. The ID and the text keys contain the day, for example "D07".</summary>
    static LocalNotificationSettings CreateNotificationForDay(LocalNotificationType notificationType, int day, DateTime fireTime, string key) =>
        CreateNotification(notificationType, $"D{day:00}", fireTime, $"{key}_D{day:00}", isMovable: true);

    /// <summary>Returns the next time at which the device's clock shows this hour and minute.</summary>
    public static DateTime GetNextTime(int hour, int minute)
    {
        var time = LocalToday + new TimeSpan(hour, minute, 0);
        return LocalNow < time ? time : time.AddDays(1);
    }

    /// <summary>Returns the next date that falls on this weekday. This can be today.</summary>
    public static DateTime GetNextDateForTheDayOfWeek(DayOfWeek weekday)
    {
        const int daysOfWeek = 7;
        var daysUntilThen = (weekday - LocalToday.DayOfWeek + daysOfWeek) % daysOfWeek;
        return LocalToday.AddDays(daysUntilThen);
    }
}
