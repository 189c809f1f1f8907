using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Decides which system notifications are scheduled.
/// They are shown only at daytime and not too soon after each other. More important ones replace others.</summary>
public class LocalNotificationController : InitializationSystem
{
    public const string POPUP_ASK_TURN_ON_NOTIFICATIONS = "IN_ASK_NOTIFICATIONS";

    /// <summary>
    /// The types of notifications, the most important one first. Every type must be listed, because a missing one would have priority over all others.
    /// </summary>
    public List<LocalNotificationType> localNotificationPriority =
    [
        BULDING_COMPLETED, ASSEMBLE_COMPLETED_CAR, CLEANING_ITEM_COMPLETED, REPAIR_SHOP_ITEM_COMPLETED, COLLEGE_ITEM_COMPLETED, DISMANTLE_FULL_WALLET,
        ENERGY_FULL, START_SEASON_PASS, FLEA_MARKET_NEW_OFFERS, SPECIAL_AUCTION_OPEN,
        EARLY_GAME_LEVEL, ONBOARDING, MORNING_ENGAGEMENT, WEEKLY_ENGAGEMENT, DAY_OF_WEEK, DAYS_OUT, COMEBACK, PAWNSHOP_NEW_OFFER,
    ];

    readonly Listeners listeners = new();
    readonly List<LocalNotificationData> conflictNotifications = new(2);

    /// <summary>The slots of the pawnshop for which a notification was shown since the player left the game's window. They get no other one until the player
    /// returns, because buyers change every few minutes.</summary>
    readonly HashSet<string> announcedPawnshopSlots = [];
    LocalNotificationAPI? notificationAPI;
    LocalNotificationManager? notificationManager;

    static LocalNotificationSettingsData Settings => GameData.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;

    static RuntimeLocalNotificationData NotificationRegister => GameData.Get<RuntimeLocalNotificationScriptable>().Data;

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override async Task<bool> Initialize()
    {
        if (Settings.enableAndroid)
        {
            notificationAPI = new DesktopNotificationAPI();
            notificationManager = new(notificationAPI);

            // the manager has added its listener before this one, so it has already stored the shown notification
            notificationAPI.OnNotificationReceived += (_, isShown) =>
            {
                if (isShown && NotificationRegister.lastNotificationReceived?.localNotificationSettings is { notificationType: PAWNSHOP_NEW_OFFER } shown)
                    announcedPawnshopSlots.Add(shown.id);
            };
            listeners
                .Add<TriggerLocalNotification>(e => ScheduleNotification(e.localNotificationSettings))
                .Add<TriggerCancelLocalNotification>(CancelNotification)
                .Add<OnAllMysteryBoxClose>(_ => QueuePermissionPopup(ignoreValidation: false))
                .Add<TriggerPopupAskTurnOnNotifications>(e => QueuePermissionPopup(e.ignoreValidation))
                .Add<TriggerAskTurnOnNotifications>(_ => EnableNotifications());
            if (!GameData.PlayerConfigs.askedPushNotificationsNotifications && !NotificationPermission.HasDevicePermission)
            {
                await notificationAPI.RequestAuthorization();
                GameData.PlayerConfigs.askedPushNotificationsNotifications = true;
            }

            notificationAPI.CancelAllDeliveredNotifications();
        }

        var notificationsParent = Object.AddChild("notifications");
        foreach (var trigger in ImplementationFinder.CreateAll<LocalNotificationTriggerComponent>())
            notificationsParent.AddExisting(trigger);
        return true;
    }

    protected override void OnFocus(bool hasFocus)
    {
        if (!hasFocus)
            return;
        notificationAPI?.CancelAllDeliveredNotifications();
        announcedPawnshopSlots.Clear();
    }

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            notificationAPI?.ShowDueNotifications();
    }

    /// <summary>Schedules or updates a notification. First shows all notifications that are already due, because the update could cancel them.</summary>
    void ScheduleNotification(LocalNotificationSettings settings)
    {
        notificationAPI!.ShowDueNotifications();
        var known = NotificationRegister.GetLocalNotification(settings.notificationType, settings.id);
        if (!MoveToAllowedTime(settings) || settings.fireTime <= LocalNotificationFactory.LocalNow || !CanSendNotification(settings))
        {
            // cancels the old notification, because its time is no longer correct
            if (known is not null && known.localNotificationSettings.fireTime != settings.fireTime)
                notificationManager!.CancelScheduledNotification(known);
            return;
        }

        if (known is null)
            notificationManager!.ScheduledNotification(settings);
        else
        {
            known.localNotificationSettings = settings;
            notificationManager!.UpdateScheduledNotification(known);
        }
    }

    void CancelNotification(TriggerCancelLocalNotification cancel)
    {
        notificationAPI!.ShowDueNotifications();
        if (NotificationRegister.GetLocalNotification(cancel.notificationType, cancel.id) is { } known)
            notificationManager!.CancelScheduledNotification(known);
    }

    /// <summary>
    /// Moves the notification's time into the hours in which notifications are allowed. Returns false if this notification must not be moved.
    /// </summary>
    static bool MoveToAllowedTime(LocalNotificationSettings settings)
    {
        var start = Settings.notificationTimeStart.ToTimeSpan();
        var end = Settings.notificationTimeEnd.ToTimeSpan();
        if (settings.fireTime.TimeOfDay >= start && settings.fireTime.TimeOfDay <= end)
            return true;

        settings.fireTime = settings.fireTime.Date + end;
        return settings.adjustedNextAvailableDate;
    }

    /// <summary>Checks whether the notification can be scheduled, and cancels less important ones that are too close to it.</summary>
    bool CanSendNotification(LocalNotificationSettings settings)
    {
        if (settings.notificationType == PAWNSHOP_NEW_OFFER && announcedPawnshopSlots.Contains(settings.id))
            return false;
        if (!HasConflict(settings))
            return true;

        var priority = GetPriority(settings);
        if (conflictNotifications.Exists(conflict => priority >= GetPriority(conflict.localNotificationSettings)))
            return false;

        conflictNotifications.ForEach(notificationManager!.CancelScheduledNotification);
        return true;
    }

    int GetPriority(LocalNotificationSettings settings) => localNotificationPriority.IndexOf(settings.notificationType);

    /// <summary>Finds other notifications that are too close in time. An earlier version of the same notification doesn't count.</summary>
    bool HasConflict(LocalNotificationSettings settings)
    {
        var previousVersion = NotificationRegister.GetLocalNotification(settings.notificationType, settings.id);
        conflictNotifications.Clear();
        foreach (var other in NotificationRegister.GetAllLocalNotifications(addLastNotificationReceived: true))
            if (other != previousVersion
                && (other.localNotificationSettings.fireTime - settings.fireTime).Duration() < TimeSpan.FromHours(Settings.cooldownHours))
                conflictNotifications.Add(other);
        return conflictNotifications.Count > 0;
    }

    /// <summary>True if the popup that asks for notifications may open now.</summary>
    static bool IsValidShow()
    {
        var settings = Settings.askTurnOnNotificationData;
        return settings.isEnabled && GameData.PlayerStatus.level >= settings.startLevel
            && (GameData.Get<RuntimeAskTurnOnNotificationsScriptable>().Data.GetLatestAskTurnOnDateDifference() is not { } timeSinceLast
                || timeSinceLast.TotalMinutes >= settings.timePeriodicity);
    }

    static void QueuePermissionPopup(bool ignoreValidation)
    {
        if (!NotificationPermission.HasDevicePermission && (ignoreValidation || IsValidShow()))
            EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(POPUP_ASK_TURN_ON_NOTIFICATIONS, canAccumulate: false));
    }

    static void EnableNotifications()
    {
        NotificationPermission.SetNotificationsEnabled(true);
        GameData.PlayerConfigs.askedPushNotificationsNotifications = true;
    }
}
