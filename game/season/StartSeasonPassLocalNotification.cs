using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules a notification of the operating system for the start of the next season. Does so only once per season.</summary>
public sealed class StartSeasonPassLocalNotification : LocalNotificationTriggerComponent
{
    const string KEY_LAST_SEASON_PASS = "last_season_local_notification";

    public StartSeasonPassLocalNotification() => checkOnLoadedEndpoints = true;

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<OnUpdateSeasonPass>(CheckAfterSeasonChange).Add<OnLevelUp>(_ => CheckActiveNotification());
    }

    void CheckAfterSeasonChange(OnUpdateSeasonPass change)
    {
        if (change.changeId || change.changeSeasonStatus)
            CheckActiveNotification();
    }

    /// <summary>Schedules the notification for the next season, once during each season in which the player can take part.</summary>
    protected override void CheckActiveNotification()
    {
        var season = CurrentSeason.AllSeasonsSettings.GetCurrentSeason(ServerNow);
        var canTakePart = GameData.PlayerStatus.level >= CurrentSeason.AllSeasonsSettings.unlockLevel;
        if (season is null || !canTakePart)
            return;

        var isAlreadyScheduled = PlayerPrefs.GetString(KEY_LAST_SEASON_PASS) == season.id;
        if (isAlreadyScheduled)
            return;

        PlayerPrefs.SetString(KEY_LAST_SEASON_PASS, season.id);
        SendNotification(LocalNotificationFactory.StartSeasonPassLocalNotification(season));
    }
}

/// <summary>Creates the operating system's notification for the start of the next season.</summary>
public static class SeasonNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        /// <summary>Creates the notification for the time when the current season ends, because the next one starts then.</summary>
        public static LocalNotificationSettings StartSeasonPassLocalNotification(SeasonPassData season) =>
            LocalNotificationFactory.CreateNotification(START_SEASON_PASS, "",
                LocalNotificationFactory.ToLocalTime(season.endDate), "start_season_pass_notification");
    }
}
