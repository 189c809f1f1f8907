namespace Vantor;

/// <summary>The player's permission for system notifications. They are off until the player allows them.</summary>
public static class NotificationPermission
{
    const string permitionNotification = "android.permission.POST_NOTIFICATIONS";

    public static bool HasDevicePermission => PlayerPrefs.GetBool(permitionNotification);

    public static bool AreNotificationsEnabled => HasDevicePermission && GameData.PlayerConfigs.acceptPushNotifications;

    /// <summary>Stores the player's choice, and removes the queued popup that would ask for it.</summary>
    public static void SetNotificationsEnabled(bool isEnabled)
    {
        PlayerPrefs.SetBool(permitionNotification, isEnabled);
        GameData.PlayerConfigs.acceptPushNotifications = isEnabled;
        Send(new TriggerCancelQueuedUIPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS));
        if (!isEnabled)
            GameData.Get<RuntimeAskTurnOnNotificationsScriptable>().Data.UpdateAskTurnOn();
    }
}
