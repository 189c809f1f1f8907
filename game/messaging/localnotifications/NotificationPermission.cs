namespace Vantor;

/// <summary>The player's permission for system notifications. They are off until the player allows them.</summary>
public static class NotificationPermission
{
    const string permitionNotification = "android.permission.POST_NOTIFICATIONS";

    static PlayerConfigs Configs => DataContainers.Get<RuntimePlayerConfigsScriptable>().Data;

    public static bool HasPlayerAgreed => PlayerPrefs.GetBool(permitionNotification);

    public static bool AreNotificationsTurnedOn => HasPlayerAgreed && Configs.acceptPushNotifications;

    /// <summary>Stores the player's choice, and removes the queued popup that would ask for it.</summary>
    public static void SetNotificationsAllowed(bool isAllowed)
    {
        PlayerPrefs.SetBool(permitionNotification, isAllowed);
        Configs.acceptPushNotifications = isAllowed;
        Send(new TriggerCancelQueuedUIPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS));
        if (!isAllowed)
            DataContainers.Get<RuntimeAskTurnOnNotificationsScriptable>().Data.UpdateAskTurnOn();
    }
}
