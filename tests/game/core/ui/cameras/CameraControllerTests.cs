namespace Tests.Game.Core.Ui.Views;

public sealed class CameraControllerTests : UiTest
{
    /// <summary>The right mouse button simulates two fingers: one to the left and one to the right of the pointer, at this distance in pixels.</summary>
    const int RightButton = 1, FingerDistance = 60;

    /// <summary>The distances of the camera from its target, in metres: at the start, and if the player has zoomed in or out as far as possible.</summary>
    const float StartDistance = 60, NearestDistance = 20, FarthestDistance = 100;

    /// <summary>How far the target can move from the centre of the city in each direction, in metres.</summary>
    const float MaxTargetOffset = 30;

    static readonly Vector2 FreePosition = new(900, 500);

    readonly SceneObject cameraTarget;
    readonly CityCameraController controller;
    readonly List<string> receivedEvents = [];

    public CameraControllerTests()
    {
        SetCameraSettings();
        EventManager.Instance.AddListener<OnTap>(_ => receivedEvents.Add("tap"));
        new InputFeature().AddTo(World);

        // the camera looks at the target
        cameraTarget = new SceneObject("target");
        var eye = new SceneObject("eye", cameraTarget).Add<VirtualCamera>();
        controller = cameraTarget.Add<CityCameraController>(camera =>
        {
            camera.cameraTarget = cameraTarget;
            camera.cameraZoomControl = eye;
            camera.mapBoundingBox = Box3.FromCentre(Vector3.Zero, new(2 * MaxTargetOffset, 2, 2 * MaxTargetOffset));
        });
        AddBox(Screen, "button", new(100, 50));
        StepWorld();
        Assert.Equal(StartDistance, CameraDistance, 0.01);
    }

    static void SetCameraSettings()
    {
        // the distance at the start grows with the player's level: from 50 metres at level 1 to 70 metres at level 11
        const int lowestLevel = 1, highestLevel = 11;
        const float lowestLevelDistance = StartDistance - 10, highestLevelDistance = StartDistance + 10;
        GameData.Get<SettingsCityBuildingMapScriptable>().Data = new()
        {
            cityBaseCameraConfig = new()
            {
                defaultRotationX = 40,
                minMaxXRotation = new(20, 70),
                minMaxYRotation = new(-180, 180),
                minMaxZoom = new(NearestDistance, FarthestDistance),
                defaultZoomLevelMin = new(lowestLevel, lowestLevelDistance),
                defaultZoomLevelMax = new(highestLevel, highestLevelDistance),
            },
        };

        // this player is halfway between both levels, so the camera begins at StartDistance
        GameData.PlayerStatus.level = (lowestLevel + highestLevel) / 2;
    }

    float CameraDistance => Vector3.Distance(World.Cameras.CurrentView.Position, cameraTarget.Position);

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    void PressPointer(Vector2 position, int button = 0) => World.Input.AddEvent(new InputEvent(InputKind.PointerDown, position, button));

    void MovePointer(Vector2 position) => World.Input.AddEvent(new InputEvent(InputKind.PointerMove, position));

    void ReleasePointer(Vector2 position, int button = 0) => World.Input.AddEvent(new InputEvent(InputKind.PointerUp, position, button));

    void TurnWheel(Vector2 position, float notches)
    {
        MovePointer(position);
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, position, ScrollNotches: new(0, notches)));
    }

    /// <summary>Presses the pointer, moves it by an offset, and releases it. Then waits until the camera has come to rest.</summary>
    void SwipeScreen(Vector2 from, Vector2 offset, int button = 0)
    {
        const int moveCount = 10;
        PressPointer(from, button);
        StepWorld();
        for (var move = 1; move <= moveCount; move++)
        {
            MovePointer(from + offset * move / moveCount);
            StepWorld();
        }

        ReleasePointer(from + offset, button);
        StepWorld(60);
    }

    /// <summary>Checks that the camera has come between 2 and 20 metres nearer since the start.</summary>
    void AssertCameraIsLittleNearer() => Assert.InRange(CameraDistance, StartDistance - 20, StartDistance - 2);

    [Fact]
    public void Dragging_moves_the_city_camera_only_within_its_bounds()
    {
        // drags to the right and a little downwards; the land must follow the pointer, and the drag must not count as a tap
        var centreOfCity = Vector3.Zero;
        var positionBefore = World.Cameras.WorldToScreen(centreOfCity);
        SwipeScreen(FreePosition, offset: new(200, -60));
        var landMovement = World.Cameras.WorldToScreen(centreOfCity) - positionBefore;
        Assert.True(landMovement is { X: > 100, Y: < -20 }, landMovement.ToString());
        Assert.Empty(receivedEvents);

        // after several long drags to the left, the camera must have stopped at the edge of the city
        for (var time = 0; time < 6; time++)
            SwipeScreen(FreePosition, offset: new(-600, 0));
        Assert.Equal(MaxTargetOffset, MathF.Abs(cameraTarget.Position.X), 0.1);

        // the camera can't move any further from the centre
        var directionFromCentre = new Vector3(MathF.Sign(cameraTarget.Position.X), 0, 0);
        Assert.True(controller.IsAtBound(directionFromCentre));
    }

    [Fact]
    public void City_camera_does_not_move_for_taps_or_while_it_is_hidden_or_locked()
    {
        // a movement of a few pixels is still a tap
        SwipeWithoutMovingCamera(FreePosition, offset: new(6, 3));
        Assert.Equal("tap", Assert.Single(receivedEvents));

        // a long drag that begins on a button
        SwipeWithoutMovingCamera(GetCentreOf("button"), offset: new(300, 0));

        // a long drag while the player moves a building
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.MOVING);
        SwipeWithoutMovingCamera(FreePosition, offset: new(200, 0));
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);

        // a long drag while another camera is shown
        var otherCamera = new SceneObject("other camera").Add<VirtualCamera>(static camera => camera.Priority = 10);
        SwipeWithoutMovingCamera(FreePosition, offset: new(200, 0));
        otherCamera.Object.Destroy();

        // a long drag while the camera's input is locked
        GameData.InputState.lockCameraInputs = true;
        SwipeWithoutMovingCamera(FreePosition, offset: new(200, 0));

        void SwipeWithoutMovingCamera(Vector2 from, Vector2 offset)
        {
            SwipeScreen(from, offset);
            Assert.Equal(Vector3.Zero, cameraTarget.Position);
        }
    }

    [Fact]
    public void Deactivating_the_camera_during_a_drag_releases_its_input_lock()
    {
        // the player drags the camera, which locks taps until the drag ends
        PressPointer(FreePosition);
        StepWorld();
        MovePointer(FreePosition + new Vector2(200, 0));
        StepWorld();

        // the camera is deactivated during the drag; the release of the pointer must not count as a tap
        controller.Object.SetActive(false);
        StepWorld(40);
        ReleasePointer(FreePosition);
        StepWorld(2);
        Assert.Empty(receivedEvents);

        // taps must not be locked any more, although the camera is still inactive
        Tap(FreePosition);
        Assert.Equal("tap", Assert.Single(receivedEvents));
    }

    [Fact]
    public void Drag_that_begins_on_a_button_does_not_move_the_city_camera()
    {
        // the pointer presses the button, and leaves it within the same step
        PressPointer(GetCentreOf("button"));
        MovePointerOverCity();
        StepWorld(3);
        ReleasePointer(FreePosition);
        StepWorld(60);
        Assert.Equal(Vector3.Zero, cameraTarget.Position);

        // while the pointer holds the button, the camera moves to another place by itself
        var place = new SceneObject("place") { Position = new(20, 0, 0) };
        Send(new TriggerCameraFocusPosition(place));
        PressPointer(GetCentreOf("button"));
        StepWorld(60);

        // the camera must stay there when the pointer moves
        MovePointerOverCity();
        StepWorld(60);
        Assert.Equal(place.Position.X, cameraTarget.Position.X, 0.1);

        void MovePointerOverCity()
        {
            MovePointer(FreePosition);
            StepWorld(3);
            MovePointer(FreePosition + new Vector2(200, 0));
        }
    }

    [Fact]
    public void Mouse_wheel_zooms_within_limits_and_right_drag_rotates_the_city_view()
    {
        AssertFingerOnButtonPreventsZoom();

        // one notch of the mouse wheel must move the camera a little nearer
        TurnWheel(FreePosition, notches: 1);
        StepWorld(60);
        AssertCameraIsLittleNearer();

        // after many notches, the camera must have stopped at the smallest distance
        TurnWheel(FreePosition, notches: 50);
        StepWorld(90);
        Assert.Equal(NearestDistance, CameraDistance, 0.1);
        var cameraState = GameData.Get<RuntimeCameraStateScriptable>().Data;
        Assert.Equal(0, cameraState.GetZoomPercentDistance(new(NearestDistance, FarthestDistance)));

        AssertRightDragOnlyTurnsView();
    }

    /// <summary>Moves two fingers, of which the left one begins on a button of the interface. The camera must keep its distance.</summary>
    void AssertFingerOnButtonPreventsZoom()
    {
        var leftFinger = GetCentreOf("button");
        var middleOfFingers = leftFinger + new Vector2(FingerDistance, 0);
        SwipeScreen(middleOfFingers, offset: new(300, 0), button: RightButton);
        Assert.Equal(StartDistance, CameraDistance, 0.1);
    }

    /// <summary>Drags horizontally with the right mouse button. This must turn the view to the side, but neither tilt the view nor move the camera.</summary>
    void AssertRightDragOnlyTurnsView()
    {
        var directionBefore = World.Cameras.CurrentView.Direction;
        SwipeScreen(FreePosition, offset: new(200, 0), button: RightButton);
        var directionAfter = World.Cameras.CurrentView.Direction;
        Assert.InRange(Vector3.Dot(directionBefore, directionAfter), -1, 0.95f);
        Assert.Equal(directionBefore.Y, directionAfter.Y, 0.01);
        Assert.Equal(Vector3.Zero, cameraTarget.Position);

        // the drag must not count as a tap either
        Assert.Empty(receivedEvents);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(3840, 2160)]
    [InlineData(1280, 1440)]
    public void Swipes_turn_the_city_equally_far_at_every_window_size(int width, int height)
    {
        // in each window, the swipe crosses the same part of the width
        World.Ui.ScreenSizeInPixels = new(width, height);
        var widthScale = width / Canvas.ReferenceSize.X;
        SwipeScreen(FreePosition * widthScale, offset: new Vector2(200, 0) * widthScale, button: RightButton);

        // at the start, the camera looks along the z axis; in a window of the usual size, this swipe turns it by 40 degrees
        const float expectedDegrees = 40;
        var direction = World.Cameras.CurrentView.Direction;
        var turnedDegrees = MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI;
        Assert.Equal(expectedDegrees, turnedDegrees, 1f);
    }

    [Fact]
    public void Mouse_wheel_zooms_over_a_city_sign_but_not_over_a_button()
    {
        // a sign above a building, with a badge on it
        var sign = FloatingSignCanvas.AddSign(new SceneObject("building"), heightAboveTarget: 0);
        AddBox(sign, "badge", new(80, 80));
        StepWorld(2);

        // over the button, the camera must keep its distance
        TurnWheelOver("button");
        Assert.Equal(StartDistance, CameraDistance, 0.1);

        // over the badge, the camera must come nearer
        TurnWheelOver("badge");
        AssertCameraIsLittleNearer();

        void TurnWheelOver(string name)
        {
            var position = GetCentreOf(name);
            Assert.Equal(name, World.Ui.Input.FindElementAt(position)?.Name);
            TurnWheel(position, notches: 1);
            StepWorld(60);
        }
    }

    [Fact]
    public void Camera_focus_command_calls_its_callback_once_even_if_interrupted()
    {
        var destination = new SceneObject("place") { Position = new(20, 5, 100) };

        // the second command ends the first one, whose callback then sends a third command
        SendFocusCommand("first", nextCommand: "third");
        StepWorld(3);
        SendFocusCommand("second");

        // while the camera moves by itself, a swipe must not stop it, and only counts as a tap
        SwipeScreen(FreePosition, new(200, 0));
        StepWorld(60);
        receivedEvents.Remove("tap");
        Assert.Equal(["first", "second", "third"], receivedEvents);

        // the place is outside the allowed area, so the camera must have stopped at its edge
        Assert.Equal(new(20, 0, MaxTargetOffset), Vector3.Round(cameraTarget.Position));

        void SendFocusCommand(string name, string? nextCommand = null) => Send(new TriggerCameraFocusPosition(destination, callback: () =>
        {
            receivedEvents.Add(name);
            if (nextCommand is not null)
                SendFocusCommand(nextCommand);
        }));
    }

    [Fact]
    public void Camera_focus_callback_is_called_even_if_the_camera_is_destroyed_on_its_way_back()
    {
        // the camera jumps to a place, and moves nearer to it
        const float newDistance = 10;
        var destination = new SceneObject("place") { Position = new(20, 5, 100) };
        Send(new TriggerCameraFocusZoom(zoomIn: newDistance));
        Send(new TriggerCameraFocusPosition(destination, () => receivedEvents.Add("there"), imediate: true));
        StepWorld(90);
        Assert.Equal(newDistance, CameraDistance, 0.1);

        // the camera is destroyed before it has returned
        ReturnCameraToPreviousPlace(() => receivedEvents.Add("back"));
        controller.Object.Destroy();
        Assert.Equal(["there", "back"], receivedEvents);
    }

    /// <summary>Lets the camera return to the position and the distance that it had before it moved by itself.</summary>
    static void ReturnCameraToPreviousPlace(Action callback)
    {
        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
        Send(new TriggerCameraFocusPosition(focusPosition: null, callback));
    }
}
