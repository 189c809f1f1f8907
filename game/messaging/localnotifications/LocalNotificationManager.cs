namespace Vantor;

/// <summary>Schedules and cancels notifications, and stores them in the device's register.</summary>
public sealed class LocalNotificationManager
{
    readonly LocalNotificationAPI localNotificationAPI;

    static RuntimeLocalNotificationData NotificationRegister => GameData.Get<RuntimeLocalNotificationScriptable>().Data;

    public LocalNotificationManager(LocalNotificationAPI localNotificationAPI)
    {
        this.localNotificationAPI = localNotificationAPI;
        // removes notifications that became due while the game was closed
        foreach (var notification in NotificationRegister.GetAllLocalNotifications())
            if (notification.localNotificationSettings.fireTime <= LocalNotificationFactory.LocalNow)
                NotificationRegister.RemoveLocalNotification(notification);
        localNotificationAPI.OnNotificationReceived += TriggerNotificationReceived;
    }

    public void ScheduledNotification(LocalNotificationSettings settings) =>
        NotificationRegister.AddLocalNotification(
            new() { notificationId = localNotificationAPI.ScheduledNotification(settings), localNotificationSettings = settings });

    public void UpdateScheduledNotification(LocalNotificationData notification) =>
        localNotificationAPI.UpdateScheduledNotification(notification.notificationId, notification.localNotificationSettings);

    public void CancelScheduledNotification(LocalNotificationData notification)
    {
        NotificationRegister.RemoveLocalNotification(notification);
        localNotificationAPI.CancelScheduledNotification(notification.notificationId);
    }

    /// <summary>Removes a due notification from the register. If it was shown, stores it as the last notification that the player has received.</summary>
    static void TriggerNotificationReceived(string notificationId, bool isShown)
    {
        if (NotificationRegister.GetLocalNotification(notificationId) is not { } notification)
            return;

        NotificationRegister.RemoveLocalNotification(notification);
        if (isShown)
            NotificationRegister.lastNotificationReceived = notification;
    }
}
