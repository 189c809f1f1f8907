namespace Vantor;

/// <summary>
/// Builds the rooms of galleries. All rooms have the same places for items and the same parts whose look the player can change. They differ in their
/// background, camera and light.
/// </summary>
static class GalleryRoomFactory
{
    /// <summary>The distance from one room to the next, in metres.</summary>
    public const float RoomSpacing = 14;

    const int PinSortOrder = 60;

    /// <summary>Higher than the priority of the camera in front of the gallery, which stays active until the city is hidden.</summary>
    const int CameraPriority = 11;

    // the length in metres at which an item is shown, before the additions for its size
    const float MinItemSize = 0.78f;

    // the metres that are added to an item's shown length for each unit of its configured size
    const float SizeStep = 0.07f;

    // the length in metres that is added to large items
    const float LargeItemBonus = 0.7f;

    // the size number from which an item counts as large
    const int MinLargeItemSize = 11;

    /// <summary>The spaces on which items can stand: the centre of the surface, and the size of the free space above it.</summary>
    static readonly (string Name, Vector3 Ground, Vector3 Size)[] itemSpaces =
    [
        ("platform", new(0, 0.35f, -0.25f), new(3.3f, 4, 3.3f)),
        ("left totem", new(-4, 0.95f, 0), new(1.3f, 3, 1.3f)),
        ("right totem", new(4, 0.95f, 0), new(1.3f, 3, 1.3f)),
        ("left shelf", new(-4, 1.95f, -3.25f), new(3.4f, 1.46f, 1.2f)),
        ("right shelf", new(4, 1.95f, -3.25f), new(3.4f, 1.46f, 1.2f)),
        ("lower left shelf", new(-4, 0.45f, -3.25f), new(3.4f, 1.38f, 1.2f)),
        ("lower right shelf", new(4, 0.45f, -3.25f), new(3.4f, 1.38f, 1.2f)),
    ];

    /// <summary>The views for editing: from above, the left side, the room beside the panel with the skins, and the right side. The third one is as far to the
    /// right as possible without showing where the side wall ends.</summary>
    static readonly (Vector3 Position, Vector3 Target)[] editViews =
    [
        (new(0, 4.7f, 9.6f), new(0, 0.7f, -1.1f)),
        (new(-2.6f, 3.5f, 4.6f), new(-3.7f, 1, -2.6f)),
        (new(1.25f, 3.3f, 11), new(1.25f, 1.5f, -1.6f)),
        (new(2.6f, 3.5f, 4.6f), new(3.7f, 1, -2.6f)),
    ];

    /// <summary>The positions of the buttons at the parts of a room for which there are skins.</summary>
    static readonly (SkinSubType Part, Vector3 Position)[] skinPinPositions =
    [
        (SkinSubType.UPPER_BACKGROUND, new(-2.9f, 4.3f, -3.6f)), (SkinSubType.LOWER_BACKGROUND, new(-2.6f, 0.25f, 3.2f)),
        (SkinSubType.SHELVES, new(-5, 3.5f, -2.5f)),
        (SkinSubType.TOTEMS, new(-4, 0.4f, 0.8f)), (SkinSubType.CENTRAL_PLATFORM, new(-1, 0.2f, 1.75f)),
    ];

    static readonly ParticleStyle dustStyle = new()
    {
        ModelName = "mote",
        ParticlesPerSecond = 4,
        MaxParticleCount = 36,
        LifetimeSeconds = 8,
        StartArea = new(11, 3.6f, 4),
        Speed = new(0.03f, -0.02f, 0.02f),
        SpeedSpread = new(0.05f, 0.04f, 0.05f),
        SizeOverTime = new(0, 1, 0),
        MaxTumbleDegreesPerSecond = 40,
    };

    /// <summary>Returns the asset address of a room.</summary>
    public static string GetRoomAssetAddress(string prefabId) => $"Assets/Galleries/{prefabId}.prefab";

    /// <summary>Registers the templates of all rooms and of their skins.</summary>
    public static void RegisterRooms(Assets assets)
    {
        foreach (var room in GameData.Get<SettingsGalleryScriptable>().Data.rooms)
        {
            var address = GetRoomAssetAddress(room.prefabId);
            if (!assets.Exists(address))
                assets.RegisterTemplate(address, parent => BuildRoom(parent, room));
        }

        foreach (var part in GallerySkinSpawner.SkinnableParts)
            RegisterSkins(assets, part);
    }

    /// <summary>Registers all models that a part of a room can have.</summary>
    static void RegisterSkins(Assets assets, SkinSubType part)
    {
        var namePrefix = GallerySkinSpawner.GetModelName(part, look: "");
        foreach (var model in ModelLibrary.Shared.ModelNames)
            if (model.StartsWith(namePrefix, StringComparison.Ordinal) && !assets.Exists(model))
                assets.RegisterTemplate(model, parent => BuildSkinPart(parent, model));
    }

    /// <summary>Returns the models of a room and of its items, so that they can be prepared before they are shown.</summary>
    public static IEnumerable<(string Model, string State)> GetRoomModelsInDefaultState(GalleryRoomData room)
    {
        var itemModels = room.itemsData.Select(static item => item.itemData.itemConfigId).Where(ModelLibrary.Shared.ContainsModel);
        var partModels = GallerySkinSpawner.SkinnableParts.Select(static part => GallerySkinSpawner.GetModelName(part, GallerySkinSpawner.Basic));
        var roomModel = room.roomConfig?.prefabId ?? "gallery_room_1";
        return [.. itemModels.Concat(partModels).Append(roomModel).Select(static model => (model, State: ""))];
    }

    /// <summary>Builds a model on another thread, so that the game doesn't stutter. Does nothing if there is no model with this name.</summary>
    public static Task BuildModelInBackground(string modelName) => ModelLibrary.Shared.ContainsModel(modelName)
        ? BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes([(modelName, State: "")]))
        : Task.CompletedTask;

    /// <summary>Builds the component that applies skins to a room, with a button at each part of the room for which there are skins.</summary>
    static GallerySkinSpawner AddSkinSpawner(SceneObject parent)
    {
        var skins = GameData.Get<SettingsSkinsScriptable>().Data.skins.FindAll(static skin => skin.type == SkinType.INTERN_GALLERY);
        var skinnablePlaces = skinPinPositions.Where(place => skins.Exists(skin => skin.subType == place.Part));
        return parent.Add<GallerySkinSpawner>(spawner =>
            spawner.pins = [.. skinnablePlaces.Select(place => SkinPin.AddPin(parent, place.Part, place.Position))]);
    }

    /// <summary>Builds a room without items. Its skins and items are loaded later.</summary>
    static SceneObject BuildRoom(SceneObject? parent, SettingsGalleryRoomData settings)
    {
        var root = new SceneObject(settings.prefabId, parent);
        return root.Add<GalleryRoomView>(room =>
        {
            room.roomStyle = GalleryRoomStyle.GetRoomStyle(settings.roomNumber);
            room.skinSpawner = AddSkinSpawner(new SceneObject("skins", root));
            AddRoomModel(root, settings.prefabId);
            room.auctionSpaces = AddItemSpaces(root);

            // new items are invisible here until they are moved to the grid
            room.offScreenTransform = new SceneObject("arriving", root) { IsActiveSelf = false };

            // the grid is only visible while the room is edited
            var grid = new SceneObject("grid", root) { IsActiveSelf = false };
            room.gridDrawer = root.Add<GridDrawer>(drawer => drawer.gridHolder = grid);

            room.viewCamera = AddCamera(root, room.roomStyle.CameraPosition, room.roomStyle.CameraTarget, fieldOfView: 37);
            room.editCameras = [.. editViews.Select(view => AddCamera(root, view.Position, view.Target, fieldOfView: 36))];

            room.dustSheets = new SceneObject("sheets", root).Add<ModelView>(static model => model.ModelName = "gallery_sheets");
            room.pinButton = AddEditPin(root, room);
            room.visitors = new SceneObject("visitors", root).Add<GalleryVisitors>();
            room.disableDuringEditing = [AddDustParticles(root), room.visitors.Object];
        }).Object;
    }

    /// <summary>Adds the objects that only this room has. Some of their parts move all the time.</summary>
    static void AddRoomModel(SceneObject root, string modelName)
    {
        var roomModel = new SceneObject("showpiece", root).Add<ModelView>(model => model.ModelName = modelName);
        var animator = roomModel.Object.Add<RoomPartAnimator>(animator => animator.AddMovingParts(roomModel));
        animator.StartAnimation();
    }

    /// <summary>Adds the spaces on which items can stand. Returns their parent.</summary>
    static SceneObject AddItemSpaces(SceneObject root)
    {
        var spaces = new SceneObject("spaces", root);
        foreach (var (name, ground, size) in itemSpaces)
            AddItemSpace(spaces, name, ground, size);
        return spaces;
    }

    /// <summary>Adds an invisible box over a shelf, platform or pedestal, in which items can stand.</summary>
    static void AddItemSpace(SceneObject parent, string name, Vector3 ground, Vector3 size)
    {
        var space = new SceneObject(name, parent) { LocalPosition = ground, Layer = (int)LayerType.AUCTION_SPACE };
        space.Add<BoxCollider>(box =>
        {
            box.Size = size;
            box.Centre = new(0, size.Y / 2, 0);
        });
    }

    static SceneObject AddDustParticles(SceneObject root)
    {
        var dust = new SceneObject("dust", root) { LocalPosition = new(0, 2.2f, -1) };
        dust.Add<ParticleEffect>(static effect => effect.Style = dustStyle);
        return dust;
    }

    /// <summary>Adds a camera, which is switched off until <see cref="GalleryRoomView"/> chooses it.</summary>
    static VirtualCamera AddCamera(SceneObject room, Vector3 position, Vector3 target, float fieldOfView)
    {
        var cameraObject = new SceneObject("camera", room)
        {
            LocalPosition = position,
            LocalRotation = Maths.DirectionToRotation(target - position),
            IsActiveSelf = false,
        };
        return cameraObject.Add<GalleryCamera>(camera =>
        {
            camera.room = room;
            camera.VerticalFieldOfViewDegrees = fieldOfView;
            camera.NearDistance = 0.3f;
            camera.Priority = CameraPriority;
        });
    }

    /// <summary>Builds the button over an empty room, which starts the editing.</summary>
    static SceneObject AddEditPin(SceneObject parent, GalleryRoomView room)
    {
        const float width = 250;
        var canvas = Engine.Canvas.Create("pin", PinSortOrder, parent).Object;
        var pointAbovePlatform = new SceneObject("pin place", parent) { LocalPosition = new(0, 1.5f, -0.25f) };
        var pin = canvas.AddChild("furnish").PinAt(Anchor.BottomLeft, size: new(width, 64));

        // the button follows the point with its pivot, which is its middle
        pin.Rect!.Pivot = new(0.5f);
        pin.Add<CachedUiLayer>();
        pin.Add<WorldPositionFollower>(follower => follower.target = pointAbovePlatform);

        var text = new LocalizedText(TextTables.Gallery, "show_first_find");
        pin.AddActionButton(ButtonStyle.Accent, text, room.GoToEditMode, width).FillParent();
        return canvas;
    }

    static SceneObject BuildSkinPart(SceneObject? parent, string modelName)
    {
        var part = new SceneObject(modelName, parent);
        var model = part.Add<ModelView>(view => view.ModelName = modelName);

        CreateLampsObject(model);
        return part;
    }

    /// <summary>
    /// Creates the object for the lamps of a model. <see cref="GallerySkinSpawner"/> needs this object, which only exists once the part was searched for.
    /// </summary>
    static void CreateLampsObject(ModelView model) => model.FindPart(GallerySkinSpawner.LampsPartName);

    /// <summary>Scales an item to its displayed size, and resets its rotation.</summary>
    public static void SetDisplaySizeAndRotation(ItemView item)
    {
        var sizeNumber = item.itemData?.itemConfig?.Data.size ?? 1;
        var largeItemBonus = sizeNumber >= MinLargeItemSize ? LargeItemBonus : 0;
        var wantedLength = MinItemSize + SizeStep * sizeNumber + largeItemBonus;

        item.Object.LocalScale = new(wantedLength / item.Object.Get<ModelView>()!.Model.Bounds.LongestSide);
        item.Object.LocalEulerAngles = Vector3.Zero;
    }
}
