namespace Vantor;

/// <summary>Rings while the game runs behind other windows: nothing stays behind once it is closed.</summary>
public sealed class ShopBell : LocalNotificationAPI
{
    const string PendingKey = "local_notification_test";

    /// <summary>Who hears it later, since the computer slept, would look for something long ready.</summary>
    static readonly TimeSpan mostDelay = TimeSpan.FromMinutes(1);

    /// <summary>By as much the server may think that something is ready before this device does.</summary>
    static readonly TimeSpan ahead = TimeSpan.FromSeconds(1);

    readonly Dictionary<string, LocalNotificationSettings> pending = PlayerPrefs.GetObject<Dictionary<string, LocalNotificationSettings>>(PendingKey, []);
    readonly List<string> due = [];

    static string WindowTitle => "Vantor";

    static LocalNotificationSettingsData Settings => Containers.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;

    /// <summary>Only Bob's question, or the bell in the settings, lets it ring.</summary>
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

    /// <summary>The player is back, and sees for himself.</summary>
    public override void CancelAllDeliveredNotifications()
    {
        if (World.Current.Window is { } window && window.Title != WindowTitle)
            window.Title = WindowTitle;
    }

    public override void Deliver()
    {
        var now = LocalNotificationFactory.Now;
        foreach (var (id, settings) in pending)
            if (settings.fireTime <= now + ahead)
                due.Add(id);
        if (due.Count == 0)
            return;
        foreach (var id in due)
        {
            pending.Remove(id, out var settings);
            // a game that was killed has forgotten it, and registered the same thing anew
            var isKnown = Containers.Get<RuntimeLocalNotificationScriptable>().Data.GetLocalNotification(id) is not null;
            TriggerNotificationReceived(id, isKnown && now - settings!.fireTime <= mostDelay && Ring(settings));
        }
        due.Clear();
        Save();
    }

    /// <returns>Whether it may.</returns>
    static bool Ring(LocalNotificationSettings settings)
    {
        var window = World.Current.Window;
        if (!BellPermission.IsOn || window?.HasFocus != false && !Settings.showInForeground)
            return false;
        HelperCore.TriggerAudio(AudioList.PAWNSHOP_BELL);
        // the player may have chosen another language since
        if (settings.key.Length > 0)
            LocalNotificationFactory.Write(settings);
        World.Current.Slot<DesktopMessages>().Show(settings.title, settings.text, FindIcon());
        window?.Title = $"{settings.title} - {WindowTitle}";
        return true;
    }

    /// <summary>The game's icon in a form that every desktop reads; empty when it can't be kept.</summary>
    static string FindIcon()
    {
        var file = DataFolder.File("icon.png");
        try
        {
            if (file.Length > 0 && !File.Exists(file))
                Icons.Get("app")?.Save(file);
            return file;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The bell rings without a picture: {failure.Message}");
            return "";
        }
    }
}
