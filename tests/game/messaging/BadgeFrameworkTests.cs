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

        // this event applies a response; the code that has sent the request may change more data after it, such as the badge's number
        Send(new OnDeserializeGameResponse(new GameResponseBase()));
        badge.amount = 1;

        // the badge must show the changed number
        StepWorld();
        Assert.True(badge.isActive);
    }

    /// <summary>
    /// When an offer ends, the game requests the building's data. If the request fails, the game still has the old offer, for which it must not send another
    /// request.
    /// </summary>
    [Fact]
    public void Building_data_is_not_reloaded_endlessly_if_the_requests_fail()
    {
        var reloader = new SceneObject("badge").Add<BuildingLoadAgainEndpoint>();
        var now = Clock.GetUtcNow().UtcDateTime;
        GameTimeController.SetServerCurrentTime(now);
        DateTime[] oldOfferEnds = [now.AddMinutes(-2), now.AddMinutes(-1)];

        // the reloader requests the data with this event; the building's badge then schedules the reloads again
        var requestCount = 0;
        EventManager.Instance.AddListener<TriggerLoadAgainEndpoint>(_ =>
        {
            requestCount++;
            ScheduleReloads();
        });

        // there must be only one request for each offer
        ScheduleReloads();
        StepWorld(60);
        Assert.Equal(oldOfferEnds.Length, requestCount);

        void ScheduleReloads()
        {
            reloader.SetReloadEndpointDate(null); // cancels the scheduled reload
            foreach (var offerEnd in oldOfferEnds)
                reloader.SetReloadEndpointDate(offerEnd);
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
