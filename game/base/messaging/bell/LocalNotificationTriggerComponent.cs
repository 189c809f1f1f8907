namespace Vantor;

/// <summary>Has notifications made of one kind of thing that the player waits for, and taken back when it no longer comes.
/// Each lies with the feature that it is about, and is found by itself.</summary>
public abstract class LocalNotificationTriggerComponent : NotificationsCheckTriggerComponent
{
    /// <param name="records">The answers that tell of the thing. Without any, the trigger only looks when it is asked to.</param>
    protected LocalNotificationTriggerComponent(params EndpointType[] records)
    {
        checkOnLoadedEndpoints = checkOnLoadedRuntimeEndpoints = records.Length > 0;
        enpointsList.AddRange(records);
    }

    protected static RuntimeLocalNotificationData notificationData => Containers.Get<RuntimeLocalNotificationScriptable>().Data;

    protected static DateTime ServerNow => GameTimeController.GetServerCurrentTime();

    protected static void SendNotification(LocalNotificationSettings settings) => settings.SendNotification();

    protected static void CancelNotification(LocalNotificationType kind, string id)
    {
        if (notificationData.GetLocalNotification(kind, id) is not null)
            Send(new TriggerCancelLocalNotification(kind, id));
    }
}
