namespace Vantor;

/// <summary>
/// Schedules notifications about one kind of event that the player waits for, and cancels them if the event
/// won't happen any more. Each subclass lies in the folder of its feature and is found automatically.
/// </summary>
public abstract class LocalNotificationTriggerComponent : NotificationsCheckTriggerComponent
{
    /// <param name="endpoints">When one of these endpoints answers, the component checks whether to schedule or cancel notifications. Without endpoints,
    /// subclasses start this check themselves.</param>
    protected LocalNotificationTriggerComponent(params EndpointType[] endpoints)
    {
        checkOnLoadedEndpoints = checkOnLoadedRuntimeEndpoints = endpoints.Length > 0;
        enpointsList.AddRange(endpoints);
    }

    protected static RuntimeLocalNotificationData notificationData => GameData.Get<RuntimeLocalNotificationScriptable>().Data;

    protected static DateTime ServerNow => GameTimeController.GetServerCurrentTime();

    /// <summary>
    /// Checks again when the player leaves the game's window. A notification may have been refused because of another one that isn't planned any more.
    /// Components that never check by themselves don't do so here either.
    /// </summary>
    protected override void OnFocus(bool hasFocus)
    {
        if (!hasFocus && checkOnLoadedEndpoints)
            UpdateNotification();
    }

    protected static void SendNotification(LocalNotificationSettings settings) => settings.SendNotification();

    protected static void CancelNotification(LocalNotificationType notificationType, string id)
    {
        if (notificationData.GetLocalNotification(notificationType, id) is not null)
            Send(new TriggerCancelLocalNotification(notificationType, id));
    }
}
