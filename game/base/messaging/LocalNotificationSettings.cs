namespace Vantor.RuntimeData;

/// <summary>A notification that the device shows at a certain time. Its type and its ID together identify it.</summary>
public class LocalNotificationSettings
{
    /// <summary>What the notification is about, for example a slot number, an auction or a day. Empty for types with only one notification at a time.</summary>
    public string id = "";
    public LocalNotificationType notificationType;

    /// <summary>The common beginning of the text keys for the title and the message. Empty if an earlier version of the game saved the notification.</summary>
    public string key = "";
    public string title = "";
    public string text = "";

    /// <summary>When the notification is shown, in the device's time zone.</summary>
    public DateTime fireTime;

    /// <summary>
    /// True if the scheduler may move the notification to a permitted hour of the day. If false, a notification at another hour is discarded.
    /// </summary>
    public bool adjustedNextAvailableDate;

    /// <summary>Schedules this notification on the device.</summary>
    public void SendNotification() => Send(new TriggerLocalNotification(this));
}
