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
    /// </summary>
    protected override void OnFocus(bool hasFocus)
    {
        // without endpoints, only the subclass starts checks
        var startsChecksItself = checkOnLoadedEndpoints;
        if (!hasFocus && startsChecksItself)
            UpdateNotification();
    }

    /// <summary>Schedules a notification. It replaces an earlier one with the same type and ID.</summary>
    protected static void SendNotification(LocalNotificationSettings settings) => settings.SendNotification();

    /// <summary>Cancels a notification. Does nothing if it isn't scheduled.</summary>
    protected static void CancelNotification(LocalNotificationType notificationType, string id)
    {
        if (notificationData.GetLocalNotification(notificationType, id) is not null)
            Send(new TriggerCancelLocalNotification(notificationType, id));
    }
}
