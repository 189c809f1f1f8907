namespace Tests.Engine;

public sealed class CameraTests : WorldTest
{
    public CameraTests() => World.Ui.ScreenSizeInPixels = new(1600, 900);

    /// <summary>Adds a camera that looks along the negative z axis.</summary>
    static VirtualCamera AddCamera(string name, Vector3 position, int priority = 0)
    {
        var cameraObject = new SceneObject(name) { Position = position, Rotation = Maths.DirectionToRotation(-Vector3.UnitZ) };
        return cameraObject.Add<VirtualCamera>(camera =>
        {
            camera.Priority = priority;
            camera.BlendSeconds = 0.5f;
        });
    }

    /// <summary>Adds a camera that shows an object at a certain place on the screen, as fractions of the screen's width and height.</summary>
    static void AddFollowingCamera(SceneObject target, Vector2 targetScreenPosition)
    {
        var camera = AddCamera("camera", Vector3.Zero);
        camera.FollowedObject = target;
        camera.FollowOffset = new(0, 10, 12);
        camera.TargetScreenPosition = targetScreenPosition;
    }

    sealed class CameraAboveGround : VirtualCamera
    {
        public override bool BlendsAroundGround => true;
    }

    [Fact]
    public void Place_stays_in_the_middle_while_the_view_turns_back_to_a_camera_above_the_ground()
    {
        var place = new Vector3(5, 0, 3);
        SceneObject LookAtPlaceFrom(Vector3 position) =>
            new("camera") { Position = position, Rotation = Maths.DirectionToRotation(place - position) };

        LookAtPlaceFrom(new(5, 40, 43)).Add<CameraAboveGround>();
        var closeUp = LookAtPlaceFrom(new(20, 10, -8));
        closeUp.Add<VirtualCamera>(static camera => (camera.Priority, camera.BlendSeconds, camera.LeaveSeconds) = (5, 0, 2));
        StepWorld();
        closeUp.SetActive(false);

        // after half of the two seconds
        StepWorld(60);
        Assert.True(World.Cameras.IsBlending);
        var pixel = World.Cameras.WorldToScreen(place);
        Assert.Equal(800, pixel.X, tolerance: 1);
        Assert.Equal(450, pixel.Y, tolerance: 1);
    }

    [Fact]
    public void View_blends_to_the_active_camera_with_the_highest_priority()
    {
        AddCamera("first", new(0, 0, 10));
        StepWorld();
        Assert.Equal(10, World.Cameras.CurrentView.Position.Z);

        // after 15 of the 30 steps of a blend, the view is halfway between the first and the second camera
        var second = AddCamera("second", new(0, 0, 30), priority: 5);
        AddCamera("third", new(0, 0, 99), priority: 1);
        StepWorld(15);
        Assert.InRange(World.Cameras.CurrentView.Position.Z, 15, 25);
        var point = new Vector3(3, 1, 0);
        var pixelAfterBlend = World.Cameras.WorldToScreenAfterBlend(point);

        // after the blend
        StepWorld(20);
        Assert.Equal(30, World.Cameras.CurrentView.Position.Z);
        Assert.False(World.Cameras.IsBlending);
        Assert.Equal(pixelAfterBlend, World.Cameras.WorldToScreen(point));

        // without the second camera, the third one has the highest priority
        second.Object.SetActive(false);
        StepWorld(40);
        Assert.Equal(99, World.Cameras.CurrentView.Position.Z);
    }

    [Fact]
    public void World_and_screen_coordinates_convert_into_each_other()
    {
        var cameraPosition = new Vector3(0, 5, 20);
        AddCamera("camera", cameraPosition);
        StepWorld();
        var cameras = World.Cameras;
        var screenCentre = World.Ui.ScreenSizeInPixels / 2;

        // a point to the right of the camera, above it, and 20 metres in front of it
        var point = cameraPosition + new Vector3(3, 1, -20);
        var screenPoint = cameras.WorldToScreen(point);
        Assert.True(screenPoint.X > screenCentre.X);
        Assert.True(screenPoint.Y > screenCentre.Y);
        Assert.Equal(20, screenPoint.Z, 0.001f);

        // the way back leads to the same point
        var pointInWorld = cameras.ScreenToWorld(new(screenPoint.X, screenPoint.Y), depth: screenPoint.Z);
        Assert.True(Vector3.Distance(point, pointInWorld) < 0.001f);

        // a point behind the camera has a negative distance, and a box behind it isn't on the screen
        var pointBehindCamera = cameraPosition + new Vector3(0, 0, 10);
        Assert.True(cameras.WorldToScreen(pointBehindCamera).Z < 0);
        var boxBehindCamera = Box3.FromCentre(cameraPosition + new Vector3(0, 0, 20), size: new(2));
        Assert.Null(cameras.WorldToScreen(boxBehindCamera));

        // a box straight in front of the camera covers the centre of the screen
        var boxInFront = Box3.FromCentre(cameraPosition + new Vector3(0, 0, -20), size: new(2));
        Assert.True(cameras.WorldToScreen(boxInFront)!.Value.Contains(screenCentre));
    }

    [Theory]
    [InlineData(0.5f, 0.5f)]
    [InlineData(0.25f, 0.7f)]
    public void Followed_object_appears_at_the_target_screen_position(float screenX, float screenY)
    {
        var target = new SceneObject("target") { Position = new(40, 2, -7) };
        AddFollowingCamera(target, targetScreenPosition: new(screenX, screenY));
        StepWorld();

        var pixel = World.Cameras.WorldToScreen(target.Position);
        var screenSize = World.Ui.ScreenSizeInPixels;
        Assert.Equal(screenX, pixel.X / screenSize.X, 0.001);
        Assert.Equal(screenY, pixel.Y / screenSize.Y, 0.001);
    }

    [Fact]
    public void On_a_very_wide_screen_the_camera_does_not_move_further_sideways()
    {
        // the camera moves to the right of its target, so that the target appears in the left half of the screen
        AddFollowingCamera(new SceneObject("target"), targetScreenPosition: new(0.25f, 0.5f));
        StepWorld();
        var positionOnNormalScreen = World.Cameras.CurrentView.Position;

        // on a screen that is twice as wide, it must stay at the same place
        World.Ui.ScreenSizeInPixels *= new Vector2(2, 1);
        StepWorld();
        Assert.Equal(positionOnNormalScreen, World.Cameras.CurrentView.Position);
    }
}
