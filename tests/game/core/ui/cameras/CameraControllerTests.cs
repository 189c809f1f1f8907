namespace Tests.Game.Core.Ui.Views;

public sealed class CameraControllerTests : UiTest
{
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
        GameData.PlayerStatus.level = 6;
        EventManager.Instance.AddListener<OnTap>(_ => receivedEvents.Add("tap"));
        new InputFeature().AddTo(World);
        target = new SceneObject("target");
        var eye = new SceneObject("eye", target).Add<VirtualCamera>();
        controller = target.Add<CityCameraController>(camera =>
            (camera.cameraTarget, camera.cameraZoomControl, camera.mapBoundingBox) = (target, eye, Box3.FromCentre(Vector3.Zero, new(60, 2, 60))));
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
        var position = World.Cameras.WorldToScreen(Vector3.Zero);
        SwipeScreen(FreePosition, new(200, -60));
        var moved = World.Cameras.WorldToScreen(Vector3.Zero) - position;
        Assert.True(moved is { X: > 100, Y: < -20 }, moved.ToString());
        Assert.Empty(receivedEvents);
        for (var time = 0; time < 6; time++)
            SwipeScreen(FreePosition, new(-600, 0));
        Assert.Equal(30, MathF.Abs(target.Position.X), 0.1);
        Assert.True(controller.IsAtBound(new(MathF.Sign(target.Position.X), 0, 0)));
    }

    [Fact]
    public void City_camera_does_not_move_for_taps_or_while_input_is_locked()
    {
        SwipeScreen(FreePosition, new(6, 3));
        Assert.Equal("tap", Assert.Single(receivedEvents));
        SwipeScreen(GetCentreOf("button"), new(300, 0));
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.MOVING);
        SwipeScreen(FreePosition, new(200, 0));
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        GameData.InputState.lockCameraInputs = true;
        SwipeScreen(FreePosition, new(200, 0));
        Assert.Equal(Vector3.Zero, target.Position);
    }

    [Fact]
    public void Deactivating_the_camera_during_a_drag_releases_its_input_lock()
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, FreePosition));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, FreePosition + new Vector2(200, 0)));
        StepWorld();
        controller.Object.SetActive(false);
        StepWorld(40);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, FreePosition));
        StepWorld(2);
        Assert.Empty(receivedEvents);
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
        // starts to zoom with two fingers, one of which presses a button; this must not zoom
        SwipeScreen(GetCentreOf("button") + new Vector2(60, 0), new(300, 0), button: 1);
        Assert.Equal(60, CameraDistance, 0.1);
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, FreePosition));
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, FreePosition, ScrollNotches: new(0, 1)));
        StepWorld(60);
        Assert.InRange(CameraDistance, 40, 58);
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, FreePosition, ScrollNotches: new(0, 50)));
        StepWorld(90);
        Assert.Equal(20, CameraDistance, 0.1);
        Assert.Equal(0, GameData.Get<RuntimeCameraStateScriptable>().Data.GetZoomPercentDistance(new(20, 100)));
        var before = World.Cameras.CurrentView.Direction;
        SwipeScreen(FreePosition, new(200, 0), button: 1);
        var after = World.Cameras.CurrentView.Direction;
        Assert.Equal(before.Y, after.Y, 0.01);
        Assert.InRange(Vector3.Dot(before, after), -1, 0.95f);
        Assert.Equal(Vector3.Zero, target.Position);
        Assert.Empty(receivedEvents);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(3840, 2160)]
    [InlineData(1280, 1440)]
    public void Swipes_turn_the_city_equally_far_at_every_window_size(int width, int height)
    {
        World.Ui.ScreenSizeInPixels = new(width, height);
        var windowScale = width / Canvas.ReferenceSize.X;
        SwipeScreen(FreePosition * windowScale, new Vector2(200, 0) * windowScale, button: 1);
        var direction = World.Cameras.CurrentView.Direction;
        Assert.Equal(40, MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI, 1f);
    }

    [Fact]
    public void Mouse_wheel_zooms_over_a_city_sign_but_not_over_a_button()
    {
        var sign = FloatingSignCanvas.AddSign(new SceneObject("building"), 0);
        AddBox(sign, "badge", new(80, 80));
        StepWorld(2);
        TurnWheelOver("button");
        Assert.Equal(60, CameraDistance, 0.1);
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
        var destination = new SceneObject("place") { Position = new(20, 5, 100) };
        Send(new TriggerCameraFocusPosition(destination, () =>
        {
            receivedEvents.Add("first");
            Send(new TriggerCameraFocusPosition(destination, () => receivedEvents.Add("its next")));
        }));
        StepWorld(3);
        Send(new TriggerCameraFocusPosition(destination, () => receivedEvents.Add("second")));
        SwipeScreen(FreePosition, new(200, 0));
        StepWorld(60);
        receivedEvents.Remove("tap");
        Assert.Equal(["first", "second", "its next"], receivedEvents);
        Assert.Equal(new(20, 0, 30), Vector3.Round(target.Position));
        Send(new TriggerCameraFocusZoom());
        Send(new TriggerCameraFocusPosition(destination, () => receivedEvents.Add("there"), imediate: true));
        StepWorld(90);
        Assert.Equal(10, CameraDistance, 0.1);
        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
        Send(new TriggerCameraFocusPosition(null, () => receivedEvents.Add("back")));
        controller.Object.Destroy();
        Assert.Equal(["first", "second", "its next", "there", "back"], receivedEvents);
    }
}
