using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Creates notifications. Those about a single feature are created in the folder of that feature.</summary>
public static class LocalNotificationFactory
{
    const int MorningHour = 8, EveningHour = 19;

    /// <summary>The current time in the device's time zone.</summary>
    public static DateTime Now => World.Current.Clock.GetLocalNow().DateTime;

    static DateTime Today => Now.Date;

    /// <summary>Converts a server time to the device's time zone.</summary>
    public static DateTime ToLocal(DateTime serverTime) =>
        TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(serverTime, DateTimeKind.Utc), World.Current.Clock.LocalTimeZone);

    public static string GetLocalNotificationLocalization(string key) => HelperCore.GetLocalizedString(Texts.LocalNotification, key);

    /// <param name="key">The common beginning of the text keys for the title and the message.</param>
    public static LocalNotificationSettings Make(LocalNotificationType notificationType, string id, DateTime fireTime, string key, bool isMovable = false)
    {
        var settings = new LocalNotificationSettings
        {
            notificationType = notificationType,
            id = id,
            fireTime = fireTime,
            adjustedNextAvailableDate = isMovable,
            key = key,
        };
        Write(settings);
        return settings;
    }

    /// <summary>Sets the title and the text in the player's current language.</summary>
    public static void Write(LocalNotificationSettings settings) =>
        (settings.title, settings.text) =
            (GetLocalNotificationLocalization($"{settings.key}_title"), GetLocalNotificationLocalization($"{settings.key}_message"));

    public static LocalNotificationSettings EnergyFullLocalNotification(DateTime fireDate) => Make(ENERGY_FULL, "", fireDate, "energy_notification");


    /// <summary>Creates a notification for a player who hasn't played for some days.</summary>
    public static LocalNotificationSettings ComebackNotification(string id, double days) =>
        Make(COMEBACK, id, Now.AddDays(days), "comeback_notification", isMovable: true);

    public static LocalNotificationSettings DayOfWeekLocalNotification(DayOfWeek weekday)
    {
        var name = weekday.ToString().ToLowerInvariant();
        return Make(DAY_OF_WEEK, name, GetNextDateForTheDayOfWeek(weekday), $"{name}_day_of_week_notification", isMovable: true);
    }

    public static LocalNotificationSettings DaysOutLocalNotification(int daysOut, double hours) =>
        MakeForDay(DAYS_OUT, daysOut, Today.AddDays(daysOut).AddHours(hours), "days_out");

    public static LocalNotificationSettings EarlyGameLevelLocalNotification(int level, int hour) =>
        Make(EARLY_GAME_LEVEL, "", GetNextTime(hour, 0), $"level_{level}", isMovable: true);

    public static LocalNotificationSettings MorningEngagementLocalNotification(int day) =>
        MakeForDay(MORNING_ENGAGEMENT, day, Today.AddDays(day - 1).AddHours(MorningHour), "morning_engagement");

    public static LocalNotificationSettings WeeklyEngagementLocalNotification(int day) =>
        MakeForDay(WEEKLY_ENGAGEMENT, day, Today.AddDays(day - 1).AddHours(EveningHour), "weekly_engagement");

    public static LocalNotificationSettings OnboardingLocalNotification() =>
        Make(ONBOARDING, "D0", Today + new TimeSpan(18, 20, 0), "onboarding", isMovable: true);

    static LocalNotificationSettings MakeForDay(LocalNotificationType notificationType, int day, DateTime fireTime, string key) =>
        Make(notificationType, $"D{day:00}", fireTime, $"{key}_D{day:00}", isMovable: true);

    /// <summary>Returns the next time at which the device's clock shows this hour and minute.</summary>
    public static DateTime GetNextTime(int hour, int minute)
    {
        var time = Today + new TimeSpan(hour, minute, 0);
        return Now < time ? time : time.AddDays(1);
    }

    /// <summary>Returns the next date that falls on this weekday. This can be today.</summary>
    public static DateTime GetNextDateForTheDayOfWeek(DayOfWeek weekday) => Today.AddDays((weekday - Today.DayOfWeek + 7) % 7);
}
