namespace Tests.Game.Messaging;

/// <summary>Tests the small badges on buttons and signs, which say that something new is there.</summary>
public sealed class BadgeFrameworkTests : WorldTest
{
    [Fact]
    public void Opening_a_page_updates_only_its_own_badges_and_their_group()
    {
        // builds a button with a badge, which belongs to two pages and shows a number
        var button = new SceneObject("button", rect: true);
        var numberText = button.AddNumberBadge("");
        var numberBackground = numberText.Object.Parent!;
        var badge = button.Add<FixedNumberBadge>(badge =>
        {
            badge.numberText = numberText;
            badge.notificationGameObject = numberBackground;
            badge.showOn = ["IN_PARTS", "IN_MAIN_MENU"];
        });

        // a second badge, and a group of both badges with a dot of its own
        var otherBadge = button.Add<FixedNumberBadge>();
        var groupDot = button.AddChild("dot");
        var group = button.Add<NotificationGroupComponent>(group =>
        {
            group.notifications = [badge, otherBadge];
            group.notification = groupDot;
        });
        var badgeStates = new List<bool>();
        badge.OnChangeState += badgeStates.Add;

        // the badge must appear when its page opens, together with the dot of its group; numbers above 9 are shown as "9+"
        badge.amount = 12;
        Send(new TriggerChangePage("IN_MAIN_MENU"));
        badge.UpdateNotificationState();
        Assert.Equal("9+", numberText.Content);
        Assert.True(numberBackground.IsActiveSelf);
        Assert.True(groupDot.IsActiveSelf);

        // the second badge gets a number, too
        otherBadge.amount = 1;
        otherBadge.UpdateNotificationState();

        // the first badge has no number any more, but other pages and sub-pages must not update it
        badge.amount = 0;
        Send(new TriggerChangePage("IN_ANOTHER_PAGE"));
        Send(new TriggerChangeSubPage("IN_PARTS"));
        Assert.True(badge.isActive);

        // if the badge is set up for sub-pages, these must update it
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

        // the first badge must have reported that it has appeared and disappeared, and nothing else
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
            // null cancels the reload that is scheduled now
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
