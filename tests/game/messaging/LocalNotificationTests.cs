using static Vantor.LocalNotificationType;

namespace Tests.Game.Messaging;

/// <summary>Tests when notifications appear, and which of them are dropped because others are due at nearly the same time.</summary>
public sealed class LocalNotificationTests : WorldTest
{
    static RuntimeLocalNotificationData Notifications => DataContainers.Get<RuntimeLocalNotificationScriptable>().Data;

    static LocalNotificationSettingsData NotificationRules => DataContainers.Get<SettingsGlobalGameplayScriptable>().Data.localNotification;

    DateTime Tomorrow => LocalNotificationFactory.LocalNow.Date.AddDays(1);

    void StartNotifications()
    {
        (NotificationRules.enableAndroid, NotificationRules.cooldownHours, NotificationRules.notificationTimeStart, NotificationRules.notificationTimeEnd) =
            (true, 0.5f, new(8, 0), new(23, 0));
        new SceneObject("bell").Add<LocalNotificationController>(static bell => bell.initializationState = new("bell"));
        StepWorld(5);
    }

    void ScheduleNotification(string notification)
    {
        var (kind, id, time) = notification.Split('/', '@') is [var first, var second, var third]
            ? (Enum.Parse<LocalNotificationType>(first), second, TimeSpan.Parse(third))
            : default;
        new LocalNotificationSettings { notificationType = kind, id = id, fireTime = Tomorrow + time, adjustedNextAvailableDate = kind == COMEBACK }
            .SendNotification();
    }

    string ScheduledNotifications =>
        string.Join(' ', Notifications.GetAllLocalNotifications(false).ConvertAll(static notification => notification.localNotificationSettings)
            .ConvertAll(static notification => $"{notification.notificationType}/{notification.id}@{notification.fireTime:HH:mm}"));

    [Theory]
    [InlineData("CLEANING_ITEM_COMPLETED/1@12:00 CLEANING_ITEM_COMPLETED/2@12:01", "CLEANING_ITEM_COMPLETED/1@12:00")]
    [InlineData("CLEANING_ITEM_COMPLETED/1@12:00 CLEANING_ITEM_COMPLETED/2@12:30", "CLEANING_ITEM_COMPLETED/1@12:00 CLEANING_ITEM_COMPLETED/2@12:30")]
    [InlineData("CLEANING_ITEM_COMPLETED/1@12:00 CLEANING_ITEM_COMPLETED/1@12:10", "CLEANING_ITEM_COMPLETED/1@12:10")]
    [InlineData("PAWNSHOP_NEW_OFFER/1@11:40 PAWNSHOP_NEW_OFFER/2@12:20 CLEANING_ITEM_COMPLETED/1@12:00 ENERGY_FULL/@12:10", "CLEANING_ITEM_COMPLETED/1@12:00")]
    [InlineData("CLEANING_ITEM_COMPLETED/1@07:59 CLEANING_ITEM_COMPLETED/2@08:00 CLEANING_ITEM_COMPLETED/3@23:00 CLEANING_ITEM_COMPLETED/4@23:01",
        "CLEANING_ITEM_COMPLETED/2@08:00 CLEANING_ITEM_COMPLETED/3@23:00")]
    [InlineData("ENERGY_FULL/@12:00 ENERGY_FULL/@23:30", "")]
    [InlineData("COMEBACK/first@06:00", "COMEBACK/first@23:00")]
    [InlineData("FLEA_MARKET_NEW_OFFERS/1@12:00 FLEA_MARKET_NEW_OFFERS/1@-1.13:00", "")]
    public void Notification_schedule_respects_priority_spacing_and_allowed_hours(string sentNotifications, string expectedNotifications)
    {
        StartNotifications();
        foreach (var notification in sentNotifications.Split(' '))
            ScheduleNotification(notification);
        Assert.Equal(expectedNotifications, ScheduledNotifications);
    }

    [Theory]
    [InlineData(false, true, 0, 1)]
    [InlineData(true, true, 0, 0)]
    [InlineData(false, false, 0, 0)]
    [InlineData(false, true, 5, 0)]
    [InlineData(false, true, 0, 1, true)]
    public void Notification_is_shown_once_if_allowed_and_the_game_has_no_focus(bool isGameFocused,
        bool isAllowed, int minutesAsleep, int expectedCount, bool wasGameKilled = false)
    {
        var (shown, window) = (new List<string>(), new HeadlessDevice { HasFocus = isGameFocused });
        World.Window = window;
        World.GetSingleton<DesktopNotifications>().ShowNotification = (title, _, _) =>
        {
            shown.Add(title);
            return true;
        };
        StartNotifications();
        NotificationPermission.SetNotificationsEnabled(isAllowed);
        var wash = LocalNotificationFactory.CreateNotification(CLEANING_ITEM_COMPLETED, "1", Tomorrow.AddHours(12), "cleaning_notification");
        wash.SendNotification();
        if (wasGameKilled)
        {
            // empties the list of notifications, as if the game had ended before saving it, and schedules the notification again
            DataContainers.Get<RuntimeLocalNotificationScriptable>().ResetScriptable();
            wash.SendNotification();
        }
        Clock.Advance(Tomorrow.AddHours(12).AddMinutes(minutesAsleep) - LocalNotificationFactory.LocalNow);
        // cancels and schedules the notification just when it is due; it must still appear only once
        Send(new TriggerCancelLocalNotification(CLEANING_ITEM_COMPLETED, "1"));
        wash.SendNotification();
        StepWorld(30);
        Assert.Equal((expectedCount, ""), (shown.Count, ScheduledNotifications));
        // schedules a second notification 20 minutes later, which is only dropped if the first one has appeared
        LocalNotificationFactory.CreateNotification(CLEANING_ITEM_COMPLETED, "2", wash.fireTime.AddMinutes(20), "cleaning_notification").SendNotification();
        Assert.Equal(expectedCount == 0, ScheduledNotifications.Length > 0);
        Assert.Equal(expectedCount > 0 ? $"{wash.title} - Vantor" : "Vantor", window.Title);
        World.SetFocus(true);
        Assert.Equal("Vantor", window.Title);
    }

    [Fact]
    public void Each_pawnshop_slot_notifies_only_once_until_the_player_returns()
    {
        StartNotifications();
        NotificationPermission.SetNotificationsEnabled(true);
        var (day, shownHours) = (Tomorrow, new List<int>());
        World.Window = new HeadlessDevice { HasFocus = false };
        World.GetSingleton<DesktopNotifications>().ShowNotification = (_, _, _) =>
        {
            shownHours.Add(LocalNotificationFactory.LocalNow.Hour);
            return true;
        };
        foreach (var (hour, slot) in ((int, string)[])[(12, "1"), (13, "1"), (14, "2"), (15, "1"), (16, "1")])
        {
            World.SetFocus(hour == 16);
            LocalNotificationFactory.CreateNotification(PAWNSHOP_NEW_OFFER, slot, day.AddHours(hour), "pawnshop_notification").SendNotification();
            Clock.Advance(day.AddHours(hour) - LocalNotificationFactory.LocalNow);
            StepWorld(30);
        }
        Assert.Equal([12, 14, 16], shownHours);
    }

    [Fact]
    public void Dropped_notification_is_scheduled_again_when_the_game_loses_focus()
    {
        StartNotifications();
        var noon = Tomorrow.AddHours(12);
        foreach (var minute in (int[])[0, 7])
            DataContainers.Get<RuntimePlayerCityScriptable>().Data.AddNewBuildingSaveData(new()
            {
                playerBuildingId = $"{minute}",
                cityBuildingStatus = BuildingStatus.BUILDING,
                endDateTime = TimeZoneInfo.ConvertTimeToUtc(noon.AddMinutes(minute), World.Clock.LocalTimeZone),
            });
        World.Scenes.Find<BuildingCompletedLocalNotification>()!.UpdateNotification();
        Assert.Equal("BULDING_COMPLETED/0@12:00", ScheduledNotifications);
        Clock.Advance(noon.AddMinutes(1) - LocalNotificationFactory.LocalNow);
        StepWorld(30);
        World.SetFocus(false);
        Assert.Equal("BULDING_COMPLETED/7@12:07", ScheduledNotifications);
    }

    [Fact]
    public void Notification_text_uses_the_currently_selected_language()
    {
        StartNotifications();
        LocalNotificationFactory.EnergyFullLocalNotification(Tomorrow.AddHours(12)).SendNotification();
        StringTables.Language = "de";
        var shownText = "";
        World.Window = new HeadlessDevice { HasFocus = false };
        World.GetSingleton<DesktopNotifications>().ShowNotification = (title, text, _) => (shownText = title + text).Length > 0;
        NotificationPermission.SetNotificationsEnabled(true);
        Clock.Advance(Tomorrow.AddHours(12) - LocalNotificationFactory.LocalNow);
        StepWorld(30);
        Assert.Equal(StringTables.Get(TextTables.LocalNotification, "energy_notification_title")
            + StringTables.Get(TextTables.LocalNotification, "energy_notification_message"), shownText);
    }

    /// <summary>Checks the notifications for players who stay away. The game doesn't show them on computers, but their times must be correct.</summary>
    [Fact]
    public void Reminders_for_absent_players_are_scheduled_at_the_correct_times()
    {
        StartNotifications();
        NotificationRules.cooldownHours = 0;
        DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level = 5;
        var now = LocalNotificationFactory.LocalNow;
        AssertScheduledTimes(new ComeBackLocalNotification(), now.AddDays(1), now.AddDays(1.5));
        AssertScheduledTimes(new DaysOfWeekLocalNotification(), [.. from day in (DayOfWeek[])[DayOfWeek.Friday, DayOfWeek.Sunday, DayOfWeek.Monday]
                                                     select LocalNotificationFactory.GetNextDateForTheDayOfWeek(day)]);
        AssertScheduledTimes(new DaysOutLocalNotification { daysOutNotificationSettings = [new(2, 10.5), new(7, 12)] },
            now.Date.AddDays(2).AddHours(10.5), now.Date.AddDays(7).AddHours(12));
        AssertScheduledTimes(new EarlyGameLevelLocalNotification { levelNotificationSettings = [new(4, 9), new(5, 10)] },
            LocalNotificationFactory.GetNextTime(10, 0));
        AssertScheduledTimes(new EarlyGameLevelLocalNotification());
        AssertScheduledTimes(new OnboardingLocalNotification(), now.Date + new TimeSpan(18, 20, 0));
    }

    /// <summary>Checks when a component's notifications are scheduled. Times at night are moved to 11 pm of the same day.</summary>
    void AssertScheduledTimes(LocalNotificationTriggerComponent trigger, params DateTime[] expectedTimes)
    {
        foreach (var old in Notifications.GetAllLocalNotifications(false))
            Send(new TriggerCancelLocalNotification(old.localNotificationSettings.notificationType, old.localNotificationSettings.id));
        new SceneObject("trigger").AddExisting(trigger);
        trigger.UpdateNotification();
        Assert.Equal(expectedTimes.Select(static time => time.Hour is >= 8 and < 23 ? time : time.Date.AddHours(23))
            .Where(static time => time > LocalNotificationFactory.LocalNow).Order(),
            Notifications.GetAllLocalNotifications(false).ConvertAll(static notification => notification.localNotificationSettings.fireTime));
    }

    [Fact]
    public void Waiting_for_notifications_allocates_no_memory()
    {
        StartNotifications();
        for (var hour = 8; hour < 18; hour++)
            ScheduleNotification($"CLEANING_ITEM_COMPLETED/{hour}@{hour}:00");
        RunFramesWithoutTime(60);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFramesWithoutTime(60)));
    }

    [Theory]
    [InlineData(6, null, false)]
    [InlineData(7, null, true)]
    [InlineData(7, 99, false)]
    [InlineData(7, 100, true)]
    public void Notification_permission_popup_respects_its_start_level_and_interval(int level, int? minutesSinceLastQuestion, bool shouldAsk)
    {
        var queued = new List<string>();
        EventManager.Instance.AddListener<TriggerQueuedUIPage>(page => queued.Add(page.targetPage));
        StartNotifications();
        NotificationRules.askTurnOnNotificationData = new() { startLevel = 7, timePeriodicity = 100 };
        DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level = level;
        if (minutesSinceLastQuestion is { } minutes)
        {
            DataContainers.Get<RuntimeAskTurnOnNotificationsScriptable>().Data.UpdateAskTurnOn();
            Clock.Advance(TimeSpan.FromMinutes(minutes));
        }
        Send(new OnAllMysteryBoxClose());
        Assert.Equal(shouldAsk, queued.Contains(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS));
        queued.Clear();
        NotificationPermission.SetNotificationsEnabled(true);
        Send(new TriggerPopupAskTurnOnNotifications(ignoreValidation: true));
        Assert.Empty(queued);
    }

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);
}
