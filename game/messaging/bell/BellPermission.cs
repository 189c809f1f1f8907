namespace Vantor;

/// <summary>Whether the game may ring when something is ready. Nobody has allowed it at first.</summary>
public static class BellPermission
{
    const string permitionNotification = "android.permission.POST_NOTIFICATIONS";

    static PlayerConfigs Configs => Containers.Get<RuntimePlayerConfigsScriptable>().Data;

    public static bool IsGranted => PlayerPrefs.GetBool(permitionNotification);

    public static bool IsOn => IsGranted && Configs.acceptPushNotifications;

    /// <summary>Who turns it on or off has answered Bob too.</summary>
    public static void Set(bool isOn)
    {
        PlayerPrefs.SetBool(permitionNotification, isOn);
        Configs.acceptPushNotifications = isOn;
        Send(new TriggerCancelQueuedUIPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS));
        if (!isOn)
            Containers.Get<RuntimeAskTurnOnNotificationsScriptable>().Data.UpdateAskTurnOn();
    }
}
