using static Vantor.LocalNotificationType;

namespace Tests.Game.Messaging;

/// <summary>Tests when notifications appear, and which of them are dropped because others are due at nearly the same time.</summary>
public sealed class LocalNotificationTests : WorldTest
{
    static LocalNotificationSettingsData NotificationRules => GameData.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;

    /// <summary>The beginning of the next day.</summary>
    DateTime Tomorrow => LocalNotificationFactory.LocalNow.Date.AddDays(1);

    /// <summary>Starts the system for notifications. They may appear from 8 am to 11 pm, at least half an hour apart.</summary>
    void StartNotifications()
    {
        NotificationRules.enableAndroid = true; // the game uses this setting on computers, too
        NotificationRules.cooldownHours = 0.5f;
        NotificationRules.notificationTimeStart = new(8, 0);
        NotificationRules.notificationTimeEnd = new(23, 0);
        new SceneObject("notifications").Add<LocalNotificationController>(static controller => controller.initializationState = new("notifications"));
        StepWorld(5);
    }

    /// <summary>Starts the system for notifications, for a player who has allowed them and uses another window. Only such players see them.</summary>
    void StartNotificationsInBackground()
    {
        StartNotifications();
        NotificationPermission.SetNotificationsEnabled(true);
        World.Window = new HeadlessDevice { HasFocus = false };
    }

    /// <summary>Schedules a notification for tomorrow. The text has the form "TYPE/ID@TIME", such as "CLEANING_ITEM_COMPLETED/1@12:00".</summary>
    void ScheduleNotification(string notification)
    {
        var parts = notification.Split('/', '@');
        ScheduleNotification(Enum.Parse<LocalNotificationType>(parts[0]), id: parts[1], timeTomorrow: TimeSpan.Parse(parts[2]));
    }

    void ScheduleNotification(LocalNotificationType type, string id, TimeSpan timeTomorrow) => new LocalNotificationSettings
    {
        notificationType = type,
        id = id,
        fireTime = Tomorrow + timeTomorrow,
        adjustedNextAvailableDate = type == COMEBACK, // only these are moved from the night to the evening
    }.SendNotification();

    /// <summary>The notifications that are scheduled now, the earliest first.</summary>
    static List<LocalNotificationSettings> ScheduledSettings => GameData.Get<RuntimeLocalNotificationScriptable>().Data
        .GetAllLocalNotifications().ConvertAll(static notification => notification.localNotificationSettings);

    /// <summary>The notifications that are scheduled now, in the same form as in <see cref="ScheduleNotification"/>.</summary>
    static string ScheduledNotifications =>
        string.Join(' ', ScheduledSettings.ConvertAll(static settings => $"{settings.notificationType}/{settings.id}@{settings.fireTime:HH:mm}"));

    [Theory]
    // each case contains the notifications in the order in which they are sent, and those that must be left
    // the second one is too close to the first, but not if it comes half an hour later
    [InlineData("CLEANING_ITEM_COMPLETED/1@12:00 CLEANING_ITEM_COMPLETED/2@12:01", "CLEANING_ITEM_COMPLETED/1@12:00")]
    [InlineData("CLEANING_ITEM_COMPLETED/1@12:00 CLEANING_ITEM_COMPLETED/2@12:30", "CLEANING_ITEM_COMPLETED/1@12:00 CLEANING_ITEM_COMPLETED/2@12:30")]
    // a new time for the same notification replaces the old one
    [InlineData("CLEANING_ITEM_COMPLETED/1@12:00 CLEANING_ITEM_COMPLETED/1@12:10", "CLEANING_ITEM_COMPLETED/1@12:10")]
    // a finished item is the most important of these
    [InlineData("PAWNSHOP_NEW_OFFER/1@11:40 PAWNSHOP_NEW_OFFER/2@12:20 CLEANING_ITEM_COMPLETED/1@12:00 ENERGY_FULL/@12:10", "CLEANING_ITEM_COMPLETED/1@12:00")]
    // none appears before 8 am or after 11 pm
    [InlineData("CLEANING_ITEM_COMPLETED/1@07:59 CLEANING_ITEM_COMPLETED/2@08:00 CLEANING_ITEM_COMPLETED/3@23:00 CLEANING_ITEM_COMPLETED/4@23:01",
        "CLEANING_ITEM_COMPLETED/2@08:00 CLEANING_ITEM_COMPLETED/3@23:00")]
    // the new time is at night, so there is none at all
    [InlineData("ENERGY_FULL/@12:00 ENERGY_FULL/@23:30", "")]
    // a reminder for an absent player is moved from the night to the evening
    [InlineData("COMEBACK/first@06:00", "COMEBACK/first@23:00")]
    // the new time is in the past, 1 day and 13 hours before the beginning of tomorrow
    [InlineData("FLEA_MARKET_NEW_OFFERS/1@12:00 FLEA_MARKET_NEW_OFFERS/1@-1.13:00", "")]
    public void Notification_schedule_respects_priority_spacing_and_allowed_hours(string sentNotifications, string expectedNotifications)
    {
        StartNotifications();
        foreach (var notification in sentNotifications.Split(' '))
            ScheduleNotification(notification);
        Assert.Equal(expectedNotifications, ScheduledNotifications);
    }

    /// <param name="minutesAsleep">For how many minutes after the time of the notification the computer was asleep.</param>
    /// <param name="expectedCount">How often the notification must be shown.</param>
    [Theory]
    // each line contains: isGameFocused, isAllowed, minutesAsleep, expectedCount, wasGameKilled
    // the player uses another window
    [InlineData(false, true, 0, 1)]
    // the player is in the game
    [InlineData(true, true, 0, 0)]
    // the player hasn't allowed notifications
    [InlineData(false, false, 0, 0)]
    // the computer was asleep, and wakes up too late
    [InlineData(false, true, 5, 0)]
    // the game has crashed after the notification was scheduled
    [InlineData(false, true, 0, 1, true)]
    public void Notification_is_shown_once_if_allowed_and_the_game_has_no_focus(bool isGameFocused,
        bool isAllowed, int minutesAsleep, int expectedCount, bool wasGameKilled = false)
    {
        var window = new HeadlessDevice { HasFocus = isGameFocused };
        World.Window = window;
        var shownTitles = new List<string>();
        ListenToShownNotifications((title, _) => shownTitles.Add(title));
        StartNotifications();
        NotificationPermission.SetNotificationsEnabled(isAllowed);

        // schedules a notification for tomorrow at noon
        var noon = Tomorrow.AddHours(12);
        var notification = LocalNotificationFactory.CreateNotification(CLEANING_ITEM_COMPLETED, "1", noon, "cleaning_notification");
        notification.SendNotification();
        if (wasGameKilled)
        {
            // empties the list of notifications, as if the game had ended before saving it, and schedules the notification again
            GameData.Get<RuntimeLocalNotificationScriptable>().ResetScriptable();
            notification.SendNotification();
        }

        AdvanceLocalTimeTo(noon.AddMinutes(minutesAsleep));

        // cancels and schedules the notification just when it is due; it must still appear only once
        Send(new TriggerCancelLocalNotification(CLEANING_ITEM_COMPLETED, "1"));
        notification.SendNotification();
        StepWorld(30);
        Assert.Equal(expectedCount, shownTitles.Count);
        Assert.Equal("", ScheduledNotifications);

        // schedules a second notification 20 minutes later, which is only dropped if the first one has appeared
        var wasShown = expectedCount > 0;
        LocalNotificationFactory.CreateNotification(CLEANING_ITEM_COMPLETED, "2", noon.AddMinutes(20), "cleaning_notification").SendNotification();
        Assert.Equal(wasShown, ScheduledNotifications.Length == 0);

        // the window's title must contain the shown notification until the player returns
        var expectedWindowTitle = wasShown ? $"{notification.title} - Vantor" : "Vantor";
        Assert.Equal(expectedWindowTitle, window.Title);
        World.SetFocus(true);
        Assert.Equal("Vantor", window.Title);
    }

    /// <summary>Calls an action with the title and the text of each notification that the game shows, instead of showing it on this computer.</summary>
    void ListenToShownNotifications(Action<string, string> onShown) => World.GetSingleton<DesktopNotifications>().ShowNotification = (title, text, _) =>
    {
        onShown(title, text);
        return true; // the notification counts as shown
    };

    void AdvanceLocalTimeTo(DateTime time) => Clock.Advance(time - LocalNotificationFactory.LocalNow);

    [Fact]
    public void Each_pawnshop_slot_notifies_only_once_until_the_player_returns()
    {
        StartNotificationsInBackground();
        var day = Tomorrow;
        var hoursWithNotification = new List<int>();
        ListenToShownNotifications((_, _) => hoursWithNotification.Add(LocalNotificationFactory.LocalNow.Hour));

        // the player leaves the game; only the first buyer in each of the two slots may cause a notification
        World.SetFocus(false);
        LetBuyerCome(hour: 12, slot: "1");
        LetBuyerCome(hour: 13, slot: "1");
        LetBuyerCome(hour: 14, slot: "2");
        LetBuyerCome(hour: 15, slot: "1");

        // the player returns, after which the next buyer must cause a notification again
        World.SetFocus(true);
        LetBuyerCome(hour: 16, slot: "1");
        Assert.Equal([12, 14, 16], hoursWithNotification);

        // schedules the notification about a buyer, and waits until it is due
        void LetBuyerCome(int hour, string slot)
        {
            var time = day.AddHours(hour);
            LocalNotificationFactory.CreateNotification(PAWNSHOP_NEW_OFFER, slot, time, "pawnshop_notification").SendNotification();
            AdvanceLocalTimeTo(time);
            StepWorld(30);
        }
    }

    [Fact]
    public void Dropped_notification_is_scheduled_again_when_the_game_loses_focus()
    {
        StartNotifications();

        // two buildings are finished within seven minutes; notifications must be half an hour apart, so that of the second building is dropped
        var noon = Tomorrow.AddHours(12);
        AddConstruction("first", localEndTime: noon);
        AddConstruction("second", localEndTime: noon.AddMinutes(7));
        World.Scenes.Find<BuildingCompletedLocalNotification>()!.UpdateNotification();
        Assert.Equal("BULDING_COMPLETED/first@12:00", ScheduledNotifications);

        // at noon, the player is in the game, where the notification of the first building isn't shown
        AdvanceLocalTimeTo(noon.AddMinutes(1));
        StepWorld(30);

        // a minute later, the player leaves the game; now the second building must get its notification
        World.SetFocus(false);
        Assert.Equal("BULDING_COMPLETED/second@12:07", ScheduledNotifications);
    }

    /// <summary>Adds a building to the player's city that is finished at this time.</summary>
    void AddConstruction(string playerBuildingId, DateTime localEndTime) => GameData.PlayerCity.AddNewBuildingSaveData(new()
    {
        playerBuildingId = playerBuildingId,
        cityBuildingStatus = BuildingStatus.BUILDING,
        endDateTime = TimeZoneInfo.ConvertTimeToUtc(localEndTime, World.Clock.LocalTimeZone),
    });

    [Fact]
    public void Notification_text_uses_the_currently_selected_language()
    {
        StartNotificationsInBackground();
        var shownTitle = "";
        var shownText = "";
        ListenToShownNotifications((title, text) =>
        {
            shownTitle = title;
            shownText = text;
        });

        // schedules a notification, and changes the language before it is due
        var noon = Tomorrow.AddHours(12);
        LocalNotificationFactory.EnergyFullLocalNotification(noon).SendNotification();
        StringTables.Language = "de";
        AdvanceLocalTimeTo(noon);
        StepWorld(30);

        // the shown texts must be those of the new language
        Assert.Equal(StringTables.Get(TextTables.LocalNotification, "energy_notification_title"), shownTitle);
        Assert.Equal(StringTables.Get(TextTables.LocalNotification, "energy_notification_message"), shownText);
    }

    /// <summary>Checks the notifications for players who stay away. The game never schedules them on computers, so the test does this itself.</summary>
    [Fact]
    public void Reminders_for_absent_players_are_scheduled_at_the_correct_times()
    {
        StartNotifications();
        NotificationRules.cooldownHours = 0;
        GameData.PlayerStatus.level = 5;
        var now = LocalNotificationFactory.LocalNow;
        var today = now.Date;

        // a day and one and a half days after the player has left
        AssertScheduledTimes(new ComeBackLocalNotification(), now.AddDays(1), now.AddDays(1.5));

        // on the next Friday, Sunday and Monday
        DayOfWeek[] weekdays = [DayOfWeek.Friday, DayOfWeek.Sunday, DayOfWeek.Monday];
        AssertScheduledTimes(new DaysOfWeekLocalNotification(), Array.ConvertAll(weekdays, LocalNotificationFactory.GetNextDateForTheDayOfWeek));

        // on certain days after the player has left: on the second day at 10:30, and on the seventh day at noon
        var daysOut = new DaysOutLocalNotification { daysOutNotificationSettings = [new(daysOut: 2, hours: 10.5), new(daysOut: 7, hours: 12)] };
        AssertScheduledTimes(daysOut, today.AddDays(2).AddHours(10.5), today.AddDays(7).AddHours(12));

        // the player is at level 5, whose notification is due at the next time when it is 10 o'clock
        var earlyLevels = new EarlyGameLevelLocalNotification { levelNotificationSettings = [new(level: 4, hour: 9), new(level: 5, hour: 10)] };
        AssertScheduledTimes(earlyLevels, LocalNotificationFactory.GetNextTime(hour: 10, minute: 0));

        // without any setting for the player's level, there is no notification
        AssertScheduledTimes(new EarlyGameLevelLocalNotification());

        // today at 18:20, because the player hasn't completed the tutorial's first auction yet
        AssertScheduledTimes(new OnboardingLocalNotification(), today + new TimeSpan(hours: 18, minutes: 20, seconds: 0));
    }

    /// <summary>Checks that a component schedules its notifications for these times.</summary>
    /// <param name="wantedTimes">The game moves those at night to the evening, and drops those in the past.</param>
    void AssertScheduledTimes(LocalNotificationTriggerComponent trigger, params DateTime[] wantedTimes)
    {
        CancelAllNotifications();
        new SceneObject("trigger").AddExisting(trigger);
        trigger.UpdateNotification();

        var timesOutsideNight = wantedTimes.Select(MoveFromNightToEvening);
        var futureTimes = timesOutsideNight.Where(static time => time > LocalNotificationFactory.LocalNow);
        var scheduledTimes = ScheduledSettings.ConvertAll(static settings => settings.fireTime);
        Assert.Equal(futureTimes.Order(), scheduledTimes);
    }

    static void CancelAllNotifications()
    {
        foreach (var notification in ScheduledSettings)
            Send(new TriggerCancelLocalNotification(notification.notificationType, notification.id));
    }

    /// <summary>Returns 11 pm of the same date for times before 8 am and after 11 pm, and other times unchanged.</summary>
    static DateTime MoveFromNightToEvening(DateTime time)
    {
        var isAtNight = time.Hour is < 8 or >= 23;
        return isAtNight ? time.Date.AddHours(23) : time;
    }

    [Fact]
    public void Waiting_for_notifications_allocates_no_memory()
    {
        StartNotifications();

        // schedules ten notifications for tomorrow, one for each hour from 8 to 17 o'clock
        for (var hour = 8; hour < 18; hour++)
            ScheduleNotification(CLEANING_ITEM_COMPLETED, id: $"{hour}", timeTomorrow: TimeSpan.FromHours(hour));

        // the first frames may still allocate memory, so they aren't measured
        RunFramesWithoutTime(60);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFramesWithoutTime(60)));
    }

    [Theory]
    // each line contains: level, minutesSinceLastQuestion, shouldAsk
    // the game asks from level 7 on
    [InlineData(6, null, false)]
    [InlineData(7, null, true)]
    // the game asks at most every 100 minutes
    [InlineData(7, 99, false)]
    [InlineData(7, 100, true)]
    public void Notification_permission_popup_respects_its_start_level_and_interval(int level, int? minutesSinceLastQuestion, bool shouldAsk)
    {
        var queuedPages = new List<string>();
        EventManager.Instance.AddListener<TriggerQueuedUIPage>(page => queuedPages.Add(page.targetPage));
        StartNotifications();
        NotificationRules.askTurnOnNotificationData = new() { startLevel = 7, timePeriodicity = 100 };
        GameData.PlayerStatus.level = level;
        if (minutesSinceLastQuestion is { } minutes)
        {
            // stores that the game asks now, and lets the minutes pass
            GameData.Get<RuntimeAskTurnOnNotificationsScriptable>().Data.UpdateAskTurnOn();
            Clock.Advance(TimeSpan.FromMinutes(minutes));
        }

        // the player closes the last mystery box; after that, the game asks if it may
        Send(new OnAllMysteryBoxClose());
        Assert.Equal(shouldAsk, queuedPages.Contains(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS));

        // a player who has allowed notifications must never be asked, not even if level and interval are ignored
        queuedPages.Clear();
        NotificationPermission.SetNotificationsEnabled(true);
        Send(new TriggerPopupAskTurnOnNotifications(ignoreValidation: true));
        Assert.Empty(queuedPages);
    }

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);
}
