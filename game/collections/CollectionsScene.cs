namespace Vantor;

/// <summary>Builds the scene with the 3D rooms of the collections, and the page that is shown over them.</summary>
static class CollectionsScene
{
    const int MaxSlots = 5, PinSortOrder = 60;

    const float PinSize = 92;

    public static void BuildScene()
    {
        CollectionRoomFactory.RegisterRooms(World.Current.Assets);

        // BuildPage reads the controller of the rooms from here
        World.Current.GetSingleton<CollectionRoomReference>().CollectionRoomController = BuildRooms();

        // creates the page of this scene
        new SceneObject("pages").Add<ScenePages>(static pages =>
        {
            pages.sceneName = CollectionPageNames.SceneName;
            pages.isSceneInsideBuilding = true;
        });

        var musicAndLight = new SceneObject("sounds");
        musicAndLight.Add<PageAudioController>(AddMusic);
        musicAndLight.Add<SceneLighting>();
    }

    static void AddMusic(PageAudioController sounds)
    {
        var music = new PlayAudioData { audioClip = AudioList.MAIN_COLLECTIONS, audioType = AudioType.BGM };
        sounds.pageAudioDataList = [new() { pages = [CollectionPageNames.MainPage], audioData = music }];
    }

    public static UIPage BuildPage(SceneObject canvas) =>
        CollectionsBuildingMenu.Build(canvas, canvas.World.GetSingleton<CollectionRoomReference>().CollectionRoomController!);

    /// <summary>Builds everything that the 3D rooms of all collections have in common. The selected collection's room is loaded later.</summary>
    static Collection3DController BuildRooms()
    {
        var root = new SceneObject("rooms");
        var camera = BuildItemCamera(root);
        var pinCanvas = Engine.Canvas.Create("pins", PinSortOrder).Object;
        return root.Add<Collection3DController>(controller =>
        {
            controller.collectionSceneriesViews = CollectionRoomFactory.BuildRaritySceneries(root);
            controller.itemCamera = camera;
            controller.collectiond3DContainer = new SceneObject("collection", root);

            // one button for each slot of the largest collection
            controller.pinsCollection = [.. Enumerable.Range(0, MaxSlots).Select(_ => BuildPin(pinCanvas))];
        });
    }

    /// <summary>Builds the camera that shows a selected item from close by. It is off at first.</summary>
    static VirtualCamera BuildItemCamera(SceneObject root)
    {
        var selectedItemCentre = new Vector3(0, 1.05f, 2.3f);

        // in front of the selected item, and a little above it
        var cameraObject = new SceneObject("item camera", root) { LocalPosition = new(0, 2.1f, 6.8f) };
        cameraObject.LocalRotation = Maths.DirectionToRotation(selectedItemCentre - cameraObject.LocalPosition);
        cameraObject.IsActiveSelf = false;
        return cameraObject.Add<VirtualCamera>(static camera =>
        {
            camera.VerticalFieldOfViewDegrees = 30;
            camera.NearDistance = 0.2f;
            camera.Priority = 11;
            camera.BlendSeconds = 0.5f;

            // the item is shown left of the centre, because its description is on the right
            camera.TargetScreenPosition = new(0.36f, 0.5f);
        });
    }

    /// <summary>Builds the pulsing plus button that places an item in a slot. It is hidden until an item can be placed.</summary>
    static PinCollection BuildPin(SceneObject canvas)
    {
        // PinCollection moves the centre of this object to the slot
        var pinObject = canvas.AddChild("pin");
        pinObject.Rect!.PlaceAtAnchor(Anchor.BottomLeft, new(PinSize));
        pinObject.Rect.Pivot = new(0.5f);
        pinObject.Add<CachedUiLayer>();
        return pinObject.Add<PinCollection>(BuildPinContent);
    }

    /// <summary>Builds the button with a light behind it. Both are hidden at first.</summary>
    static void BuildPinContent(PinCollection pin)
    {
        var content = pin.Object.AddChild("add").FillParent();
        content.IsActiveSelf = false;
        content.AddIcon("glow", PinSize * 2).PinAt(Anchor.Centre, size: new(PinSize * 2));
        pin.addGroup = content;

        var button = content.AddIconButton(ButtonStyle.Primary, "plus", onClick: pin.OnClickToAdd, PinSize, name: "add find");
        button.PinAt(Anchor.Centre, size: new(PinSize));
        button.Object.Add<AutoScale>(static pulse =>
        {
            pulse.frequency = 5;
            pulse.minMaxScale = new(0.93f, 1.05f);
        });
    }

    /// <summary>Holds the controller of the 3D rooms, so that the page, which is built later, can find it.</summary>
    sealed class CollectionRoomReference
    {
        public Collection3DController? CollectionRoomController;
    }
}
