namespace Vantor;

/// <summary>Builds the scene with the 3D rooms of the collections, and the page that is shown over them.</summary>
static class CollectionsScene
{
    const int MaxSlots = 5, PinSortOrder = 60;

    public static void BuildScene()
    {
        CollectionRoomFactory.RegisterRooms(World.Current.Assets);
        World.Current.GetSingleton<CollectionRoomReference>().CollectionRoomController = BuildRooms();
        new SceneObject("pages").Add<ScenePages>(static pages =>
        {
            pages.sceneName = CollectionPageNames.SceneName;
            pages.isSceneInsideBuilding = true;
        });
        var root = new SceneObject("sounds");
        root.Add<PageAudioController>(static sounds => sounds.pageAudioDataList =
            [new() { pages = [CollectionPageNames.MainPage], audioData = new() { audioClip = AudioList.MAIN_COLLECTIONS, audioType = AudioType.BGM } }]);
        root.Add<SceneLighting>();
    }

    public static UIPage BuildPage(SceneObject canvas) =>
        CollectionsBuildingMenu.Build(canvas, canvas.World.GetSingleton<CollectionRoomReference>().CollectionRoomController!);

    static Collection3DController BuildRooms()
    {
        var root = new SceneObject("rooms");
        var cameraObject = new SceneObject("item camera", root) { LocalPosition = new(0, 2.1f, 5.4f) };
        cameraObject.LocalRotation = Maths.DirectionToRotation(new Vector3(0, 1.05f, 0.9f) - cameraObject.LocalPosition);
        cameraObject.IsActiveSelf = false;
        var camera = cameraObject.Add<VirtualCamera>(static one =>
        {
            one.VerticalFieldOfViewDegrees = 30;
            one.NearDistance = 0.2f;
            one.Priority = 11;
            one.BlendSeconds = 0.5f;
            one.TargetScreenPosition = new(0.36f, 0.5f);
        });
        var pins = Engine.Canvas.Create("pins", PinSortOrder).Object;
        return root.Add<Collection3DController>(controller =>
        {
            controller.collectionSceneriesViews = CollectionRoomFactory.BuildRaritySceneries(root);
            controller.itemCamera = camera;
            controller.collectiond3DContainer = new SceneObject("collection", root);
            controller.pinsCollection = [.. Enumerable.Range(0, MaxSlots).Select(_ => BuildPin(pins))];
        });
    }

    /// <summary>Builds the button that places an item in a slot. It pulses until it is pressed.</summary>
    static PinCollection BuildPin(SceneObject canvas)
    {
        const float size = 92;
        var pin = canvas.AddChild("pin");
        pin.Rect!.PlaceAtAnchor(Vector2.Zero, new(size));
        pin.Rect.Pivot = new(0.5f);
        pin.Add<CachedUiLayer>();
        var group = pin.AddChild("add").FillParent();
        group.IsActiveSelf = false;
        group.AddIcon("glow", size * 2).PinAt(Anchor.Centre, size: new(size * 2));
        PinCollection result = null!;
        var button = group.AddIconButton(ButtonStyle.Primary, "plus", () => result.OnClickToAdd(), size, "add find");
        button.PinAt(Anchor.Centre, size: new(size));
        button.Object.Add<AutoScale>(static breath =>
        {
            breath.frequency = 5;
            breath.minMaxScale = new(0.93f, 1.05f);
        });
        return result = pin.Add<PinCollection>(view => view.addGroup = group);
    }

    /// <summary>Holds the controller of the 3D rooms, so that the page, which is built later, can find it.</summary>
    sealed class CollectionRoomReference
    {
        public Collection3DController? CollectionRoomController;
    }
}
