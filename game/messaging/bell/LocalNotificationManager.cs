namespace Vantor;

/// <summary>Schedules and cancels notifications, and stores them in the device's register.</summary>
public sealed class LocalNotificationManager
{
    readonly LocalNotificationAPI localNotificationAPI;

    static RuntimeLocalNotificationData Register => DataContainers.Get<RuntimeLocalNotificationScriptable>().Data;

    public LocalNotificationManager(LocalNotificationAPI localNotificationAPI)
    {
        this.localNotificationAPI = localNotificationAPI;
        // removes notifications that became due while the game was closed
        foreach (var notification in Register.GetAllLocalNotifications(false))
            if (notification.localNotificationSettings.fireTime <= LocalNotificationFactory.Now)
                Register.RemoveLocalNotification(notification);
        localNotificationAPI.OnNotificationReceived += TriggerNotificationReceived;
    }

    public void ScheduledNotification(LocalNotificationSettings settings) =>
        Register.AddLocalNotification(new() { notificationId = localNotificationAPI.ScheduledNotification(settings), localNotificationSettings = settings });

    public void UpdateScheduledNotification(LocalNotificationData notification) =>
        localNotificationAPI.UpdateScheduledNotification(notification.notificationId, notification.localNotificationSettings);

    public void CancelScheduledNotification(LocalNotificationData notification)
    {
        Register.RemoveLocalNotification(notification);
        localNotificationAPI.CancelScheduledNotification(notification.notificationId);
    }

    /// <summary>Removes a due notification from the register.
    /// If it was shown, stores it as the last one, because the next one must be some hours later.</summary>
    static void TriggerNotificationReceived(string notificationId, bool isShown)
    {
        if (Register.GetLocalNotification(notificationId) is not { } notification)
            return;
        Register.RemoveLocalNotification(notification);
        if (isShown)
            Register.lastNotificationReceived = notification;
    }
}
