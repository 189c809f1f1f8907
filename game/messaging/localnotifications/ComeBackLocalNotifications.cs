using static Vantor.LocalNotificationType;

namespace Vantor;

// The notifications in this file invite players to return after they have closed the game.
// This platform can't show notifications then, so no code schedules them.

public sealed class ComeBackLocalNotification : LocalNotificationTriggerComponent
{
    const string NOTIFICATION_ID_FIRST_COMEBACK = "first_come_back", NOTIFICATION_ID_SECOND_COMEBACK = "second_come_back";
    const double DAYS_FIRST_COMEBACK = 1, DAYS_SECOND_COMEBACK = 1.5;

    protected override void CheckActiveNotification()
    {
        SendNotification(LocalNotificationFactory.ComebackNotification(NOTIFICATION_ID_FIRST_COMEBACK, DAYS_FIRST_COMEBACK));
        SendNotification(LocalNotificationFactory.ComebackNotification(NOTIFICATION_ID_SECOND_COMEBACK, DAYS_SECOND_COMEBACK));
    }
}

public sealed class DaysOfWeekLocalNotification : LocalNotificationTriggerComponent
{
    protected override void CheckActiveNotification()
    {
        foreach (var day in (ReadOnlySpan<DayOfWeek>)[DayOfWeek.Friday, DayOfWeek.Sunday, DayOfWeek.Monday])
            SendNotification(LocalNotificationFactory.DayOfWeekLocalNotification(day));
    }
}

public sealed class DaysOutLocalNotification : LocalNotificationTriggerComponent
{
    public DaysOutNotificationSettings[] daysOutNotificationSettings = [];

    protected override void CheckActiveNotification()
    {
        foreach (var (days, hours) in daysOutNotificationSettings)
            SendNotification(LocalNotificationFactory.DaysOutLocalNotification(days, hours));
    }

    public readonly record struct DaysOutNotificationSettings(int daysOut, double hours);
}

public sealed class EarlyGameLevelLocalNotification : LocalNotificationTriggerComponent
{
    public LevelNotificationSettings[] levelNotificationSettings = [];

    /// <summary>Schedules the notification for the player's level. If this level has none, cancels the one of an earlier level.</summary>
    protected override void CheckActiveNotification()
    {
        var level = GameData.PlayerStatus.level;
        var index = Array.FindIndex(levelNotificationSettings, entry => entry.level == level);
        if (index >= 0)
            SendNotification(LocalNotificationFactory.EarlyGameLevelLocalNotification(level, levelNotificationSettings[index].hour));
        else
            CancelNotification(EARLY_GAME_LEVEL, id: "");
    }

    public readonly record struct LevelNotificationSettings(int level, int hour);
}

public sealed class OnboardingLocalNotification : LocalNotificationTriggerComponent
{
    protected override void CheckActiveNotification()
    {
        if (!HelperCore.CheckTutorialHasCompleted(TutorialStageType.FirstAuction))
            SendNotification(LocalNotificationFactory.OnboardingLocalNotification());
    }
}

/// <summary>
/// Schedules one notification a day during the player's first month. The notification type decides whether all of them appear in the morning or in the evening.
/// </summary>
public sealed class EngagementLocalNotification : LocalNotificationTriggerComponent
{
    const int MAX_NOTIFICATIONS_PER_DAY = 10, MAX_DAY = 30;

    /// <summary>The number of days for which notifications are scheduled at once.</summary>
    const int ScheduledDays = MAX_NOTIFICATIONS_PER_DAY;

    public LocalNotificationType engagementNotificationType = MORNING_ENGAGEMENT;

    /// <summary>Schedules one notification for each of the next days.</summary>
    protected override void CheckActiveNotification()
    {
        var firstGameTime = LocalNotificationFactory.ToLocalTime(HelperCore.GetUserCreationDate());
        var timeSinceFirstGame = LocalNotificationFactory.LocalNow - firstGameTime;
        var firstDay = Math.Max(1, timeSinceFirstGame.Days);

        var lastDay = Math.Min(MAX_DAY, firstDay + ScheduledDays - 1);
        for (var day = firstDay; day <= lastDay; day++)
            SendNotification(CreateNotification(day));
    }

    LocalNotificationSettings CreateNotification(int day) => engagementNotificationType == MORNING_ENGAGEMENT
        ? LocalNotificationFactory.MorningEngagementLocalNotification(day)
        : LocalNotificationFactory.WeeklyEngagementLocalNotification(day);
}
