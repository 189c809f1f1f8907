using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui.Views;

public sealed class CameraManagerTests : Engine.WorldTest
{
    readonly List<string> facts = [];
    readonly CameraManager manager;
    readonly Dictionary<MyCameraType, VirtualCamera> cameras = [];

    static MyCameraType Current => DataContainers.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera;

    public CameraManagerTests()
    {
        EventManager.Instance.AddListener<OnChangeCamera>(change => facts.Add($"{change.previousCamera}>{change.currentCamera}"));
        EventManager.Instance.AddListener<TriggerLoadingUI>(loading => facts.Add(loading.doShow ? "show" : "hide"));
        foreach (var type in new[] { MyCameraType.CITY, MyCameraType.MAP })
            (cameras[type] = Camera(type.ToString())).Shift = new(0, 0, 20);
        manager = new SceneObject("views").Add<CameraManager>(manager =>
        {
            foreach (var (type, camera) in cameras)
                manager.cameraDictionary[type] = CameraEvent.Of(camera);
            manager.defaultCamera = MyCameraType.CITY;
        });
        Assert.Equal(["NONE>CITY"], facts);
        facts.Clear();
    }

    static VirtualCamera Camera(string name) => new SceneObject(name) { ActiveSelf = false }.Add<VirtualCamera>();

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    [Fact]
    public void A_view_changes_at_once_or_behind_an_overlay_and_reports_back_once()
    {
        Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE, () => facts.Add("done")));
        Assert.Equal(["CITY>MAP", "done"], facts);
        Assert.Same(cameras[MyCameraType.MAP], World.Cameras.Active);
        facts.Clear();
        Send(new TriggerChangeCamera(MyCameraType.CITY, callbackTransition: () => facts.Add("done"), transitionTime: 0.5f));
        Step(25);
        Assert.Equal(["show"], facts);
        Step(10);
        Assert.Equal(["show", "MAP>CITY", "done", "hide"], facts);
        facts.Clear();
        Send(new TriggerChangeCamera(MyCameraType.MAP, callbackTransition: () => facts.Add("done")));
        manager.Object.Destroy();
        Assert.Equal(["show", "done", "hide"], facts);
    }

    [Fact]
    public void Asking_for_the_view_that_is_shown_takes_a_change_back()
    {
        var passing = Camera("clouds");
        Send(new TriggerChangeCamera(MyCameraType.MAP, transitionCamera: passing, transitionTime: 0.5f, callbackTransition: () => facts.Add("map")));
        Step(5);
        Assert.Same(passing, World.Cameras.Active);
        Send(new TriggerChangeCamera(MyCameraType.CITY, callbackTransition: () => facts.Add("city")));
        Step(60);
        Assert.Equal((MyCameraType.CITY, cameras[MyCameraType.CITY]), (Current, World.Cameras.Active));
        Assert.Equal((1, 1), (facts.Count(static fact => fact == "map"), facts.Count(static fact => fact == "city")));
    }

    [Fact]
    public void An_offset_always_starts_from_where_the_camera_first_stood()
    {
        for (var time = 0; time < 2; time++)
        {
            Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE, offset: new Vector3(0, 0, 50), offsetTransitionDuration: 0.5f));
            Assert.Equal(20, cameras[MyCameraType.MAP].Shift.Z);
            Step(40);
            Assert.Equal(50, cameras[MyCameraType.MAP].Shift.Z);
            Send(new TriggerChangeCamera(MyCameraType.CITY, LoadingScreenType.NONE));
        }
        Send(new TriggerChangeCamera(MyCameraType.TRUCK, LoadingScreenType.NONE));
        Assert.Equal(MyCameraType.CITY, Current);
    }

    [Fact]
    public void The_camera_asked_for_last_is_shown_and_everybody_who_waits_hears_once()
    {
        var (first, second) = (Camera("first"), Camera("second"));
        Send(new TriggerChangeSecondaryVirtualCamera(first, () => facts.Add("first"), 0.5f, new Vector2(0.3f, 0.5f)));
        Step(5);
        Assert.Equal((first, 0.3f), (World.Cameras.Active, first.ScreenPosition.X));
        Send(new TriggerChangeSecondaryVirtualCamera(second, () => facts.Add("second"), 0.5f));
        Assert.Equal(["first"], facts);
        Assert.Same(second, World.Cameras.Active);
        Step(40);
        Assert.Equal(["first", "second"], facts);
        Send(new TriggerChangeSecondaryVirtualCamera(() => Send(new TriggerChangeSecondaryVirtualCamera(second, () => facts.Add("chained"))), 0.1f));
        Assert.Same(cameras[MyCameraType.CITY], World.Cameras.Active);
        Step(20);
        Assert.Equal(["first", "second", "chained"], facts);
        Assert.Same(second, World.Cameras.Active);
    }

    [Fact]
    public void A_camera_lies_over_the_world_and_widens_with_it()
    {
        var overlay = new SceneObject("overlay").Add<OverlayCamera>();
        var parent = new SceneObject("home");
        parent.Add<SetStackAutomaticCamera>(stack => stack.currentCamera = overlay).SetStackCameraReference();
        parent.Add<SyncOverlayFOV>(sync => sync.overlayCamera = overlay);
        cameras[MyCameraType.MAP].FieldOfView = 70;
        Send(new TriggerChangeCamera(MyCameraType.MAP, LoadingScreenType.NONE));
        Step(10);
        Assert.Same(overlay, Assert.Single(World.Cameras.Overlays));
        Assert.InRange(overlay.FieldOfView, 37, 69);
        Assert.Equal(World.Cameras.FieldOfView, overlay.FieldOfView);
        overlay.Object.Destroy();
        parent.Destroy();
        Step();
        Assert.Empty(World.Cameras.Overlays);
    }

    [Theory]
    [InlineData(20, 2)]
    [InlineData(2, 20)]
    public void A_framed_thing_fills_the_view(float width, float height)
    {
        var target = new SceneObject("thing") { Position = new(5, 3, -40) };
        target.Add<BoxCollider>(box => box.Size = new(width, height, 0));
        var camera = Camera("framing");
        camera.Object.Rotation = Maths.LookAlong(-Vector3.UnitZ);
        World.Cameras.EndBlend();
        var before = World.Cameras.FieldOfView;
        camera.FieldOfView = 20;
        var framer = new SceneObject("framer").Add<CameraObjectFramer>(framer =>
            (framer.virtualCamera, framer.targetCollider) = (camera, target.Get<BoxCollider>()));
        framer.FocusOnObject();
        camera.Object.SetActive(true);
        World.Cameras.EndBlend();
        var screenFraction = World.Cameras.ToScreen(target.Get<BoxCollider>()!.Bounds)!.Value.Size / World.Ui.ScreenSize;
        Assert.Equal(1 / 1.1f, MathF.Max(screenFraction.X, screenFraction.Y), 0.001);
        framer.FocusOnObject();
        camera.Object.SetActive(false);
        framer.RestoreOriginalFOV();
        Step(5);
        Assert.Equal((true, before), (World.Cameras.IsBlending, World.Cameras.FieldOfView));
    }
}
