namespace Tests.Game.Messaging;

/// <summary>Tests the small badges on buttons and signs, which say that something new is there.</summary>
public sealed class BadgeFrameworkTests : WorldTest
{
    [Fact]
    public void Opening_a_page_updates_only_its_own_badges_and_their_group()
    {
        var button = new SceneObject("button", rect: true);
        var numberText = button.AddNumberBadge("");
        var numberBackground = numberText.Object.Parent!;
        var badge = button.Add<FixedNumberBadge>(badge =>
        {
            badge.numberText = numberText;
            badge.notificationGameObject = numberBackground;
            badge.showOn = ["IN_PARTS", "IN_MAIN_MENU"];
        });
        var otherBadge = button.Add<FixedNumberBadge>();
        var groupDot = button.AddChild("dot");
        var group = button.Add<NotificationGroupComponent>(group =>
        {
            group.notifications = [badge, otherBadge];
            group.notification = groupDot;
        });
        var badgeStates = new List<bool>();
        badge.OnChangeState += badgeStates.Add;

        // the badge must appear when its page opens, together with the dot of its group
        badge.amount = 12;
        Send(new TriggerChangePage("IN_MAIN_MENU"));
        badge.UpdateNotificationState();
        Assert.Equal("9+", numberText.Content);
        Assert.True(numberBackground.IsActiveSelf);
        Assert.True(groupDot.IsActiveSelf);

        // other pages must not update it, and sub-pages only if it is set up for them
        otherBadge.amount = 1;
        otherBadge.UpdateNotificationState();
        badge.amount = 0;
        Send(new TriggerChangePage("IN_ANOTHER_PAGE"));
        Send(new TriggerChangeSubPage("IN_PARTS"));
        Assert.True(badge.isActive);
        badge.checkSubPages = true;
        Send(new TriggerChangeSubPage("IN_PARTS"));
        Assert.Equal("0", numberText.Content);
        Assert.False(numberBackground.IsActiveSelf);

        // the group must stay active until its last badge has disappeared
        Assert.True(group.isActive);
        otherBadge.amount = 0;
        otherBadge.UpdateNotificationState();
        Assert.False(group.isActive);
        Assert.False(groupDot.IsActiveSelf);

        // the badge must have reported only these two changes
        Assert.Equal([true, false], badgeStates);
    }

    [Fact]
    public void Badge_updates_after_a_server_response_has_been_applied()
    {
        new SceneObject("updates").Add<GameUpdateController>();
        var badge = new SceneObject("button", rect: true).Add<FixedNumberBadge>();
        Send(new OnDeserializeGameResponse(new GameResponseBase()));

        // changes the number after the event about the response, as requests do; the badge must still notice it
        badge.amount = 1;
        StepWorld();
        Assert.True(badge.isActive);
    }

    [Fact]
    public void Building_data_is_not_reloaded_endlessly_if_the_requests_fail()
    {
        var badge = new SceneObject("badge").Add<BuildingLoadAgainEndpoint>();
        var requestCount = 0;
        var now = Clock.GetUtcNow().UtcDateTime;
        GameTimeController.SetServerCurrentTime(now);
        EventManager.Instance.AddListener<TriggerLoadAgainEndpoint>(_ =>
        {
            requestCount++;
            ScheduleReloads();
        });
        ScheduleReloads();
        StepWorld(60);

        // one request for each of the two offers
        Assert.Equal(2, requestCount);

        // schedules reloads at the ends of two old offers, as a badge does after each request, even if the request has failed
        void ScheduleReloads()
        {
            badge.SetReloadEndpointDate(null);
            badge.SetReloadEndpointDate(now.AddMinutes(-2));
            badge.SetReloadEndpointDate(now.AddMinutes(-1));
        }
    }

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    /// <summary>A badge that shows the number which the test has set.</summary>
    sealed class FixedNumberBadge : NotificationWithNumberTriggerComponent
    {
        public int amount;

        protected override int GetNotificationAmount() => amount;
    }
}
