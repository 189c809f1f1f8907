namespace Vantor.RuntimeData;

/// <summary>When the player was last asked to rate the game, and whether the player has rated it.</summary>
public class GameReviewData
{
    public bool hasAlreadyReviewed;

    /// <summary>The server time of the last rating or refusal, written in the format of the player's language.</summary>
    public string latestGameReviewDate = "";
    public int latestGameReviewLevel = 1;
    public bool gameReviewIsOpen;

    /// <summary>
    /// The server time of the last rating or refusal. The game reads this field and not latestGameReviewDate, whose format depends on the language.
    /// </summary>
    public DateTime? latestGameReviewDateTime;

    public void SetHasReviewed()
    {
        hasAlreadyReviewed = true;
        SaveReviewTime();
        Send(new OnGameReview());
    }

    /// <summary>Remembers that a player of this level didn't want to rate the game now.</summary>
    public void NotNowToGameReview(int level)
    {
        latestGameReviewLevel = level;
        SaveReviewTime();
    }

    void SaveReviewTime()
    {
        latestGameReviewDateTime = GameTimeController.GetServerCurrentTime();
        latestGameReviewDate = latestGameReviewDateTime.Value.ToString(CultureInfo.CurrentCulture);
    }

    /// <summary>Returns the time since the last rating or refusal, or null if there was none.</summary>
    public TimeSpan? GetLatestGameReviewDateDifference() => GameTimeController.GetServerCurrentTime() - latestGameReviewDateTime;
}

[SavedOnDevice("gameReviewData")]
public class RuntimeGameReviewScriptable : RuntimeScriptable<GameReviewData>;

/// <summary>When this device last asked the player to turn on notifications.</summary>
public class AskTurnOnNotificationsData : BaseData
{
    /// <summary>
    /// The time in <see cref="latestAskedTurnOnDateTime"/> as a text in the format of the player's language. The game doesn't read this text.
    /// </summary>
    public string latestAskedTurnOn = "";
    public DateTime? latestAskedTurnOnDateTime;

    /// <summary>Remembers that the device asks the player now.</summary>
    public void UpdateAskTurnOn()
    {
        latestAskedTurnOnDateTime = GameTimeController.GetServerCurrentTime();
        latestAskedTurnOn = latestAskedTurnOnDateTime.Value.ToString(CultureInfo.CurrentCulture);
    }

    /// <summary>Returns the time since the device last asked the player, or null if it never did.</summary>
    public TimeSpan? GetLatestAskTurnOnDateDifference() => GameTimeController.GetServerCurrentTime() - latestAskedTurnOnDateTime;
}

[SavedOnDevice("askTurnOnNotificationsData")]
public class RuntimeAskTurnOnNotificationsScriptable : RuntimeScriptable<AskTurnOnNotificationsData>;

/// <summary>The notifications that are scheduled on this device.</summary>
public class RuntimeLocalNotificationData
{
    public NotificationDataDictionary allLocalNotifications = new();

    /// <summary>The notification that was shown last. Only a more important one may follow soon after it.</summary>
    public LocalNotificationData? lastNotificationReceived;

    Dictionary<LocalNotificationType, NotificationDataDictionaryById> NotificationsByType => allLocalNotifications.notificationDataDictionary;

    public LocalNotificationData? GetLocalNotification(LocalNotificationType notificationType, string id) =>
        NotificationsByType.GetValueOrDefault(notificationType)?.notificationDataDictionaryById.GetValueOrDefault(id);

    public LocalNotificationData? GetLocalNotification(string notificationId) =>
        GetAllLocalNotifications().Find(notification => notification.notificationId == notificationId);

    /// <summary>Returns the scheduled notifications, the earliest first.</summary>
    /// <param name="addLastNotificationReceived">True also returns the notification that was shown last.</param>
    public List<LocalNotificationData> GetAllLocalNotifications(bool addLastNotificationReceived = false)
    {
        var notifications = NotificationsByType.Values.SelectMany(static notificationsOfType => notificationsOfType.notificationDataDictionaryById.Values);
        if (addLastNotificationReceived && lastNotificationReceived is not null)
            notifications = notifications.Append(lastNotificationReceived);
        return [.. notifications.OrderBy(static notification => notification.localNotificationSettings.fireTime)];
    }

    public void AddLocalNotification(LocalNotificationData notification)
    {
        var settings = notification.localNotificationSettings;
        if (!NotificationsByType.TryGetValue(settings.notificationType, out var notificationsOfType))
            NotificationsByType[settings.notificationType] = notificationsOfType = new();
        notificationsOfType.notificationDataDictionaryById[settings.id] = notification;
    }

    /// <summary>Removes a notification. Returns false if it isn't scheduled any more, for example because another one has replaced it.</summary>
    public bool RemoveLocalNotification(LocalNotificationData notification)
    {
        var settings = notification.localNotificationSettings;
        var scheduled = GetLocalNotification(settings.notificationType, settings.id);

        // a replacement has the same settings.id, but always another notificationId
        var isStillScheduled = scheduled?.notificationId == notification.notificationId;
        if (!isStillScheduled)
            return false;

        NotificationsByType[settings.notificationType].notificationDataDictionaryById.Remove(settings.id);
        return true;
    }
}

[SavedOnDevice("localNotificationsData")]
public class RuntimeLocalNotificationScriptable : RuntimeScriptable<RuntimeLocalNotificationData>;

public class NotificationDataDictionary
{
    public Dictionary<LocalNotificationType, NotificationDataDictionaryById> notificationDataDictionary = [];
}

public class NotificationDataDictionaryById
{
    public Dictionary<string, LocalNotificationData> notificationDataDictionaryById = [];
}

public class LocalNotificationData
{
    /// <summary>The ID under which the platform knows the notification.</summary>
    public string notificationId = "";
    public LocalNotificationSettings localNotificationSettings = new();
}
