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

    [Fact]
    public void View_blends_to_the_active_camera_with_the_highest_priority()
    {
        AddCamera("first", new(0, 0, 10));
        StepWorld();
        Assert.Equal(10, World.Cameras.CurrentView.Position.Z);

        // a blend takes half a second, which is 30 steps
        var second = AddCamera("second", new(0, 0, 30), priority: 5);
        AddCamera("third", new(0, 0, 99), priority: 1);
        StepWorld(15);
        Assert.InRange(World.Cameras.CurrentView.Position.Z, 15, 25);
        StepWorld(20);
        Assert.Equal(30, World.Cameras.CurrentView.Position.Z);
        Assert.False(World.Cameras.IsBlending);

        // without the second camera, the third one has the highest priority
        second.Object.SetActive(false);
        StepWorld(40);
        Assert.Equal(99, World.Cameras.CurrentView.Position.Z);
    }

    [Fact]
    public void World_and_screen_coordinates_convert_into_each_other()
    {
        AddCamera("camera", new(0, 5, 20));
        StepWorld();
        var cameras = World.Cameras;
        var screenCentre = World.Ui.ScreenSizeInPixels / 2;

        // this point is 20 metres in front of the camera, and to the right and above its axis
        var point = new Vector3(3, 6, 0);
        var screenPoint = cameras.WorldToScreen(point);
        Assert.True(screenPoint.X > screenCentre.X);
        Assert.True(screenPoint.Y > screenCentre.Y);

        // the third coordinate on the screen is the distance in front of the camera
        Assert.Equal(20, screenPoint.Z, 0.001f);

        // the way back leads to the same point
        var pointInWorld = cameras.ScreenToWorld(new(screenPoint.X, screenPoint.Y), depth: screenPoint.Z);
        Assert.True(Vector3.Distance(point, pointInWorld) < 0.001f);

        // a point behind the camera has a negative distance, and a box behind it isn't on the screen
        Assert.True(cameras.WorldToScreen(new Vector3(0, 5, 30)).Z < 0);
        Assert.Null(cameras.WorldToScreen(Box3.FromCentre(new(0, 5, 40), size: new(2))));

        // a box straight in front of the camera covers the centre of the screen
        var boxOnAxis = cameras.WorldToScreen(Box3.FromCentre(new(0, 5, 0), size: new(2)));
        Assert.True(boxOnAxis!.Value.Contains(screenCentre));
    }

    [Theory]
    [InlineData(0.5f, 0.5f)]
    [InlineData(0.25f, 0.7f)]
    public void Followed_object_appears_at_the_target_screen_position(float screenX, float screenY)
    {
        var target = new SceneObject("target") { Position = new(40, 2, -7) };
        var camera = AddCamera("camera", Vector3.Zero);
        camera.FollowedObject = target;
        camera.FollowOffset = new(0, 10, 12);
        camera.TargetScreenPosition = new(screenX, screenY);
        StepWorld();

        // the position is a fraction of the screen's width and height
        var point = World.Cameras.WorldToScreen(target.Position);
        var screen = World.Ui.ScreenSizeInPixels;
        Assert.Equal(screenX, point.X / screen.X, 0.001);
        Assert.Equal(screenY, point.Y / screen.Y, 0.001);
    }

    [Fact]
    public void On_a_very_wide_screen_the_camera_does_not_move_further_sideways()
    {
        // the camera moves to the right of its target, so that the target appears in the left half of the screen
        var camera = AddCamera("camera", Vector3.Zero);
        camera.FollowedObject = new SceneObject("target");
        camera.FollowOffset = new(0, 10, 12);
        camera.TargetScreenPosition = new(0.25f, 0.5f);
        StepWorld();
        var positionOnNormalScreen = World.Cameras.CurrentView.Position;

        // on a screen that is twice as wide, it must stay at the same place
        World.Ui.ScreenSizeInPixels *= new Vector2(2, 1);
        StepWorld();
        Assert.Equal(positionOnNormalScreen, World.Cameras.CurrentView.Position);
    }
}
