namespace Vantor;

/// <summary>What keeps the notifications until they are due, and shows them then.</summary>
public abstract class LocalNotificationAPI
{
    /// <summary>Hears the id of each notification whose time has come, and whether it was shown.</summary>
    public event Action<string, bool>? OnNotificationReceived;

    /// <summary>Settles whether the game may show any.</summary>
    public abstract Task RequestAuthorization();

    /// <returns>The id by which it is known from now on.</returns>
    public abstract string ScheduledNotification(LocalNotificationSettings settings);

    public abstract void UpdateScheduledNotification(string notificationId, LocalNotificationSettings settings);

    public abstract void CancelScheduledNotification(string notificationId);

    public abstract void CancelAllDeliveredNotifications();

    /// <summary>Shows what is due.</summary>
    public abstract void Deliver();

    protected void TriggerNotificationReceived(string notificationId, bool isShown) => OnNotificationReceived?.Invoke(notificationId, isShown);
}
