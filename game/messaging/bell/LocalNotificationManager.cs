namespace Vantor;

/// <summary>Keeps the register of this device in step with what shows the notifications.</summary>
public sealed class LocalNotificationManager
{
    readonly LocalNotificationAPI localNotificationAPI;

    static RuntimeLocalNotificationData Register => Containers.Get<RuntimeLocalNotificationScriptable>().Data;

    public LocalNotificationManager(LocalNotificationAPI localNotificationAPI)
    {
        this.localNotificationAPI = localNotificationAPI;
        // what came due while the game was closed
        foreach (var one in Register.GetAllLocalNotifications(false))
            if (one.localNotificationSettings.fireTime <= LocalNotificationFactory.Now)
                Register.RemoveLocalNotification(one);
        localNotificationAPI.OnNotificationReceived += TriggerNotificationReceived;
    }

    public void ScheduledNotification(LocalNotificationSettings settings) =>
        Register.AddLocalNotification(new() { notificationId = localNotificationAPI.ScheduledNotification(settings), localNotificationSettings = settings });

    public void UpdateScheduledNotification(LocalNotificationData one) => localNotificationAPI.UpdateScheduledNotification(one.notificationId, one.localNotificationSettings);

    public void CancelScheduledNotification(LocalNotificationData one)
    {
        Register.RemoveLocalNotification(one);
        localNotificationAPI.CancelScheduledNotification(one.notificationId);
    }

    /// <summary>Others keep their distance only from what has rung.</summary>
    static void TriggerNotificationReceived(string notificationId, bool isShown)
    {
        if (Register.GetLocalNotification(notificationId) is not { } one)
            return;
        Register.RemoveLocalNotification(one);
        if (isShown)
            Register.lastNotificationReceived = one;
    }
}
