namespace Vantor;

/// <summary>Shows system notifications while the game runs in the background. After the game has been closed, none are shown.</summary>
public sealed class DesktopNotificationAPI : LocalNotificationAPI
{
    const string PendingKey = "local_notification_test";

    /// <summary>The longest delay with which a notification is still shown. It can be late if the computer has slept.</summary>
    static readonly TimeSpan maxDelay = TimeSpan.FromMinutes(1);

    /// <summary>The time by which notifications are shown early, because the clocks of the server and of this device may differ slightly.</summary>
    static readonly TimeSpan clockTolerance = TimeSpan.FromSeconds(1);

    readonly Dictionary<string, LocalNotificationSettings> pending = PlayerPrefs.GetObject<Dictionary<string, LocalNotificationSettings>>(PendingKey, []);
    readonly List<string> due = [];

    static string WindowTitle => "Vantor";

    static LocalNotificationSettingsData Settings => DataContainers.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;

    /// <summary>Does nothing, because the player gives the permission in a popup or in the settings.</summary>
    public override Task RequestAuthorization() => Wait.NextFrame();

    public override string ScheduledNotification(LocalNotificationSettings settings)
    {
        var id = Guid.NewGuid().ToString();
        UpdateScheduledNotification(id, settings);
        return id;
    }

    public override void UpdateScheduledNotification(string notificationId, LocalNotificationSettings settings)
    {
        pending[notificationId] = settings;
        Save();
    }

    public override void CancelScheduledNotification(string notificationId)
    {
        if (pending.Remove(notificationId))
            Save();
    }

    void Save() => PlayerPrefs.SetObject(PendingKey, pending);

    /// <summary>Resets the window title when the player returns to the game.</summary>
    public override void CancelAllDeliveredNotifications()
    {
        if (World.Current.Window is { } window && window.Title != WindowTitle)
            window.Title = WindowTitle;
    }

    public override void ShowDueNotifications()
    {
        var now = LocalNotificationFactory.Now;
        foreach (var (id, settings) in pending)
            if (settings.fireTime <= now + clockTolerance)
                due.Add(id);
        if (due.Count == 0)
            return;
        foreach (var id in due)
        {
            pending.Remove(id, out var settings);
            // doesn't show a notification that is missing in the register, because it has been scheduled again after a crash
            var isKnown = DataContainers.Get<RuntimeLocalNotificationScriptable>().Data.GetLocalNotification(id) is not null;
            TriggerNotificationReceived(id, isKnown && now - settings!.fireTime <= maxDelay && Show(settings));
        }
        due.Clear();
        Save();
    }

    /// <returns>True if the notification was shown.</returns>
    static bool Show(LocalNotificationSettings settings)
    {
        var window = World.Current.Window;
        if (!NotificationPermission.IsOn || window?.HasFocus != false && !Settings.showInForeground)
            return false;
        HelperCore.TriggerAudio(AudioList.PAWNSHOP_BELL);
        // writes the text again, because the player may have changed the language
        if (settings.key.Length > 0)
            LocalNotificationFactory.Write(settings);
        World.Current.GetSingleton<DesktopNotifications>().Show(settings.title, settings.text, FindIcon());
        window?.Title = $"{settings.title} - {WindowTitle}";
        return true;
    }

    /// <summary>Returns the path of the game's icon as a PNG file, or an empty string if the file can't be written.</summary>
    static string FindIcon()
    {
        var file = DataFolder.GetFile("icon.png");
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
