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
        foreach (var one in Register.GetAllLocalNotifications(false))
            if (one.localNotificationSettings.fireTime <= LocalNotificationFactory.Now)
                Register.RemoveLocalNotification(one);
        localNotificationAPI.OnNotificationReceived += TriggerNotificationReceived;
    }

    public void ScheduledNotification(LocalNotificationSettings settings) =>
        Register.AddLocalNotification(new() { notificationId = localNotificationAPI.ScheduledNotification(settings), localNotificationSettings = settings });

    public void UpdateScheduledNotification(LocalNotificationData one) =>
        localNotificationAPI.UpdateScheduledNotification(one.notificationId, one.localNotificationSettings);

    public void CancelScheduledNotification(LocalNotificationData one)
    {
        Register.RemoveLocalNotification(one);
        localNotificationAPI.CancelScheduledNotification(one.notificationId);
    }

    /// <summary>Removes a due notification from the register. Stores its time if it was shown, because later ones keep a distance from it.</summary>
    static void TriggerNotificationReceived(string notificationId, bool isShown)
    {
        if (Register.GetLocalNotification(notificationId) is not { } one)
            return;
        Register.RemoveLocalNotification(one);
        if (isShown)
            Register.lastNotificationReceived = one;
    }
}
