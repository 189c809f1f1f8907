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

    /// <summary>The slots of the pawnshop for which a notification was shown since the player left the game's window. They get no other one until the player
    /// returns, because buyers change every few minutes.</summary>
    readonly HashSet<string> announcedPawnshopSlots = [];
    LocalNotificationAPI? notificationAPI;
    LocalNotificationManager? notificationManager;

    static LocalNotificationSettingsData Settings => GameData.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;

    /// <summary>True if the settings allow notifications. The desktop version uses the setting for Android devices.</summary>
    static bool AreNotificationsEnabled => Settings.enableAndroid;

    static RuntimeLocalNotificationData NotificationRegister => GameData.Get<RuntimeLocalNotificationScriptable>().Data;

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override async Task<bool> Initialize()
    {
        if (AreNotificationsEnabled)
            await StartNotifications();

        AddTriggers();
        return true;
    }

    /// <summary>Adds the components that request notifications by events, one for each type. While notifications are disabled, nothing reacts to these
    /// events.</summary>
    void AddTriggers()
    {
        var notificationsParent = Object.AddChild("notifications");
        foreach (var trigger in ImplementationFinder.CreateAll<LocalNotificationTriggerComponent>())
            notificationsParent.AddExisting(trigger);
    }

    async Task StartNotifications()
    {
        notificationAPI = new DesktopNotificationAPI();
        notificationManager = new(notificationAPI);
        notificationAPI.OnNotificationReceived += (_, isShown) => RememberAnnouncedPawnshopSlot(isShown);
        ListenToRequests();

        await AskForPermissionOnce(notificationAPI);
        notificationAPI.CancelAllDeliveredNotifications();
    }

    void ListenToRequests()
    {
        listeners
            .Add<TriggerLocalNotification>(trigger => ScheduleNotification(trigger.localNotificationSettings))
            .Add<TriggerCancelLocalNotification>(CancelNotification);

        // asks from time to time whether the player wants notifications, whenever the player has opened all mystery boxes
        listeners
            .Add<OnAllMysteryBoxClose>(_ => QueuePermissionPopup(mustBeDue: true))
            .Add<TriggerPopupAskTurnOnNotifications>(trigger => QueuePermissionPopup(mustBeDue: !trigger.ignoreValidation))
            .Add<TriggerAskTurnOnNotifications>(_ => EnableNotifications());
    }

    static async Task AskForPermissionOnce(LocalNotificationAPI notificationAPI)
    {
        var wasAsked = GameData.PlayerConfigs.askedPushNotificationsNotifications;
        if (wasAsked || NotificationPermission.HasDevicePermission)
            return;

        await notificationAPI.RequestAuthorization();
        GameData.PlayerConfigs.askedPushNotificationsNotifications = true;
    }

    /// <summary>If the notification that was just shown is about a slot of the pawnshop, prevents further ones about this slot.</summary>
    void RememberAnnouncedPawnshopSlot(bool isShown)
    {
        if (!isShown)
            return;

        // the manager is informed before this class, so it has already stored the shown notification
        var notification = NotificationRegister.lastNotificationReceived?.localNotificationSettings;
        if (notification is { notificationType: PAWNSHOP_NEW_OFFER })
            announcedPawnshopSlots.Add(notification.id);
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
        var previousVersion = NotificationRegister.GetLocalNotification(settings.notificationType, settings.id);

        // this can change the notification's time, on which the other checks depend
        var hasAllowedTime = MoveToAllowedTime(settings);
        var isInFuture = settings.fireTime > LocalNotificationFactory.LocalNow;
        var conflictNotifications = FindConflicts(settings, previousVersion);
        if (hasAllowedTime && isInFuture && CanSendNotification(settings, conflictNotifications))
        {
            // replaces the less important notifications at nearly the same time
            conflictNotifications.ForEach(notificationManager!.CancelScheduledNotification);
            AddOrUpdateNotification(previousVersion, settings);
            return;
        }

        // the new version isn't scheduled, and the previous one must not be shown at a time that is no longer correct
        if (previousVersion is not null && previousVersion.localNotificationSettings.fireTime != settings.fireTime)
            notificationManager!.CancelScheduledNotification(previousVersion);
    }

    /// <summary>Schedules a notification, or updates its previous version if there is one.</summary>
    void AddOrUpdateNotification(LocalNotificationData? previousVersion, LocalNotificationSettings settings)
    {
        if (previousVersion is null)
        {
            notificationManager!.ScheduledNotification(settings);
            return;
        }

        previousVersion.localNotificationSettings = settings;
        notificationManager!.UpdateScheduledNotification(previousVersion);
    }

    void CancelNotification(TriggerCancelLocalNotification cancel)
    {
        notificationAPI!.ShowDueNotifications();
        var scheduled = NotificationRegister.GetLocalNotification(cancel.notificationType, cancel.id);
        if (scheduled is not null)
            notificationManager!.CancelScheduledNotification(scheduled);
    }

    /// <summary>
    /// Moves a notification that is due outside the allowed hours to the end of these hours on the same day. Returns false if the notification only makes sense
    /// at its own time, so that it must be dropped.
    /// </summary>
    static bool MoveToAllowedTime(LocalNotificationSettings settings)
    {
        var start = Settings.notificationTimeStart.ToTimeSpan();
        var end = Settings.notificationTimeEnd.ToTimeSpan();
        var timeOfDay = settings.fireTime.TimeOfDay;
        var isAllowed = timeOfDay >= start && timeOfDay <= end;
        if (isAllowed)
            return true;

        settings.fireTime = settings.fireTime.Date + end;
        var canBeLater = settings.adjustedNextAvailableDate;
        return canBeLater;
    }

    /// <summary>Returns whether the notification is more important than all others at nearly the same time.</summary>
    bool CanSendNotification(LocalNotificationSettings settings, List<LocalNotificationData> conflictNotifications)
    {
        // a slot of the pawnshop is announced only once while the player is away
        var isAboutPawnshopSlot = settings.notificationType == PAWNSHOP_NEW_OFFER;
        if (isAboutPawnshopSlot && announcedPawnshopSlots.Contains(settings.id))
            return false;

        return conflictNotifications.TrueForAll(conflict => IsMoreImportant(settings, conflict.localNotificationSettings));
    }

    /// <summary>Returns whether the first notification is more important than the second one.</summary>
    bool IsMoreImportant(LocalNotificationSettings first, LocalNotificationSettings second) =>
        localNotificationPriority.IndexOf(first.notificationType) < localNotificationPriority.IndexOf(second.notificationType);

    /// <summary>Returns the other notifications at nearly the same time. They are scheduled or have just been shown.</summary>
    /// <param name="previousVersion">The version that the notification replaces, so it is no conflict.</param>
    static List<LocalNotificationData> FindConflicts(LocalNotificationSettings settings, LocalNotificationData? previousVersion)
    {
        var others = NotificationRegister.GetAllLocalNotifications(addLastNotificationReceived: true).Where(other => other != previousVersion);
        return [.. others.Where(other => HasConflict(other.localNotificationSettings, settings))];
    }

    /// <summary>Returns whether two notifications are too close in time.</summary>
    static bool HasConflict(LocalNotificationSettings first, LocalNotificationSettings second)
    {
        var timeBetween = (first.fireTime - second.fireTime).Duration();
        return timeBetween < TimeSpan.FromHours(Settings.cooldownHours);
    }

    /// <summary>Returns whether the popup that asks for notifications may open by itself now.</summary>
    static bool IsValidShow()
    {
        var settings = Settings.askTurnOnNotificationData;
        if (!settings.isEnabled || GameData.PlayerStatus.level < settings.startLevel)
            return false;

        // null if the popup has never been open
        var timeSinceLastQuestion = GameData.Get<RuntimeAskTurnOnNotificationsScriptable>().Data.GetLatestAskTurnOnDateDifference();
        var minutesBetweenQuestions = settings.timePeriodicity;
        return timeSinceLastQuestion is null || timeSinceLastQuestion.Value.TotalMinutes >= minutesBetweenQuestions;
    }

    /// <summary>Lets the popup that asks for notifications open, unless the player has already allowed them.</summary>
    /// <param name="mustBeDue">False to open the popup even if it was shown a short time ago, for example.</param>
    static void QueuePermissionPopup(bool mustBeDue)
    {
        var canAsk = !mustBeDue || IsValidShow();
        if (canAsk && !NotificationPermission.HasDevicePermission)
            EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(POPUP_ASK_TURN_ON_NOTIFICATIONS, canAccumulate: false));
    }

    static void EnableNotifications()
    {
        NotificationPermission.SetNotificationsEnabled(true);
        GameData.PlayerConfigs.askedPushNotificationsNotifications = true;
    }
}
