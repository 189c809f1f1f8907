namespace Tests.Game.Core.Events;

public sealed class TriggerTests : WorldTest
{
    readonly SceneObject target;
    readonly TriggerOwner owner;
    int fireCount;

    public TriggerTests()
    {
        target = new("target");
        owner = new SceneObject("owner").Add<TriggerOwner>();
    }

    /// <summary>Creates a trigger, and counts in <see cref="fireCount"/> how often it fires.</summary>
    ITrigger AddCountedTrigger(TriggerSettings settings)
    {
        var trigger = TriggerSystem.GetTriggers([settings], new(owner, target))[0]!;
        trigger.SetTrigger(() => fireCount++);
        return trigger;
    }

    void Send(GameEvent gameEvent)
    {
        EventManager.Instance.DispatchEvent(gameEvent);
        StepWorld(2);
    }

    void SendPointerInput(InputKind kind)
    {
        World.Input.AddEvent(new InputEvent { Kind = kind });
        StepWorld(2);
    }

    [Fact]
    public void Each_trigger_type_fires_only_on_its_condition_until_released()
    {
        AssertTapTriggersFire();
        AssertTimeTriggerFires();
        AssertPageTriggersFire();
        AssertEventTriggersFire();
    }

    void AssertTapTriggersFire()
    {
        var button = new SceneObject("button", target).Add<Button>();
        AssertFires(new UITriggerSettings(), causeOtherEvent: RunStep, meetCondition: button.Click);
        AssertFires(new ColliderTriggerSettings(), causeOtherEvent: RunStep, meetCondition: () => target.Get<OnTapBehaviour>()?.OnTap(default));

        // a click is only complete when the finger is lifted
        AssertFires(new AnyClickTriggerSettings(), isSingleUse: true,
            causeOtherEvent: () => SendPointerInput(InputKind.PointerDown),
            meetCondition: () => SendPointerInput(InputKind.PointerUp));

        var lamp = new SceneObject("item").Add<ItemView>(view => view.itemData = new RuntimeItemData { itemConfigId = "lamp" });
        AssertFires(new ItemClickTriggerSettings { itemsConfigIdList = ["lamp"] },
            causeOtherEvent: RunStep, meetCondition: () => Send(new OnAuctionItemClicked(lamp)));

        void RunStep() => StepWorld();
    }

    void AssertTimeTriggerFires()
    {
        // a wait of 20 steps is too short for half a second, which has 30; together with a second wait, it is long enough
        AssertFires(new TimeTriggerSettings { time = 0.5f }, isSingleUse: true, causeOtherEvent: WaitTwentySteps, meetCondition: WaitTwentySteps);

        void WaitTwentySteps() => StepWorld(20);
    }

    void AssertPageTriggersFire()
    {
        // a popup with the name of the page must not count as this page, and the other way round
        AssertFires(new PageTriggerSettings { pageName = "MAP" }, causeOtherEvent: OpenMapPopup, meetCondition: OpenMapPage);
        AssertFires(new PageTriggerSettings { pageName = "MAP", isPopup = true }, causeOtherEvent: OpenMapPage, meetCondition: OpenMapPopup);

        void OpenMapPage() => Send(new TriggerChangePage("MAP"));

        void OpenMapPopup() => Send(new TriggerOpenPopup("MAP"));
    }

    void AssertEventTriggersFire()
    {
        AssertFires(new GameEventTriggerSettings { typeGameEventName = "Vantor/Events/OnUpdateScout" }, isSingleUse: true,
            causeOtherEvent: () => Send(new OnUpdateLeague()),
            meetCondition: () => Send(new OnUpdateScout()));

        AssertFires(new EndPointTriggerSettings { endpointType = [EndpointType.GetAuction] },
            causeOtherEvent: () => Send(new OnWebRequestCompleted(EndpointType.GetGallery)),
            meetCondition: () => Send(new OnWebRequestCompleted(EndpointType.GetAuction)));
    }

    /// <summary>Checks that a trigger ignores another event, and fires each time its condition is met, until it is released.</summary>
    /// <param name="isSingleUse">True if the trigger must fire only the first time.</param>
    void AssertFires(TriggerSettings settings, Action causeOtherEvent, Action meetCondition, bool isSingleUse = false)
    {
        fireCount = 0;
        var trigger = AddCountedTrigger(settings);
        causeOtherEvent();
        Assert.True(fireCount == 0, $"{settings} fired too early");

        meetCondition();
        meetCondition();
        StepWorld();
        var expectedCount = isSingleUse ? 1 : 2;
        Assert.True(fireCount == expectedCount, $"{settings} fired {fireCount} times");

        trigger.ReleaseTrigger();
        meetCondition();
        StepWorld();
        Assert.True(fireCount == expectedCount, $"{settings} fired after its release");
    }

    [Fact]
    public void Click_trigger_fires_once_when_a_frame_has_several_steps()
    {
        AddCountedTrigger(new AnyClickTriggerSettings());

        // the player clicks once
        World.Input.AddEvent(new InputEvent { Kind = InputKind.PointerDown });
        World.Input.AddEvent(new InputEvent { Kind = InputKind.PointerUp });

        // the first of four steps handles the click; the others, which belong to the same frame, must not count it again
        for (var step = 0; step < 4; step++)
            World.Step();
        World.EndFrame();
        Assert.Equal(1, fireCount);
    }

    [Fact]
    public void First_auction_trigger_allows_taps_only_on_the_configured_item()
    {
        // in the first auction, the player must tap the vase
        GameData.TutorialSettings.tutorialValues.firstAuctionFtueItem = "vase";

        List<string>? allowedItems = null;
        EventManager.Instance.AddListener<TriggerOnlyAuctionItemClick>(command => allowedItems = command.onlyClickItemsConfigId);

        // this creates a trigger, which must immediately forbid taps on all other items
        TriggerSystem.GetTrigger(new ItemClickTriggerSettings { itemTargetType = ItemTargetType.FIRST_AUCTION_ITEM });
        Assert.Equal(["vase"], allowedItems!);
    }

    [Fact]
    public void Waiting_for_any_trigger_ends_when_the_first_one_fires()
    {
        // one trigger fires after two seconds, the other one when the map opens; null stands for no trigger, and must be ignored
        var afterTwoSeconds = new TimeTriggerSettings { time = 2 };
        var whenMapOpens = new PageTriggerSettings { pageName = "MAP" };
        var triggers = TriggerSystem.GetTriggers([afterTwoSeconds, null, whenMapOpens], new(owner, target));
        Assert.Null(triggers[1]);

        // neither of them has fired yet
        var wait = owner.StartRoutine(TriggerSystem.WaitAnyTrigger(triggers));
        StepWorld(10);
        Assert.False(wait.IsDone);

        // the map opens long before the two seconds have passed
        Send(new TriggerChangePage("MAP"));
        Assert.True(wait.IsDone);
    }

    sealed class TriggerOwner : Component;
}
