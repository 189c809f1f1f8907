namespace Tests.Game.Core.Ui.Views;

public sealed class CameraControllerTests : UiTest
{
    /// <summary>The right mouse button simulates two fingers, 60 pixels to the left and to the right of the pointer.</summary>
    const int RightButton = 1;

    static readonly Vector2 FreePosition = new(900, 500);

    readonly SceneObject target;
    readonly CityCameraController controller;
    readonly List<string> receivedEvents = [];

    public CameraControllerTests()
    {
        GameData.Get<SettingsCityBuildingMapScriptable>().Data = new()
        {
            cityBaseCameraConfig = new()
            {
                defaultRotationX = 40,
                minMaxXRotation = new(20, 70),
                minMaxYRotation = new(-180, 180),
                minMaxZoom = new(20, 100),
                defaultZoomLevelMin = new(1, 50),
                defaultZoomLevelMax = new(11, 70),
            },
        };

        // level 6 is halfway between levels 1 and 11, so the camera's distance is 60, halfway between 50 and 70
        GameData.PlayerStatus.level = 6;
        EventManager.Instance.AddListener<OnTap>(_ => receivedEvents.Add("tap"));
        new InputFeature().AddTo(World);

        // the camera looks at the target, which can move up to 30 metres from the centre in each direction
        target = new SceneObject("target");
        var eye = new SceneObject("eye", target).Add<VirtualCamera>();
        controller = target.Add<CityCameraController>(camera =>
        {
            camera.cameraTarget = target;
            camera.cameraZoomControl = eye;
            camera.mapBoundingBox = Box3.FromCentre(Vector3.Zero, new(60, 2, 60));
        });
        AddBox(Screen, "button", new(100, 50));
        StepWorld();
        Assert.Equal(60, CameraDistance, 0.01);
    }

    float CameraDistance => Vector3.Distance(World.Cameras.CurrentView.Position, target.Position);

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    void SwipeScreen(Vector2 from, Vector2 offset, int button = 0)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, from, button));
        StepWorld();
        for (var step = 1; step <= 10; step++)
        {
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, from + offset * step / 10));
            StepWorld();
        }

        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, from + offset, button));
        StepWorld(60);
    }

    [Fact]
    public void Dragging_moves_the_city_camera_only_within_its_bounds()
    {
        // the land must follow the pointer, and the drag must not count as a tap
        var positionBefore = World.Cameras.WorldToScreen(Vector3.Zero);
        SwipeScreen(FreePosition, new(200, -60));
        var landMovement = World.Cameras.WorldToScreen(Vector3.Zero) - positionBefore;
        Assert.True(landMovement is { X: > 100, Y: < -20 }, landMovement.ToString());
        Assert.Empty(receivedEvents);

        // after several long drags, the camera must stop at the edge, 30 metres from the centre
        for (var time = 0; time < 6; time++)
            SwipeScreen(FreePosition, new(-600, 0));
        Assert.Equal(30, MathF.Abs(target.Position.X), 0.1);
        Assert.True(controller.IsAtBound(new(MathF.Sign(target.Position.X), 0, 0)));
    }

    [Fact]
    public void City_camera_does_not_move_for_taps_or_while_input_is_locked()
    {
        // such a short movement is a tap
        SwipeScreen(FreePosition, new(6, 3));
        Assert.Equal("tap", Assert.Single(receivedEvents));

        // drags on a button
        SwipeScreen(GetCentreOf("button"), new(300, 0));

        // drags while the player moves a building
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.MOVING);
        SwipeScreen(FreePosition, new(200, 0));
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);

        // drags while the camera's input is locked
        GameData.InputState.lockCameraInputs = true;
        SwipeScreen(FreePosition, new(200, 0));

        // none of this may have moved the camera
        Assert.Equal(Vector3.Zero, target.Position);
    }

    [Fact]
    public void Deactivating_the_camera_during_a_drag_releases_its_input_lock()
    {
        // begins to drag, which locks taps until the pointer is released
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, FreePosition));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, FreePosition + new Vector2(200, 0)));
        StepWorld();

        // the end of the drag must not count as a tap
        controller.Object.SetActive(false);
        StepWorld(40);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, FreePosition));
        StepWorld(2);
        Assert.Empty(receivedEvents);

        // the next tap must work again
        Tap(FreePosition);
        Assert.Equal("tap", Assert.Single(receivedEvents));
    }

    [Fact]
    public void Drag_that_begins_on_a_button_does_not_move_the_city_camera()
    {
        // presses a button and moves the pointer far away within the same step
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, GetCentreOf("button")));
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, FreePosition));
        StepWorld(3);
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, FreePosition + new Vector2(200, 0)));
        StepWorld(3);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, FreePosition));
        StepWorld(60);
        Assert.Equal(Vector3.Zero, target.Position);

        // presses a button while the camera moves by itself; the movement ends while the finger is still down
        Send(new TriggerCameraFocusPosition(new SceneObject("place") { Position = new(20, 0, 0) }));
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, GetCentreOf("button")));
        StepWorld(60);
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, FreePosition));
        StepWorld(3);
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, FreePosition + new Vector2(200, 0)));
        StepWorld(60);
        Assert.Equal(20, target.Position.X, 0.1);
    }

    [Fact]
    public void Mouse_wheel_zooms_within_limits_and_right_drag_rotates_the_city_view()
    {
        // the left one of the two simulated fingers begins on a button, so they must not zoom
        SwipeScreen(GetCentreOf("button") + new Vector2(60, 0), new(300, 0), button: RightButton);
        Assert.Equal(60, CameraDistance, 0.1);

        // one notch of the mouse wheel moves the camera a little nearer
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, FreePosition));
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, FreePosition, ScrollNotches: new(0, 1)));
        StepWorld(60);
        Assert.InRange(CameraDistance, 40, 58);

        // after 50 notches, the camera must stop at the smallest distance, which is 20
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, FreePosition, ScrollNotches: new(0, 50)));
        StepWorld(90);
        Assert.Equal(20, CameraDistance, 0.1);
        Assert.Equal(0, GameData.Get<RuntimeCameraStateScriptable>().Data.GetZoomPercentDistance(new(20, 100)));

        // a horizontal drag with the right button must turn the view to the side, without tilting or moving it
        var directionBefore = World.Cameras.CurrentView.Direction;
        SwipeScreen(FreePosition, new(200, 0), button: RightButton);
        var directionAfter = World.Cameras.CurrentView.Direction;
        Assert.Equal(directionBefore.Y, directionAfter.Y, 0.01);
        Assert.InRange(Vector3.Dot(directionBefore, directionAfter), -1, 0.95f);
        Assert.Equal(Vector3.Zero, target.Position);
        Assert.Empty(receivedEvents);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(3840, 2160)]
    [InlineData(1280, 1440)]
    public void Swipes_turn_the_city_equally_far_at_every_window_size(int width, int height)
    {
        // the swipe crosses the same part of the width in each window
        World.Ui.ScreenSizeInPixels = new(width, height);
        var windowScale = width / Canvas.ReferenceSize.X;
        SwipeScreen(FreePosition * windowScale, new Vector2(200, 0) * windowScale, button: RightButton);

        var direction = World.Cameras.CurrentView.Direction;

        // the angle between the z axis and the view
        var turnedDegrees = MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI;
        Assert.Equal(40, turnedDegrees, 1f);
    }

    [Fact]
    public void Mouse_wheel_zooms_over_a_city_sign_but_not_over_a_button()
    {
        var sign = FloatingSignCanvas.AddSign(new SceneObject("building"), 0);
        AddBox(sign, "badge", new(80, 80));
        StepWorld(2);

        // the camera must keep its distance of 60
        TurnWheelOver("button");
        Assert.Equal(60, CameraDistance, 0.1);

        // the camera must come nearer, because the badge belongs to the city sign
        TurnWheelOver("badge");
        Assert.InRange(CameraDistance, 40, 58);

        void TurnWheelOver(string name)
        {
            var position = GetCentreOf(name);
            Assert.Equal(name, World.Ui.Input.FindElementAt(position)?.Name);
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, position));
            World.Input.AddEvent(new InputEvent(InputKind.Scroll, position, ScrollNotches: new(0, 1)));
            StepWorld(60);
        }
    }

    [Fact]
    public void Camera_focus_command_calls_its_callback_once_even_if_interrupted()
    {
        // the second command interrupts the first one, whose callback sends a third command, which interrupts the second one
        var destination = new SceneObject("place") { Position = new(20, 5, 100) };
        Send(new TriggerCameraFocusPosition(destination, EndFirstAndSendThird));
        StepWorld(3);
        Send(new TriggerCameraFocusPosition(destination, () => receivedEvents.Add("second")));

        // the camera ignores this swipe because it is moving by itself; the swipe then counts as a tap, which doesn't matter here
        SwipeScreen(FreePosition, new(200, 0));
        StepWorld(60);
        receivedEvents.Remove("tap");
        Assert.Equal(["first", "second", "third"], receivedEvents);

        // the place is outside the allowed area, which ends 30 metres from the centre
        Assert.Equal(new(20, 0, 30), Vector3.Round(target.Position));

        // without a value, the zoom command moves the camera to a distance of 10
        Send(new TriggerCameraFocusZoom());
        Send(new TriggerCameraFocusPosition(destination, () => receivedEvents.Add("there"), imediate: true));
        StepWorld(90);
        Assert.Equal(10, CameraDistance, 0.1);

        // without a place, the camera returns to its previous position; the callback must also be called if the camera is destroyed on the way
        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
        Send(new TriggerCameraFocusPosition(focusPosition: null, () => receivedEvents.Add("back")));
        controller.Object.Destroy();
        Assert.Equal(["first", "second", "third", "there", "back"], receivedEvents);

        void EndFirstAndSendThird()
        {
            receivedEvents.Add("first");
            Send(new TriggerCameraFocusPosition(destination, () => receivedEvents.Add("third")));
        }
    }
}
