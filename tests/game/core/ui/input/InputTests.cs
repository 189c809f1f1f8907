namespace Tests.Game.Core.Ui.Touching;

public sealed class InputTests : UiTest
{
    /// <summary>A position on the screen without an element of the interface.</summary>
    static readonly Vector2 FreePosition = new(900, 500);

    /// <summary>The received events of touches. Hold events, which are sent in each frame, are listed once.</summary>
    readonly List<string> receivedEvents = [];

    public InputTests()
    {
        EventManager.Instance.AddListener<OnStartClick>(start => receivedEvents.Add(start.isPointerOverUIObject ? "start on interface" : "start"));
        EventManager.Instance.AddListener<OnTap>(_ => receivedEvents.Add("tap"));
        EventManager.Instance.AddListener<OnEndClick>(_ => receivedEvents.Add("end"));

        // this event is sent in each frame of a long touch, but must be listed only once
        EventManager.Instance.AddListener<OnHoldClick>(_ =>
        {
            if (receivedEvents[^1] != "hold")
                receivedEvents.Add("hold");
        });
        new InputFeature().AddTo(World);
        AddBox(Screen, "button", new(100, 50)).Add<Button>();
        StepWorld();
    }

    /// <summary>Touches the screen for some steps.</summary>
    /// <param name="button">0 for one finger. 1, the right mouse button, stands for two fingers.</param>
    void TouchScreen(Vector2 position, int steps, int button = 0)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, position, Button: button));
        StepWorld(steps);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, position, Button: button));
        StepWorld(2);
    }

    /// <param name="gameSpeed">1 is the normal speed. At 0, the game is paused.</param>
    /// <param name="touchSteps">Duration of the touch. Half a second has 30 steps.</param>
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
        // only the button belongs to the interface
        var positionOnInterface = GetCentreOf("button");
        Assert.True(InputManager.Instance.IsPointerOverUIElement(positionOnInterface));
        Assert.False(InputManager.Instance.IsPointerOverUIElement(FreePosition));

        // a touch on the interface is reported as a hold from its start, so that it never counts as a tap
        TouchScreen(positionOnInterface, steps: 3);
        Assert.Equal(["start on interface", "hold", "end"], receivedEvents);
    }

    [Fact]
    public void Touch_that_ends_an_animation_taps_nothing_on_the_next_page()
    {
        var worldTapCount = 0;
        EventManager.Instance.AddListener<OnWorldTap>(_ => worldTapCount++);

        // the next page opens as soon as the finger touches the screen
        EventManager.Instance.AddListenerOnce<OnStartClick>(static _ => GameData.Pages.SetCurrentPage(CityPages.Main));
        TouchScreen(FreePosition, steps: 3);
        Assert.Equal(0, worldTapCount);

        TouchScreen(FreePosition, steps: 3);
        Assert.Equal(1, worldTapCount);
    }

    [Fact]
    public void Delayed_double_tap_presses_no_button_on_the_page_that_it_opens()
    {
        // a tap on the world opens a page with a button as large as the screen
        var clickCount = 0;
        var tapDelay = GameData.Get<RuntimePagesDelayStateScriptable>().Data;
        EventManager.Instance.AddListener<OnWorldTap>(_ => OpenPageWithLargeButton());

        // the first tap only opens the page when the delay has ended
        tapDelay.DelayTaps();
        TouchScreen(FreePosition, steps: 3);
        tapDelay.SetNotPagesDelay();
        StepWorld(10);

        // the second tap hits the button of this page, but must not press it
        TouchScreen(FreePosition, steps: 3);
        Assert.Equal(0, clickCount);

        // a later tap must press the button
        StepWorld(20);
        TouchScreen(FreePosition, steps: 3);
        Assert.Equal(1, clickCount);

        void OpenPageWithLargeButton()
        {
            AddBox(Screen, "enter", new(1280, 720)).Add<Button>().Clicked.Add(() => clickCount++);

            // the game does this whenever a page opens
            tapDelay.DelayTaps();
        }
    }

    [Fact]
    public void Taps_are_ignored_just_after_a_pinch_and_while_input_is_locked()
    {
        // a touch directly after one with two fingers must be no tap
        TouchWithTwoFingers();
        TouchBriefly();
        Assert.Equal(["start", "end"], receivedEvents);

        // a tenth of a second after such a touch, taps must count again
        receivedEvents.Clear();
        TouchWithTwoFingers();
        StepWorld(6);
        TouchBriefly();
        Assert.Equal(["start", "tap", "end"], receivedEvents);

        // touches must be ignored as long as one of two locks is left
        receivedEvents.Clear();
        GameData.InputState.SetLockInputs(true);
        GameData.InputState.SetLockInputs(true);
        GameData.InputState.SetLockInputs(false);
        TouchBriefly();
        Assert.Empty(receivedEvents);

        // touches must be ignored while the camera is dragged
        GameData.InputState.SetLockInputs(false);
        GameData.InputState.moveCameraLockInputs = true;
        TouchBriefly();
        Assert.Empty(receivedEvents);

        // without any lock, taps must count again
        GameData.InputState.moveCameraLockInputs = false;
        TouchScreen(FreePosition, steps: 8);
        Assert.Equal(["start", "tap", "end"], receivedEvents);

        void TouchWithTwoFingers() => TouchScreen(FreePosition, steps: 3, button: 1);

        void TouchBriefly() => TouchScreen(FreePosition, steps: 3);
    }

    [Fact]
    public void Tapped_object_receives_the_tap_only_if_interaction_is_allowed()
    {
        // a camera, and an object in front of it that fills the view
        new SceneObject("eye") { Position = new(0, 0, 20), Rotation = Maths.DirectionToRotation(-Vector3.UnitZ) }.Add<VirtualCamera>();
        var tappedObject = new SceneObject("thing") { Layer = (int)LayerType.ITEM };
        tappedObject.Add<BoxCollider>(static box => box.Size = new(40));

        // an object can have several components that react to a tap
        int firstTapCount = 0, secondTapCount = 0;
        tappedObject.Add<OnTapBehaviour>().OnTapEvent.Add(_ => firstTapCount++);
        tappedObject.Add<OnTapBehaviour>().OnTapEvent.Add(_ => secondTapCount++);
        TouchScreen(FreePosition, steps: 3);
        AssertReceivedTaps(1);

        // now no object may be tapped
        InteractionManager.Instance.SetEnableComponents(false);
        TouchScreen(FreePosition, steps: 3);
        AssertReceivedTaps(1);

        // now only this object may be tapped
        InteractionManager.Instance.AddAllowedObject(tappedObject);
        TouchScreen(FreePosition, steps: 3);
        AssertReceivedTaps(2);

        void AssertReceivedTaps(int expectedCount)
        {
            Assert.Equal(expectedCount, firstTapCount);
            Assert.Equal(expectedCount, secondTapCount);
        }
    }

    [Fact]
    public void Error_popups_stay_usable_while_a_tutorial_restricts_touches()
    {
        // a tutorial forbids touches, except on this button
        var tutorialClicks = 0;
        var tutorialButton = World.Scenes.FindObject("button")!;
        tutorialButton.Get<Button>()!.Clicked.Add(() => tutorialClicks++);
        InteractionManager.Instance.SetEnableComponents(false);
        InteractionManager.Instance.AddAllowedObject(tutorialButton);

        // an error popup covers the whole screen, so the button can't be tapped any more
        var popup = Canvas.Create("question", CanvasSortOrder.Errors).Object;
        popup.AddChild("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        Tap("button");
        Assert.Equal(0, tutorialClicks);

        // the popup's own button must work, although the tutorial doesn't allow it
        var popupClicks = 0;
        popup.AddButton(ButtonStyle.Primary, "go on", () => popupClicks++, name: "go on").PinAt(Anchor.Centre, size: new(200, 60));
        StepWorld(30);
        Tap("go on");
        Assert.Equal(1, popupClicks);
    }

    [Fact]
    public void Button_allowed_by_two_targets_stays_touchable_until_both_are_removed()
    {
        var clicks = 0;
        var button = World.Scenes.FindObject("button")!;
        button.Get<Button>()!.Clicked.Add(() => clicks++);

        // a slot that is touched through the same button
        var slot = AddBox(Screen, "slot", new(20, 20));
        slot.Add<SlotDropItem>(drop => drop.button = button.Get<Button>());
        slot.SetActive(false);

        // nothing is allowed yet
        var interactionManager = InteractionManager.Instance;
        interactionManager.SetEnableComponents(false);
        Tap("button");
        Assert.Equal(0, clicks);

        // when the slot isn't allowed any more, the button itself still is
        interactionManager.AddAllowedObject(button);
        interactionManager.AddAllowedObject(slot);
        interactionManager.RemoveAllowedObject(slot);
        WaitAndTapButton();
        Assert.Equal(1, clicks);

        // now neither of the two is allowed any more
        interactionManager.RemoveAllowedObject(button);
        Tap("button");
        Assert.Equal(1, clicks);

        // an object with this tag needs no permission
        button.Tag = InteractionManager.AlwaysTouchableTag;
        WaitAndTapButton();
        Assert.Equal(2, clicks);

        // after this time, a tap can't be the second one of a double tap, which would be ignored
        void WaitAndTapButton()
        {
            StepWorld(30);
            Tap("button");
        }
    }

    [Fact]
    public void Allowing_a_control_also_allows_taps_on_its_touch_area()
    {
        // the link has a child that is higher than its text, and receives its touches
        var clicks = 0;
        var link = Screen.AddLinkButton(new(TextTables.StartUp, "terms"), () => clicks++).Object;

        // at first, no control may be tapped
        InteractionManager.Instance.SetEnableComponents(false);
        Tap("terms");
        Assert.Equal(0, clicks);

        // the link is allowed, so its child must be allowed, too
        InteractionManager.Instance.AddAllowedObject(link);
        StepWorld(30);
        Tap("terms");
        Assert.Equal(1, clicks);
    }
}
