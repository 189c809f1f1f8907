namespace Vantor;

/// <summary>
/// Schedules notifications about one kind of event that the player waits for, and cancels them if it won't happen any more. Each subclass lies in the folder of
/// its feature and is found automatically.
/// </summary>
public abstract class LocalNotificationTriggerComponent : NotificationsCheckTriggerComponent
{
    /// <param name="records">The endpoints whose answers trigger a check. If there are none, it only checks when it is told to.</param>
    protected LocalNotificationTriggerComponent(params EndpointType[] records)
    {
        checkOnLoadedEndpoints = checkOnLoadedRuntimeEndpoints = records.Length > 0;
        enpointsList.AddRange(records);
    }

    protected static RuntimeLocalNotificationData notificationData => DataContainers.Get<RuntimeLocalNotificationScriptable>().Data;

    protected static DateTime ServerNow => GameTimeController.GetServerCurrentTime();

    protected static void SendNotification(LocalNotificationSettings settings) => settings.SendNotification();

    protected static void CancelNotification(LocalNotificationType kind, string id)
    {
        if (notificationData.GetLocalNotification(kind, id) is not null)
            Send(new TriggerCancelLocalNotification(kind, id));
    }
}
