namespace Vantor.RuntimeData;

/// <summary>What this device remembers of asking for a rating.</summary>
public class GameReviewData
{
    public bool hasAlreadyReviewed;

    /// <summary>Server time of the last rating or decline, as this device writes dates.</summary>
    public string latestGameReviewDate = "";
    public int latestGameReviewLevel = 1;
    public bool gameReviewIsOpen;

    /// <summary>The same moment. Only this one counts: another language reads other dates in the text.</summary>
    public DateTime? latestGameReviewDateTime;

    public void SetHasReviewed()
    {
        hasAlreadyReviewed = true;
        Note();
        Send(new OnGameReview());
    }

    public void NotNowToGameReview(int level)
    {
        latestGameReviewLevel = level;
        Note();
    }

    void Note()
    {
        latestGameReviewDateTime = GameTimeController.GetServerCurrentTime();
        latestGameReviewDate = latestGameReviewDateTime.Value.ToString(CultureInfo.CurrentCulture);
    }

    public TimeSpan? GetLatestGameReviewDateDifference() => GameTimeController.GetServerCurrentTime() - latestGameReviewDateTime;
}

[SavedOnDevice("gameReviewData")]
public class RuntimeGameReviewScriptable : RuntimeScriptable<GameReviewData>;

/// <summary>When this device last asked to turn notifications on.</summary>
public class AskTurnOnNotificationsData : BaseData
{
    /// <summary>In server time, as this device writes dates. Only the moment itself counts: another language reads other dates in it.</summary>
    public string latestAskedTurnOn = "";
    public DateTime? latestAskedTurnOnDateTime;

    public void UpdateAskTurnOn()
    {
        latestAskedTurnOnDateTime = GameTimeController.GetServerCurrentTime();
        latestAskedTurnOn = latestAskedTurnOnDateTime.Value.ToString(CultureInfo.CurrentCulture);
    }

    public TimeSpan? GetLatestAskTurnOnDateDifference() => GameTimeController.GetServerCurrentTime() - latestAskedTurnOnDateTime;
}

[SavedOnDevice("askTurnOnNotificationsData")]
public class RuntimeAskTurnOnNotificationsScriptable : RuntimeScriptable<AskTurnOnNotificationsData>;

/// <summary>The notifications that this device will show.</summary>
public class RuntimeLocalNotificationData
{
    public NotificationDataDictionary allLocalNotifications = new();

    /// <summary>New ones keep their distance from it too.</summary>
    public LocalNotificationData? lastNotificationReceived;

    Dictionary<LocalNotificationType, NotificationDataDictionaryById> Kinds => allLocalNotifications.notificationDataDictionary;

    public LocalNotificationData? GetLocalNotification(LocalNotificationType kind, string id) => Kinds.GetValueOrDefault(kind)?.notificationDataDictionaryById.GetValueOrDefault(id);

    public LocalNotificationData? GetLocalNotification(string notificationId) => GetAllLocalNotifications(false).Find(one => one.notificationId == notificationId);

    /// <summary>The earliest first.</summary>
    public List<LocalNotificationData> GetAllLocalNotifications(bool addLastNotificationReceived)
    {
        var all = Kinds.Values.SelectMany(static kind => kind.notificationDataDictionaryById.Values);
        if (addLastNotificationReceived && lastNotificationReceived is { } last)
            all = all.Append(last);
        return [.. all.OrderBy(static one => one.localNotificationSettings.fireTime)];
    }

    public void AddLocalNotification(LocalNotificationData one)
    {
        var settings = one.localNotificationSettings;
        if (!Kinds.TryGetValue(settings.notificationType, out var ofKind))
            Kinds[settings.notificationType] = ofKind = new();
        ofKind.notificationDataDictionaryById[settings.id] = one;
    }

    /// <summary>Removes this very notification: another one may have taken its place.</summary>
    public bool RemoveLocalNotification(LocalNotificationData one)
    {
        var settings = one.localNotificationSettings;
        return GetLocalNotification(settings.notificationType, settings.id)?.notificationId == one.notificationId
            && Kinds[settings.notificationType].notificationDataDictionaryById.Remove(settings.id);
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
    /// <summary>By which the platform knows it.</summary>
    public string notificationId = "";
    public LocalNotificationSettings localNotificationSettings = new();
}
