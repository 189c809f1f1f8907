namespace Vantor;

/// <summary>Schedules and cancels notifications, and stores them in the device's register.</summary>
public sealed class LocalNotificationManager
{
    readonly LocalNotificationAPI localNotificationAPI;

    static RuntimeLocalNotificationData NotificationRegister => GameData.Get<RuntimeLocalNotificationScriptable>().Data;

    public LocalNotificationManager(LocalNotificationAPI localNotificationAPI)
    {
        this.localNotificationAPI = localNotificationAPI;
        RemoveMissedNotifications();
        localNotificationAPI.OnNotificationReceived += TriggerNotificationReceived;
    }

    /// <summary>Removes the notifications that became due while the game was closed.</summary>
    static void RemoveMissedNotifications()
    {
        foreach (var notification in NotificationRegister.GetAllLocalNotifications(addLastNotificationReceived: false))
            if (notification.localNotificationSettings.fireTime <= LocalNotificationFactory.LocalNow)
                NotificationRegister.RemoveLocalNotification(notification);
    }

    /// <summary>Schedules a new notification.</summary>
    public void ScheduledNotification(LocalNotificationSettings settings)
    {
        var id = localNotificationAPI.ScheduledNotification(settings);
        NotificationRegister.AddLocalNotification(new() { notificationId = id, localNotificationSettings = settings });
    }

    public void UpdateScheduledNotification(LocalNotificationData notification) =>
        localNotificationAPI.UpdateScheduledNotification(notification.notificationId, notification.localNotificationSettings);

    public void CancelScheduledNotification(LocalNotificationData notification)
    {
        NotificationRegister.RemoveLocalNotification(notification);
        localNotificationAPI.CancelScheduledNotification(notification.notificationId);
    }

    /// <summary>
    /// Called when a notification has become due. Removes it from the register. If it was shown, stores it as the last notification that the player has
    /// received.
    /// </summary>
    static void TriggerNotificationReceived(string notificationId, bool isShown)
    {
        var notification = NotificationRegister.GetLocalNotification(notificationId);
        if (notification is null)
            return;

        NotificationRegister.RemoveLocalNotification(notification);
        if (isShown)
            NotificationRegister.lastNotificationReceived = notification;
    }
}
