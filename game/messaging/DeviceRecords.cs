namespace Vantor.RuntimeData;

/// <summary>What this device remembers of asking for a rating.</summary>
public class GameReviewData
{
    public bool hasAlreadyReviewed;

    /// <summary>Server time of the last rating or decline, as this device writes dates.</summary>
    public string latestGameReviewDate = "";
    public int latestGameReviewLevel = 1;
    public bool gameReviewIsOpen;
    public DateTime? latestGameReviewDateTime;
}

[SavedOnDevice("gameReviewData")]
public class RuntimeGameReviewScriptable : RuntimeScriptable<GameReviewData>;

/// <summary>When this device last asked to turn notifications on.</summary>
public class AskTurnOnNotificationsData : BaseData
{
    /// <summary>In server time, as this device writes dates.</summary>
    public string latestAskedTurnOn = "";
    public DateTime? latestAskedTurnOnDateTime;
}

[SavedOnDevice("askTurnOnNotificationsData")]
public class RuntimeAskTurnOnNotificationsScriptable : RuntimeScriptable<AskTurnOnNotificationsData>;

/// <summary>The notifications that this device will show.</summary>
public class RuntimeLocalNotificationData
{
    public NotificationDataDictionary allLocalNotifications = new();

    /// <summary>New ones keep their distance from it too.</summary>
    public LocalNotificationData? lastNotificationReceived;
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
