namespace Vantor;

/// <summary>Stores system notifications and shows them when they are due.</summary>
public abstract class LocalNotificationAPI
{
    /// <summary>Raised for each due notification, with its ID and whether it was shown.</summary>
    public event Action<string, bool>? OnNotificationReceived;

    /// <summary>Asks for the permission to show notifications.</summary>
    public abstract Task RequestAuthorization();

    /// <summary>Schedules a notification.</summary>
    /// <returns>The ID of the scheduled notification.</returns>
    public abstract string ScheduledNotification(LocalNotificationSettings settings);

    public abstract void UpdateScheduledNotification(string notificationId, LocalNotificationSettings settings);

    public abstract void CancelScheduledNotification(string notificationId);

    public abstract void CancelAllDeliveredNotifications();

    /// <summary>Shows all notifications that are due.</summary>
    public abstract void ShowDueNotifications();

    protected void TriggerNotificationReceived(string notificationId, bool isShown) => OnNotificationReceived?.Invoke(notificationId, isShown);
}
