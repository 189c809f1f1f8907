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
        NotificationRules.enableAndroid = true;
        NotificationRules.cooldownHours = 0.5f;
        NotificationRules.notificationTimeStart = new(8, 0);
        NotificationRules.notificationTimeEnd = new(23, 0);
        new SceneObject("notifications").Add<LocalNotificationController>(static controller => controller.initializationState = new("notifications"));
        StepWorld(5);
    }

    /// <summary>Schedules a notification for tomorrow. The text has the form "TYPE/ID@TIME", such as "CLEANING_ITEM_COMPLETED/1@12:00".</summary>
    void ScheduleNotification(string notification)
    {
        var parts = notification.Split('/', '@');
        var type = Enum.Parse<LocalNotificationType>(parts[0]);
        new LocalNotificationSettings
        {
            notificationType = type,
            id = parts[1],
            fireTime = Tomorrow + TimeSpan.Parse(parts[2]),
            adjustedNextAvailableDate = type == COMEBACK, // only these are moved from the night to the evening
        }.SendNotification();
    }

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
        StartNotifications();
        NotificationPermission.SetNotificationsEnabled(true);
        World.Window = new HeadlessDevice { HasFocus = false };
        var day = Tomorrow;
        var shownHours = new List<int>();
        ListenToShownNotifications((_, _) => shownHours.Add(LocalNotificationFactory.LocalNow.Hour));

        // only the first buyer in each of the two slots causes a notification
        World.SetFocus(false);
        SendBuyer(hour: 12, slot: "1");
        SendBuyer(hour: 13, slot: "1");
        SendBuyer(hour: 14, slot: "2");
        SendBuyer(hour: 15, slot: "1");

        // after the player has returned, the next buyer causes another one
        World.SetFocus(true);
        SendBuyer(hour: 16, slot: "1");
        Assert.Equal([12, 14, 16], shownHours);

        void SendBuyer(int hour, string slot)
        {
            LocalNotificationFactory.CreateNotification(PAWNSHOP_NEW_OFFER, slot, day.AddHours(hour), "pawnshop_notification").SendNotification();
            AdvanceLocalTimeTo(day.AddHours(hour));
            StepWorld(30);
        }
    }

    [Fact]
    public void Dropped_notification_is_scheduled_again_when_the_game_loses_focus()
    {
        StartNotifications();

        // two buildings are finished at nearly the same time, so only the first causes a notification
        var noon = Tomorrow.AddHours(12);
        foreach (var minute in (int[])[0, 7])
            GameData.PlayerCity.AddNewBuildingSaveData(new()
            {
                playerBuildingId = $"{minute}",
                cityBuildingStatus = BuildingStatus.BUILDING,
                endDateTime = TimeZoneInfo.ConvertTimeToUtc(noon.AddMinutes(minute), World.Clock.LocalTimeZone),
            });
        World.Scenes.Find<BuildingCompletedLocalNotification>()!.UpdateNotification();
        Assert.Equal("BULDING_COMPLETED/0@12:00", ScheduledNotifications);

        // the player was in the game at that time, and leaves it before the second building is finished
        AdvanceLocalTimeTo(noon.AddMinutes(1));
        StepWorld(30);
        World.SetFocus(false);
        Assert.Equal("BULDING_COMPLETED/7@12:07", ScheduledNotifications);
    }

    [Fact]
    public void Notification_text_uses_the_currently_selected_language()
    {
        StartNotifications();
        NotificationPermission.SetNotificationsEnabled(true);
        World.Window = new HeadlessDevice { HasFocus = false };
        var shownTitle = "";
        var shownText = "";
        ListenToShownNotifications((title, text) =>
        {
            shownTitle = title;
            shownText = text;
        });

        // changes the language after the notification was scheduled
        var noon = Tomorrow.AddHours(12);
        LocalNotificationFactory.EnergyFullLocalNotification(noon).SendNotification();
        StringTables.Language = "de";
        AdvanceLocalTimeTo(noon);
        StepWorld(30);
        Assert.Equal(StringTables.Get(TextTables.LocalNotification, "energy_notification_title"), shownTitle);
        Assert.Equal(StringTables.Get(TextTables.LocalNotification, "energy_notification_message"), shownText);
    }

    /// <summary>Checks the notifications for players who stay away. The game doesn't show them on computers, but their times must be correct.</summary>
    [Fact]
    public void Reminders_for_absent_players_are_scheduled_at_the_correct_times()
    {
        StartNotifications();
        NotificationRules.cooldownHours = 0;
        GameData.PlayerStatus.level = 5;
        var now = LocalNotificationFactory.LocalNow;
        var today = now.Date;

        // a day after the player has left, and 12 hours later
        AssertScheduledTimes(new ComeBackLocalNotification(), now.AddDays(1), now.AddDays(1.5));

        // on the next Friday, Sunday and Monday
        DayOfWeek[] weekdays = [DayOfWeek.Friday, DayOfWeek.Sunday, DayOfWeek.Monday];
        AssertScheduledTimes(new DaysOfWeekLocalNotification(), Array.ConvertAll(weekdays, LocalNotificationFactory.GetNextDateForTheDayOfWeek));

        // on certain days after the player has left: on the second day at 10:30, and on the seventh day at noon
        var daysOut = new DaysOutLocalNotification { daysOutNotificationSettings = [new(daysOut: 2, hours: 10.5), new(daysOut: 7, hours: 12)] };
        AssertScheduledTimes(daysOut, today.AddDays(2).AddHours(10.5), today.AddDays(7).AddHours(12));

        // only the setting for the player's level counts, which is level 5
        var earlyLevels = new EarlyGameLevelLocalNotification { levelNotificationSettings = [new(level: 4, hour: 9), new(level: 5, hour: 10)] };
        AssertScheduledTimes(earlyLevels, LocalNotificationFactory.GetNextTime(10, 0));

        // without any setting for the player's level, there is no notification
        AssertScheduledTimes(new EarlyGameLevelLocalNotification());

        // today at 18:20
        AssertScheduledTimes(new OnboardingLocalNotification(), today + new TimeSpan(hours: 18, minutes: 20, seconds: 0));
    }

    /// <summary>Checks when a component's notifications are scheduled. Times at night are moved to 11 pm of the same day.</summary>
    void AssertScheduledTimes(LocalNotificationTriggerComponent trigger, params DateTime[] expectedTimes)
    {
        foreach (var oldNotification in ScheduledSettings)
            Send(new TriggerCancelLocalNotification(oldNotification.notificationType, oldNotification.id));
        new SceneObject("trigger").AddExisting(trigger);
        trigger.UpdateNotification();

        // from 11 pm to 8 am is night; even 3 am is moved to 11 pm of the same date, which is 20 hours later
        var allowedTimes = expectedTimes.Select(static time => time.Hour is >= 8 and < 23 ? time : time.Date.AddHours(23));

        // a time that has already passed causes no notification
        var futureTimes = allowedTimes.Where(static time => time > LocalNotificationFactory.LocalNow).Order();
        Assert.Equal(futureTimes, ScheduledSettings.ConvertAll(static settings => settings.fireTime));
    }

    [Fact]
    public void Waiting_for_notifications_allocates_no_memory()
    {
        StartNotifications();
        for (var hour = 8; hour < 18; hour++)
            ScheduleNotification($"CLEANING_ITEM_COMPLETED/{hour}@{hour}:00");

        // the first frames may still allocate memory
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
            // the game has asked before
            GameData.Get<RuntimeAskTurnOnNotificationsScriptable>().Data.UpdateAskTurnOn();
            Clock.Advance(TimeSpan.FromMinutes(minutes));
        }

        // the game asks after the player has opened the last mystery box
        Send(new OnAllMysteryBoxClose());
        Assert.Equal(shouldAsk, queuedPages.Contains(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS));

        // it never asks a player who has allowed notifications
        queuedPages.Clear();
        NotificationPermission.SetNotificationsEnabled(true);
        Send(new TriggerPopupAskTurnOnNotifications(ignoreValidation: true));
        Assert.Empty(queuedPages);
    }

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);
}
