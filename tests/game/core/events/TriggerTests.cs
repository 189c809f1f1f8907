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
        var button = new SceneObject("button", target).Add<Button>();
        var item = new SceneObject("item").Add<ItemView>(view => view.itemData = new RuntimeItemData { itemConfigId = "lamp" });

        // for each trigger: something that must not fire it, its condition, and how often it fires if this condition is met twice
        (TriggerSettings Settings, Action CauseOtherEvent, Action MeetCondition, int ExpectedFireCount)[] cases =
        [
            (new UITriggerSettings(), () => StepWorld(), button.Click, 2),
            (new AnyClickTriggerSettings(), () => SendPointerInput(InputKind.PointerDown), () => SendPointerInput(InputKind.PointerUp), 1),
            (new TimeTriggerSettings { time = 0.5f }, () => StepWorld(20), () => StepWorld(20), 1),
            (new ColliderTriggerSettings(), () => StepWorld(), () => target.Get<OnTapBehaviour>()?.OnTap(default), 2),
            (new PageTriggerSettings { pageName = "MAP" }, () => Send(new TriggerOpenPopup("MAP")), () => Send(new TriggerChangePage("MAP")), 2),
            (new PageTriggerSettings { pageName = "MAP", isPopup = true },
                () => Send(new TriggerChangePage("MAP")), () => Send(new TriggerOpenPopup("MAP")), 2),
            (new GameEventTriggerSettings { typeGameEventName = "Vantor/Events/OnUpdateScout" },
                () => Send(new OnUpdateLeague()), () => Send(new OnUpdateScout()), 1),
            (new ItemClickTriggerSettings { itemsConfigIdList = ["lamp"] }, () => StepWorld(), () => Send(new OnAuctionItemClicked(item)), 2),
            (new EndPointTriggerSettings { endpointType = [EndpointType.GetAuction] },
                () => Send(new OnWebRequestCompleted(EndpointType.GetGallery)), () => Send(new OnWebRequestCompleted(EndpointType.GetAuction)), 2),
        ];
        foreach (var (settings, causeOtherEvent, meetCondition, expectedFireCount) in cases)
        {
            fireCount = 0;
            var trigger = AddCountedTrigger(settings);
            causeOtherEvent();
            Assert.True(fireCount == 0, $"{settings} fired too early");

            // some triggers fire each time, others only once
            meetCondition();
            meetCondition();
            StepWorld();
            Assert.True(fireCount == expectedFireCount, $"{settings} fired {fireCount} times");

            trigger.ReleaseTrigger();
            meetCondition();
            StepWorld();
            Assert.True(fireCount == expectedFireCount, $"{settings} fired after its release");
        }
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
