namespace Tests.Game.Core.Ui.Touching;

public sealed class InputTests : UiTest
{
    static readonly Vector2 FreePosition = new(900, 500);

    readonly List<string> receivedEvents = [];

    public InputTests()
    {
        EventManager.Instance.AddListener<OnStartClick>(fact => receivedEvents.Add(fact.isPointerOverUIObject ? "start over" : "start"));
        EventManager.Instance.AddListener<OnHoldClick>(_ => { if (receivedEvents[^1] != "hold") receivedEvents.Add("hold"); });
        EventManager.Instance.AddListener<OnTap>(_ => receivedEvents.Add("tap"));
        EventManager.Instance.AddListener<OnEndClick>(_ => receivedEvents.Add("end"));
        new InputFeature().AddTo(World);
        AddBox(Screen, "button", new(100, 50)).Add<Button>();
        StepWorld();
    }

    void TouchScreen(Vector2 position, int steps, int button = 0)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, position, Button: button));
        StepWorld(steps);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, position, Button: button));
        StepWorld(2);
    }

    [Theory]
    [InlineData(1, 29, "start tap end")]
    [InlineData(1, 33, "start hold end")]
    [InlineData(0.5f, 29, "start tap end")]
    [InlineData(0.5f, 33, "start hold end")]
    [InlineData(0, 29, "start end")]
    public void Touch_becomes_a_hold_after_half_a_second_even_in_slow_motion(float gameSpeed, int touchSteps, string expectedEvents)
    {
        World.Time.TimeScale = gameSpeed;
        TouchScreen(FreePosition, touchSteps);
        Assert.Equal(expectedEvents, string.Join(' ', receivedEvents));
    }

    [Fact]
    public void A_touch_that_begins_on_the_interface_is_no_tap_on_the_world()
    {
        TouchScreen(GetCentreOf("button"), 3);
        Assert.Equal(["start over", "hold", "end"], receivedEvents);
        Assert.True(InputManager.Instance.IsPointerOverUIElement(GetCentreOf("button")));
        Assert.False(InputManager.Instance.IsPointerOverUIElement(FreePosition));
    }

    [Fact]
    public void Delayed_double_tap_presses_no_button_on_the_page_that_it_opens()
    {
        var delay = GameData.Get<RuntimePagesDelayStateScriptable>().Data;
        var clicks = 0;
        EventManager.Instance.AddListener<OnWorldTap>(_ =>
        {
            AddBox(Screen, "enter", new(1280, 720)).Add<Button>().Clicked.Add(() => clicks++);
            delay.SetPagesDelayState();
        });
        delay.SetPagesDelayState();
        TouchScreen(FreePosition, 3);
        delay.SetNotPagesDelay();
        StepWorld(10);
        TouchScreen(FreePosition, 3);
        Assert.Equal(0, clicks);
        StepWorld(20);
        TouchScreen(FreePosition, 3);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Taps_are_ignored_just_after_a_pinch_and_while_input_is_locked()
    {
        TouchScreen(FreePosition, 3, button: 1);
        TouchScreen(FreePosition, 3);
        Assert.Equal(["start", "end"], receivedEvents);
        receivedEvents.Clear();
        TouchScreen(FreePosition, 3, button: 1);
        StepWorld(6);
        TouchScreen(FreePosition, 3);
        Assert.Equal(["start", "tap", "end"], receivedEvents);
        receivedEvents.Clear();
        GameData.InputState.SetLockInputs(true);
        GameData.InputState.SetLockInputs(true);
        GameData.InputState.SetLockInputs(false);
        TouchScreen(FreePosition, 3);
        GameData.InputState.SetLockInputs(false);
        GameData.InputState.moveCameraLockInputs = true;
        TouchScreen(FreePosition, 3);
        Assert.Empty(receivedEvents);
        GameData.InputState.moveCameraLockInputs = false;
        TouchScreen(FreePosition, 8);
        Assert.Equal(["start", "tap", "end"], receivedEvents);
    }

    [Fact]
    public void Tapped_object_receives_the_tap_only_if_interaction_is_allowed()
    {
        new SceneObject("eye") { Position = new(0, 0, 20), Rotation = Maths.DirectionToRotation(-Vector3.UnitZ) }.Add<VirtualCamera>();
        var taps = 0;
        var target = new SceneObject("thing") { Layer = (int)LayerType.ITEM };
        target.Add<BoxCollider>(box => box.Size = new(40));
        for (var count = 0; count < 2; count++)
            target.Add<OnTapBehaviour>().OnTapEvent.Add(_ => taps++);
        TouchScreen(FreePosition, 3);
        Assert.Equal(2, taps);
        InteractionManager.Instance.SetEnableComponents(false);
        TouchScreen(FreePosition, 3);
        Assert.Equal(2, taps);
        InteractionManager.Instance.AddAllowedObject(target);
        TouchScreen(FreePosition, 3);
        Assert.Equal(4, taps);
    }

    [Fact]
    public void Error_popups_stay_usable_while_a_tutorial_restricts_touches()
    {
        var below = 0;
        var above = 0;
        World.Scenes.FindObject("button")!.Get<Button>()!.Clicked.Add(() => below++);
        InteractionManager.Instance.SetEnableComponents(false);
        InteractionManager.Instance.AddAllowedObject(World.Scenes.FindObject("button")!);
        var question = Canvas.Create("question", CanvasSortOrder.Errors).Object;
        var shield = question.AddChild("shield").FillParent();
        shield.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        Tap("button");
        question.AddButton(ButtonStyle.Primary, "go on", () => above++, name: "go on").PinAt(Anchor.Centre, size: new(200, 60));
        StepWorld(30);
        Tap("go on");
        Assert.Equal(0, below);
        Assert.Equal(1, above);
    }

    [Fact]
    public void Button_allowed_by_two_targets_stays_touchable_until_both_are_removed()
    {
        var clicks = 0;
        var button = World.Scenes.FindObject("button")!;
        button.Get<Button>()!.Clicked.Add(() => clicks++);
        var slot = AddBox(Screen, "slot", new(20, 20));
        slot.Add<SlotDropItem>(drop => drop.button = button.Get<Button>());
        slot.SetActive(false);
        var gate = InteractionManager.Instance;
        gate.SetEnableComponents(false);
        Tap("button");
        Assert.Equal(0, clicks);
        gate.AddAllowedObject(button);
        gate.AddAllowedObject(slot);
        gate.RemoveAllowedObject(slot);
        StepWorld(30);
        Tap("button");
        Assert.Equal(1, clicks);
        gate.RemoveAllowedObject(button);
        Tap("button");
        Assert.Equal(1, clicks);
        button.Tag = InteractionManager.AlwaysTouchableTag;
        StepWorld(30);
        Tap("button");
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void Allowing_a_control_also_allows_taps_on_its_touch_area()
    {
        var clicks = 0;
        var link = Screen.AddLinkButton(new(TextTables.StartUp, "terms"), () => clicks++).Object;
        InteractionManager.Instance.SetEnableComponents(false);
        Tap("terms");
        InteractionManager.Instance.AddAllowedObject(link);
        StepWorld(30);
        Tap("terms");
        Assert.Equal(1, clicks);
    }
}
