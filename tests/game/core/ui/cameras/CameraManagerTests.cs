using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui.Views;

public sealed class CameraManagerTests : Engine.WorldTest
{
    readonly List<string> receivedEvents = [];
    readonly CameraManager manager;
    readonly Dictionary<MyCameraType, VirtualCamera> cameras = [];

    static MyCameraType CurrentCamera => GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera;

    public CameraManagerTests()
    {
        EventManager.Instance.AddListener<OnChangeCamera>(change => receivedEvents.Add($"{change.previousCamera}>{change.currentCamera}"));
        EventManager.Instance.AddListener<TriggerLoadingUI>(loading => receivedEvents.Add(loading.doShow ? "show" : "hide"));
        foreach (var type in new[] { MyCameraType.CITY, MyCameraType.MAP })
        {
            var newCamera = CreateCamera(type.ToString());
            newCamera.ViewShift = new(0, 0, 20);
            cameras[type] = newCamera;
        }

        manager = new SceneObject("views").Add<CameraManager>(manager =>
        {
            foreach (var (type, camera) in cameras)
                manager.cameraDictionary[type] = CameraEvent.FromCamera(camera);
            manager.defaultCamera = MyCameraType.CITY;
        });

        // the tests don't need to see the change to the first camera
        Assert.Equal(["NONE>CITY"], receivedEvents);
        receivedEvents.Clear();
    }

    static VirtualCamera CreateCamera(string name) => new SceneObject(name) { IsActiveSelf = false }.Add<VirtualCamera>();

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    [Fact]
    public void Camera_change_calls_its_callback_once_with_or_without_a_loading_screen()
    {
        // without a loading screen, the camera changes at once
        Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE, () => receivedEvents.Add("done")));
        Assert.Equal(["CITY>MAP", "done"], receivedEvents);
        Assert.Same(cameras[MyCameraType.MAP], World.Cameras.ActiveCamera);

        // with a loading screen, the camera changes after half a second, which has 30 steps
        receivedEvents.Clear();
        Send(new TriggerChangeCamera(MyCameraType.CITY, callbackTransition: () => receivedEvents.Add("done"), transitionTime: 0.5f));
        StepWorld(25);
        Assert.Equal(["show"], receivedEvents);
        StepWorld(10);
        Assert.Equal(["show", "MAP>CITY", "done", "hide"], receivedEvents);

        // if the scene ends before the change, the callback must still be called, and the loading screen must disappear
        receivedEvents.Clear();
        Send(new TriggerChangeCamera(MyCameraType.MAP, callbackTransition: () => receivedEvents.Add("done")));
        manager.Object.Destroy();
        Assert.Equal(["show", "done", "hide"], receivedEvents);
    }

    [Fact]
    public void Requesting_the_current_camera_cancels_a_pending_camera_change()
    {
        // the change to the map begins, and shows another camera until it ends
        var transitionCamera = CreateCamera("clouds");
        Send(new TriggerChangeCamera(MyCameraType.MAP, transitionCamera: transitionCamera, transitionTime: 0.5f,
            callbackTransition: () => receivedEvents.Add("map")));
        StepWorld(5);
        Assert.Same(transitionCamera, World.Cameras.ActiveCamera);

        // the city's camera is still the current one, and must stay so; both callbacks must be called once
        Send(new TriggerChangeCamera(MyCameraType.CITY, callbackTransition: () => receivedEvents.Add("city")));
        StepWorld(60);
        Assert.Equal(MyCameraType.CITY, CurrentCamera);
        Assert.Equal(cameras[MyCameraType.CITY], World.Cameras.ActiveCamera);
        Assert.Equal(1, receivedEvents.Count(static name => name == "map"));
        Assert.Equal(1, receivedEvents.Count(static name => name == "city"));
    }

    [Fact]
    public void Camera_offset_animation_always_starts_at_the_original_offset()
    {
        // the map's camera moves from its offset of 20 to 50; the second time, it must begin at 20 again
        for (var time = 0; time < 2; time++)
        {
            Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE, offset: new Vector3(0, 0, 50), offsetTransitionDuration: 0.5f));
            Assert.Equal(20, cameras[MyCameraType.MAP].ViewShift.Z);
            StepWorld(40);
            Assert.Equal(50, cameras[MyCameraType.MAP].ViewShift.Z);
            Send(new TriggerChangeCamera(MyCameraType.CITY, LoadingScreenType.NONE));
        }

        // there is no camera of this type, so the current one must stay
        Send(new TriggerChangeCamera(MyCameraType.TRUCK, LoadingScreenType.NONE));
        Assert.Equal(MyCameraType.CITY, CurrentCamera);
    }

    [Fact]
    public void Last_requested_secondary_camera_is_active_and_all_callbacks_run_once()
    {
        var first = CreateCamera("first");
        var second = CreateCamera("second");
        Send(new TriggerChangeSecondaryVirtualCamera(first, () => receivedEvents.Add("first"), transitionTime: 0.5f, screenOffset: new Vector2(0.3f, 0.5f)));
        StepWorld(5);
        Assert.Equal(first, World.Cameras.ActiveCamera);
        Assert.Equal(0.3f, first.TargetScreenPosition.X);

        // the second camera replaces the first one, whose callback is therefore called early
        Send(new TriggerChangeSecondaryVirtualCamera(second, () => receivedEvents.Add("second"), transitionTime: 0.5f));
        Assert.Equal(["first"], receivedEvents);
        Assert.Same(second, World.Cameras.ActiveCamera);

        // the transition of half a second has ended
        StepWorld(40);
        Assert.Equal(["first", "second"], receivedEvents);

        // returns to the city's camera, and from there to the second camera again
        Send(new TriggerChangeSecondaryVirtualCamera(ShowSecondCameraAgain, transitionTime: 0.1f));
        Assert.Same(cameras[MyCameraType.CITY], World.Cameras.ActiveCamera);
        StepWorld(20);
        Assert.Equal(["first", "second", "second again"], receivedEvents);
        Assert.Same(second, World.Cameras.ActiveCamera);

        void ShowSecondCameraAgain() => Send(new TriggerChangeSecondaryVirtualCamera(second, () => receivedEvents.Add("second again")));
    }

    [Fact]
    public void Overlay_camera_uses_the_field_of_view_of_the_world_camera()
    {
        var overlay = new SceneObject("overlay").Add<OverlayCamera>();
        var parent = new SceneObject("home");
        parent.Add<SetStackAutomaticCamera>(stack => stack.currentCamera = overlay).SetStackCameraReference();
        parent.Add<SyncOverlayFOV>(sync => sync.overlayCamera = overlay);

        // the field of view changes gradually from the 36 degrees of the city's camera to the 70 degrees of the map's camera
        cameras[MyCameraType.MAP].VerticalFieldOfViewDegrees = 70;
        Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE));
        StepWorld(10);
        Assert.Same(overlay, Assert.Single(World.Cameras.Overlays));
        Assert.InRange(overlay.VerticalFieldOfViewDegrees, 37, 69);
        Assert.Equal(World.Cameras.VerticalFieldOfViewDegrees, overlay.VerticalFieldOfViewDegrees);

        // a destroyed overlay camera must be removed from the list
        overlay.Object.Destroy();
        parent.Destroy();
        StepWorld();
        Assert.Empty(World.Cameras.Overlays);
    }

    [Theory]
    [InlineData(20, 2)]
    [InlineData(2, 20)]
    public void Framed_object_fills_the_camera_view(float width, float height)
    {
        var target = new SceneObject("thing") { Position = new(5, 3, -40) };
        var collider = target.Add<BoxCollider>(box => box.Size = new(width, height, 0));
        var camera = CreateCamera("framing");
        camera.Object.Rotation = Maths.DirectionToRotation(-Vector3.UnitZ);
        World.Cameras.EndBlend();
        var originalFieldOfView = World.Cameras.VerticalFieldOfViewDegrees;
        camera.VerticalFieldOfViewDegrees = 20;
        var framer = new SceneObject("framer").Add<CameraObjectFramer>(framer =>
        {
            framer.virtualCamera = camera;
            framer.targetCollider = collider;
        });

        // the camera is 1.1 times as far away as necessary, so the longer side covers the screen except for a small margin
        framer.FocusOnObject();
        camera.Object.SetActive(true);
        World.Cameras.EndBlend();
        var boundsOnScreen = World.Cameras.WorldToScreen(collider.WorldBounds)!.Value;
        var screenFraction = boundsOnScreen.Size / World.Ui.ScreenSizeInPixels;
        Assert.Equal(1 / 1.1f, MathF.Max(screenFraction.X, screenFraction.Y), 0.001);

        // the original field of view must return at once, although the view is still moving back to the other camera
        framer.FocusOnObject();
        camera.Object.SetActive(false);
        framer.RestoreOriginalFOV();
        StepWorld(5);
        Assert.True(World.Cameras.IsBlending);
        Assert.Equal(originalFieldOfView, World.Cameras.VerticalFieldOfViewDegrees);
    }
}
