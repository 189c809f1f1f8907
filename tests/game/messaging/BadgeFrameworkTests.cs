namespace Tests.Game.Messaging;

/// <summary>Tests the small badges on buttons and signs, which say that something new is there.</summary>
public sealed class BadgeFrameworkTests : WorldTest
{
    [Fact]
    public void Opening_a_page_updates_only_its_own_badges_and_their_group()
    {
        var page = new SceneObject("page", rect: true);
        var (text, states) = (page.AddNumberBadge(""), new List<bool>());
        var counter = page.Add<FixedNumberBadge>(badge => (badge.numberText, badge.notificationGameObject, badge.showOn) =
            (text, text.Object.Parent, ["IN_PARTS", "IN_MAIN_MENU"]));
        var other = page.Add<FixedNumberBadge>();
        var dot = page.AddChild("dot");
        var group = page.Add<NotificationGroupComponent>(group => (group.notifications, group.notification) = ([counter, other], dot));
        counter.OnChangeState += states.Add;

        counter.amount = 12;
        Send(new TriggerChangePage("IN_MAIN_MENU"));
        counter.UpdateNotificationState();
        Assert.Equal(("9+", true, true), (text.Content, text.Object.Parent!.IsActiveSelf, dot.IsActiveSelf));
        other.amount = 1;
        other.UpdateNotificationState();
        counter.amount = 0;
        Send(new TriggerChangePage("IN_ANOTHER_PAGE"));
        Send(new TriggerChangeSubPage("IN_PARTS"));
        Assert.True(counter.isActive);
        counter.checkSubPages = true;
        Send(new TriggerChangeSubPage("IN_PARTS"));
        Assert.Equal(("0", false, true), (text.Content, text.Object.Parent!.IsActiveSelf, group.isActive));
        other.amount = 0;
        other.UpdateNotificationState();
        Assert.Equal((false, false), (group.isActive, dot.IsActiveSelf));
        Assert.Equal([true, false], states);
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
        var (badge, requests, now) = (new SceneObject("badge").Add<BuildingLoadAgainEndpoint>(), 0, Clock.GetUtcNow().UtcDateTime);
        GameTimeController.SetServerCurrentTime(now);
        EventManager.Instance.AddListener<TriggerLoadAgainEndpoint>(_ =>
        {
            requests++;
            SetEndsOfOffers();
        });
        SetEndsOfOffers();
        StepWorld(60);
        Assert.Equal(2, requests);

        // sets the ends of two old offers, as a badge does after each request, even if the request has failed
        void SetEndsOfOffers()
        {
            badge.SetReloadEndpointDate(null);
            badge.SetReloadEndpointDate(now.AddMinutes(-2));
            badge.SetReloadEndpointDate(now.AddMinutes(-1));
        }
    }

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    sealed class FixedNumberBadge : NotificationWithNumberTriggerComponent
    {
        public int amount;

        protected override int GetNotificationAmount() => amount;
    }
}
