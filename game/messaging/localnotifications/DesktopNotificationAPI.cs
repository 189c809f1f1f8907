namespace Vantor;

/// <summary>Shows system notifications while the game runs in the background. After the game has been closed, none are shown.</summary>
public sealed class DesktopNotificationAPI : LocalNotificationAPI
{
    const string PendingNotificationsKey = "local_notification_test";

    /// <summary>A notification that is late by more than this time isn't shown any more. This can happen after the computer has slept.</summary>
    static readonly TimeSpan maxDelay = TimeSpan.FromMinutes(1);

    /// <summary>
    /// How much earlier than planned a notification may be shown. Needed because the clocks of the server and of this device may differ slightly.
    /// </summary>
    static readonly TimeSpan clockTolerance = TimeSpan.FromSeconds(1);

    readonly Dictionary<string, LocalNotificationSettings> pendingNotifications =
        PlayerPrefs.GetObject<Dictionary<string, LocalNotificationSettings>>(PendingNotificationsKey, []);
    readonly List<string> dueNotificationIds = [];

    static string WindowTitle => "Vantor";

    static LocalNotificationSettingsData Settings => GameData.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;

    /// <summary>Does nothing, because the player allows notifications in a popup of the game or on the game's settings page.</summary>
    public override Task RequestAuthorization() => Wait.NextFrame();

    public override string ScheduledNotification(LocalNotificationSettings settings)
    {
        var id = Guid.NewGuid().ToString();
        UpdateScheduledNotification(id, settings);
        return id;
    }

    public override void UpdateScheduledNotification(string notificationId, LocalNotificationSettings settings)
    {
        pendingNotifications[notificationId] = settings;
        SavePending();
    }

    public override void CancelScheduledNotification(string notificationId)
    {
        if (pendingNotifications.Remove(notificationId))
            SavePending();
    }

    void SavePending() => PlayerPrefs.SetObject(PendingNotificationsKey, pendingNotifications);

    /// <summary>Removes the latest notification's title from the title of the game's window, when the player returns to the game.</summary>
    public override void CancelAllDeliveredNotifications()
    {
        var window = World.Current.Window;
        if (window is not null && window.Title != WindowTitle)
            window.Title = WindowTitle;
    }

    public override void ShowDueNotifications()
    {
        var now = LocalNotificationFactory.LocalNow;
        foreach (var (id, settings) in pendingNotifications)
            if (settings.fireTime <= now + clockTolerance)
                dueNotificationIds.Add(id);
        if (dueNotificationIds.Count == 0)
            return;

        foreach (var id in dueNotificationIds)
            ShowOrDropNotification(id, now);
        dueNotificationIds.Clear();
        SavePending();
    }

    /// <summary>Shows a due notification. If it can't be shown, drops it.</summary>
    void ShowOrDropNotification(string id, DateTime now)
    {
        pendingNotifications.Remove(id, out var settings);
        var isShown = CanStillBeShown(id, settings!, now) && ShowNotification(settings!);
        TriggerNotificationReceived(id, isShown);
    }

    /// <summary>Returns false for a notification that is too late, or that the game no longer has on record.</summary>
    static bool CanStillBeShown(string id, LocalNotificationSettings settings, DateTime now)
    {
        // after a crash, the same notification can be pending twice, with different IDs. Only one of them is on record
        var isOnRecord = GameData.Get<RuntimeLocalNotificationScriptable>().Data.GetLocalNotification(id) is not null;
        return isOnRecord && now - settings.fireTime <= maxDelay;
    }

    /// <summary>Shows a notification and rings a bell, unless the player doesn't want any notifications or is just playing.</summary>
    /// <returns>True if the notification was shown.</returns>
    static bool ShowNotification(LocalNotificationSettings settings)
    {
        if (IsPlayerInGame() && !Settings.showInForeground)
            return false;
        if (!NotificationPermission.AreNotificationsEnabled)
            return false;

        HelperCore.TriggerAudio(AudioList.PAWNSHOP_BELL);

        // updates the texts, because the player may have changed the language. Notifications from old versions of the game have no text key
        var hasTextKey = settings.key.Length > 0;
        if (hasTextKey)
            LocalNotificationFactory.UpdateTexts(settings);
        World.Current.GetSingleton<DesktopNotifications>().ShowNotification(settings.title, settings.text, GetIconFile());

        // the title of the game's window also names the notification, until the player returns to the game
        World.Current.Window?.Title = $"{settings.title} - {WindowTitle}";
        return true;
    }

    /// <summary>Returns whether the game's window is in the foreground. Always true for a game without a window.</summary>
    static bool IsPlayerInGame() => World.Current.Window?.HasFocus ?? true;

    /// <summary>Returns the path of the game's icon as a PNG file, or an empty string if the file can't be written.</summary>
    static string GetIconFile()
    {
        var file = DataFolder.GetFilePath("icon.png");
        try
        {
            if (file.Length > 0 && !File.Exists(file))
                Icons.Get("app")?.Save(file);
            return file;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The notification is shown without an icon: {failure.Message}");
            return "";
        }
    }
}
