namespace Vantor.RuntimeData;

/// <summary>One notification of the device. Its kind and its id together identify it.</summary>
public class LocalNotificationSettings
{
    /// <summary>A slot number, a building, a day; empty for kinds of which there is one at a time.</summary>
    public string id = "";
    public LocalNotificationType notificationType;

    /// <summary>What the keys of both texts begin with; empty for one of an earlier version.</summary>
    public string key = "";
    public string title = "";
    public string text = "";

    /// <summary>In the device's own time.</summary>
    public DateTime fireTime;

    /// <summary>Lets the scheduler move the time into the hours of the day; without it such a notification is refused.</summary>
    public bool adjustedNextAvailableDate;

    public void SendNotification() => Send(new TriggerLocalNotification(this));
}
