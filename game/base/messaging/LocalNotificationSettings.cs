namespace Vantor.RuntimeData;

/// <summary>A notification of the device. It is identified by its type and its ID together.</summary>
public class LocalNotificationSettings
{
    /// <summary>A slot number, a building or a day. Empty for types that have only one notification at a time.</summary>
    public string id = "";
    public LocalNotificationType notificationType;

    /// <summary>The beginning of the keys of both texts. Empty for a notification that an earlier version has saved.</summary>
    public string key = "";
    public string title = "";
    public string text = "";

    /// <summary>When the notification is shown, in the device's time zone.</summary>
    public DateTime fireTime;

    /// <summary>
    /// True lets the scheduler move the notification to a permitted hour of the day. Otherwise it is discarded if its own hour isn't permitted.
    /// </summary>
    public bool adjustedNextAvailableDate;

    public void SendNotification() => Send(new TriggerLocalNotification(this));
}
