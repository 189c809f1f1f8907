using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui.Views;

public sealed class CameraManagerTests : Engine.WorldTest
{
    /// <summary>The original offset of both cameras, along the z axis.</summary>
    const float OriginalOffset = 20;

    /// <summary>What has happened: "CITY>MAP" for a change of the camera, "show" and "hide" for the loading screen, and names that the tests add.</summary>
    readonly List<string> receivedEvents = [];
    readonly CameraManager manager;
    readonly Dictionary<MyCameraType, VirtualCamera> cameras = [];

    static MyCameraType CurrentCamera => GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera;

    public CameraManagerTests()
    {
        EventManager.Instance.AddListener<OnChangeCamera>(change => receivedEvents.Add($"{change.previousCamera}>{change.currentCamera}"));
        EventManager.Instance.AddListener<TriggerLoadingUI>(loading => receivedEvents.Add(loading.doShow ? "show" : "hide"));

        // the player can switch between a camera for the city and one for the map
        foreach (var type in new[] { MyCameraType.CITY, MyCameraType.MAP })
        {
            var newCamera = CreateCamera(type.ToString());
            newCamera.ViewShift = new(0, 0, OriginalOffset);
            cameras[type] = newCamera;
        }

        manager = new SceneObject("views").Add<CameraManager>(component =>
        {
            component.defaultCamera = MyCameraType.CITY;
            foreach (var (type, camera) in cameras)
                component.cameraDictionary[type] = CameraEvent.FromCamera(camera);
        });

        // the tests only need to see changes after the first one
        Assert.Equal(["NONE>CITY"], receivedEvents);
        receivedEvents.Clear();
    }

    /// <summary>Creates a camera that isn't used yet.</summary>
    static VirtualCamera CreateCamera(string name) => new SceneObject(name) { IsActiveSelf = false }.Add<VirtualCamera>();

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    [Fact]
    public void Camera_change_calls_its_callback_once_with_or_without_a_loading_screen()
    {
        // without a loading screen, the camera must change at once
        Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE, RecordCallback));
        Assert.Equal(["CITY>MAP", "callback"], receivedEvents);
        Assert.Same(cameras[MyCameraType.MAP], World.Cameras.ActiveCamera);

        // with a loading screen, the camera must change after the requested half second, which has 30 steps
        receivedEvents.Clear();
        Send(new TriggerChangeCamera(MyCameraType.CITY, LoadingScreenType.FADE_TRANSITION, RecordCallback, transitionTime: 0.5f));
        StepWorld(25);
        Assert.Equal(["show"], receivedEvents);
        StepWorld(10);
        Assert.Equal(["show", "MAP>CITY", "callback", "hide"], receivedEvents);

        // the scene ends before the camera has changed; the callback must still be called, and the loading screen must disappear
        receivedEvents.Clear();
        Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.FADE_TRANSITION, RecordCallback));
        manager.Object.Destroy();
        Assert.Equal(["show", "callback", "hide"], receivedEvents);

        void RecordCallback() => receivedEvents.Add("callback");
    }

    [Fact]
    public void Requesting_the_current_camera_cancels_a_pending_camera_change()
    {
        // the change from the city to the map takes half a second; another camera is shown meanwhile
        var transitionCamera = CreateCamera("clouds");
        Send(new TriggerChangeCamera(MyCameraType.MAP, transitionCamera: transitionCamera, transitionTime: 0.5f,
            callbackTransition: () => receivedEvents.Add("callback of map")));
        StepWorld(5);
        Assert.Same(transitionCamera, World.Cameras.ActiveCamera);

        // before this time has passed, the player returns to the city, whose camera must then stay
        Send(new TriggerChangeCamera(MyCameraType.CITY, callbackTransition: () => receivedEvents.Add("callback of city")));
        StepWorld(60);
        Assert.Equal(MyCameraType.CITY, CurrentCamera);
        Assert.Equal(cameras[MyCameraType.CITY], World.Cameras.ActiveCamera);

        // both callbacks must have been called once, even that of the cancelled change
        Assert.Equal(1, receivedEvents.Count(static name => name == "callback of map"));
        Assert.Equal(1, receivedEvents.Count(static name => name == "callback of city"));
    }

    [Fact]
    public void Camera_offset_animation_starts_at_the_original_offset_and_unknown_cameras_are_ignored()
    {
        // the player goes to the map twice; each time, its camera must move from its original offset to the new one
        const float newOffset = 50;
        for (var visit = 1; visit <= 2; visit++)
        {
            Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE, offset: new Vector3(0, 0, newOffset), offsetTransitionDuration: 0.5f));
            Assert.Equal(OriginalOffset, GetOffsetOfMapCamera());
            StepWorld(40);
            Assert.Equal(newOffset, GetOffsetOfMapCamera());
            Send(new TriggerChangeCamera(MyCameraType.CITY, LoadingScreenType.NONE));
        }

        // there is no camera for the truck, so the city's camera must stay
        Send(new TriggerChangeCamera(MyCameraType.TRUCK, LoadingScreenType.NONE));
        Assert.Equal(MyCameraType.CITY, CurrentCamera);

        float GetOffsetOfMapCamera() => cameras[MyCameraType.MAP].ViewShift.Z;
    }

    [Fact]
    public void Last_requested_secondary_camera_is_active_and_all_callbacks_run_once()
    {
        // the change to the first camera takes half a second
        var first = CreateCamera("first");
        var second = CreateCamera("second");
        var screenPosition = new Vector2(0.3f, 0.5f);
        Send(new TriggerChangeSecondaryVirtualCamera(first, () => receivedEvents.Add("first"), transitionTime: 0.5f, screenOffset: screenPosition));
        StepWorld(5);
        Assert.Equal(first, World.Cameras.ActiveCamera);
        Assert.Equal(screenPosition.X, first.TargetScreenPosition.X);

        // before this time has passed, the second camera replaces the first one, whose callback must be called at once
        Send(new TriggerChangeSecondaryVirtualCamera(second, () => receivedEvents.Add("second"), transitionTime: 0.5f));
        Assert.Equal(["first"], receivedEvents);
        Assert.Same(second, World.Cameras.ActiveCamera);

        // the second callback must be called after half a second, which has 30 steps
        StepWorld(40);
        Assert.Equal(["first", "second"], receivedEvents);

        // the city's camera returns, but the callback of this change requests the second camera again
        ReturnToCityCamera(seconds: 0.1f, callback: ShowSecondCameraAgain);
        Assert.Same(cameras[MyCameraType.CITY], World.Cameras.ActiveCamera);
        StepWorld(20);
        Assert.Equal(["first", "second", "second again"], receivedEvents);
        Assert.Same(second, World.Cameras.ActiveCamera);

        void ShowSecondCameraAgain() => Send(new TriggerChangeSecondaryVirtualCamera(second, () => receivedEvents.Add("second again")));
    }

    /// <summary>Replaces the secondary camera by that of the city. The callback is called after the given time.</summary>
    static void ReturnToCityCamera(float seconds, Action callback) =>
        Send(new TriggerChangeSecondaryVirtualCamera(secondaryVirtualCamera: null, callback, transitionTime: seconds));

    [Fact]
    public void Overlay_camera_uses_the_field_of_view_of_the_world_camera()
    {
        var overlayCamera = new SceneObject("overlay").Add<OverlayCamera>();
        var componentOwner = new SceneObject("owner");
        AddToOverlays(overlayCamera, componentOwner);
        componentOwner.Add<SyncOverlayFOV>(component => component.overlayCamera = overlayCamera);

        // the view moves from the city to the map, which needs a larger field of view; halfway, both cameras must have the same one
        const float mapFieldOfView = 70;
        var cityFieldOfView = cameras[MyCameraType.CITY].VerticalFieldOfViewDegrees;
        cameras[MyCameraType.MAP].VerticalFieldOfViewDegrees = mapFieldOfView;
        Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE));
        StepWorld(10);
        Assert.InRange(overlayCamera.VerticalFieldOfViewDegrees, cityFieldOfView + 1, mapFieldOfView - 1);
        Assert.Equal(World.Cameras.VerticalFieldOfViewDegrees, overlayCamera.VerticalFieldOfViewDegrees);

        // a destroyed overlay camera must disappear from the overlays
        overlayCamera.Object.Destroy();
        componentOwner.Destroy();
        StepWorld();
        Assert.Empty(World.Cameras.Overlays);
    }

    /// <summary>Lets a component add a camera to the overlays, which are drawn over the picture of the world.</summary>
    void AddToOverlays(OverlayCamera camera, SceneObject componentOwner)
    {
        var component = componentOwner.Add<SetStackAutomaticCamera>(adder => adder.currentCamera = camera);
        component.SetStackCameraReference();
        Assert.Same(camera, Assert.Single(World.Cameras.Overlays));
    }

    /// <summary>Adds a component that places its own camera so that this object fills the view.</summary>
    static CameraObjectFramer AddFramer(BoxCollider target)
    {
        var framingCamera = CreateCamera("framing");
        framingCamera.Object.Rotation = Maths.DirectionToRotation(-Vector3.UnitZ);
        framingCamera.VerticalFieldOfViewDegrees = 20;
        return new SceneObject("framer").Add<CameraObjectFramer>(framer =>
        {
            framer.virtualCamera = framingCamera;
            framer.targetCollider = target;
        });
    }

    [Theory]
    [InlineData(20, 2)]
    [InlineData(2, 20)]
    public void Framed_object_fills_the_camera_view(float width, float height)
    {
        var target = new SceneObject("thing") { Position = new(5, 3, -40) };
        var collider = target.Add<BoxCollider>(box => box.Size = new(width, height, 0));
        var framer = AddFramer(collider);
        var framingCamera = framer.virtualCamera!.Object;
        World.Cameras.EndBlend();
        var originalFieldOfView = World.Cameras.VerticalFieldOfViewDegrees;

        // the screen must be 1.1 times as long as the longer side of the object, so that a small margin is left
        framer.FocusOnObject();
        framingCamera.SetActive(true);
        World.Cameras.EndBlend();
        var boundsOnScreen = World.Cameras.WorldToScreen(collider.WorldBounds)!.Value;
        var coveredFraction = boundsOnScreen.Size / World.Ui.ScreenSizeInPixels;
        Assert.Equal(1 / 1.1f, MathF.Max(coveredFraction.X, coveredFraction.Y), 0.001);

        // a second call must not replace the original field of view that the framer has stored
        framer.FocusOnObject();

        // the view returns to the city's camera; the original field of view must return at once, although the view is still moving
        framingCamera.SetActive(false);
        framer.RestoreOriginalFOV();
        StepWorld(5);
        Assert.True(World.Cameras.IsBlending);
        Assert.Equal(originalFieldOfView, World.Cameras.VerticalFieldOfViewDegrees);
    }
}
