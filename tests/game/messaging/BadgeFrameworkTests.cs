namespace Tests.Game.Messaging;

/// <summary>Tests the small badges on buttons and signs, which say that something new is there.</summary>
public sealed class BadgeFrameworkTests : WorldTest
{
    [Fact]
    public void Opening_a_page_updates_only_its_own_badges_and_their_group()
    {
        var button = new SceneObject("button", rect: true);
        var badge = AddVisibleBadge(button, "IN_PARTS", "IN_MAIN_MENU");
        var group = AddGroup(button, badge);
        var reportedStates = new List<bool>();
        badge.OnChangeState += reportedStates.Add;

        // the badge must appear when one of its pages opens, together with the dot of its group
        badge.amount = 12;
        Send(new TriggerChangePage("IN_MAIN_MENU"));
        Assert.Equal("9+", badge.numberText!.Content); // all numbers above 9 are shown like this
        Assert.True(badge.notificationGameObject!.IsActiveSelf);
        Assert.True(group.isActive);
        Assert.True(group.notification.IsActiveSelf);

        // this update changes nothing, so the badge must not report it
        badge.UpdateNotificationState();

        // the badge has no number any more, but other pages and sub-pages must not update it
        badge.amount = 0;
        Send(new TriggerChangePage("IN_ANOTHER_PAGE"));
        Send(new TriggerChangeSubPage("IN_PARTS"));
        Assert.True(badge.isActive);

        // if the badge is set up for sub-pages, these must update it
        badge.checkSubPages = true;
        Send(new TriggerChangeSubPage("IN_PARTS"));
        Assert.Equal("0", badge.numberText.Content);
        Assert.False(badge.notificationGameObject.IsActiveSelf);

        // the badge must have reported once that it has appeared, and once that it has disappeared, although another update follows
        badge.UpdateNotificationState();
        Assert.Equal([true, false], reportedStates);
    }

    [Fact]
    public void Badge_group_stays_visible_until_its_last_badge_disappears()
    {
        var button = new SceneObject("button", rect: true);
        var firstBadge = button.Add<FixedNumberBadge>();
        var secondBadge = button.Add<FixedNumberBadge>();
        var group = AddGroup(button, firstBadge, secondBadge);

        // both badges appear, and the first one disappears again
        firstBadge.ShowNumber(12);
        secondBadge.ShowNumber(1);
        firstBadge.ShowNumber(0);
        Assert.True(group.isActive);

        // the second one disappears, too
        secondBadge.ShowNumber(0);
        Assert.False(group.isActive);
        Assert.False(group.notification.IsActiveSelf);
    }

    /// <summary>Adds a badge whose number can be seen on the button.</summary>
    /// <param name="pages">The pages whose opening updates the badge.</param>
    static FixedNumberBadge AddVisibleBadge(SceneObject button, params string[] pages)
    {
        var numberText = button.AddNumberBadge("");
        return button.Add<FixedNumberBadge>(badge =>
        {
            badge.numberText = numberText;
            badge.notificationGameObject = numberText.Object.Parent;
            badge.showOn = pages;
        });
    }

    /// <summary>Adds a group with a dot on the button. The dot must be visible while one of these badges is.</summary>
    static NotificationGroupComponent AddGroup(SceneObject button, params NotificationsTriggerComponent[] badges)
    {
        var dot = button.AddChild("dot");
        return button.Add<NotificationGroupComponent>(group =>
        {
            group.notifications = badges;
            group.notification = dot;
        });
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

        // the reloader sends this event to request the data
        var requestCount = 0;
        EventManager.Instance.AddListener<TriggerLoadAgainEndpoint>(_ => FailRequest());

        // there must be only one request for each offer
        ScheduleReloads();
        StepWorld(60);
        Assert.Equal(oldOfferEnds.Length, requestCount);

        void FailRequest()
        {
            requestCount++;

            // the building's badge updates itself after the request, and still finds the old offers
            ScheduleReloads();
        }

        // does the same as the building's badge when it updates itself
        void ScheduleReloads()
        {
            reloader.SetReloadEndpointDate(date: null); // cancels the scheduled reload
            foreach (var offerEnd in oldOfferEnds)
                reloader.SetReloadEndpointDate(offerEnd);
        }
    }

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    /// <summary>A badge that shows the number which the test has set.</summary>
    sealed class FixedNumberBadge : NotificationWithNumberTriggerComponent
    {
        public int amount;

        /// <summary>Sets the number, and updates the badge. 0 hides it.</summary>
        public void ShowNumber(int number)
        {
            amount = number;
            UpdateNotificationState();
        }

        protected override int GetNotificationAmount() => amount;
    }
}
