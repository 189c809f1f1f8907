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

    /// <summary>The views for editing: from above, the left side, the whole room (for skins), and the right side.</summary>
    static readonly (Vector3 Position, Vector3 Target)[] editViews =
    [
        (new(0, 4.7f, 9.6f), new(0, 0.7f, -1.1f)),
        (new(-2.6f, 3.5f, 4.6f), new(-3.7f, 1, -2.6f)),
        (new(0, 3.4f, 12.4f), new(0, 1.4f, -1.6f)),
        (new(2.6f, 3.5f, 4.6f), new(3.7f, 1, -2.6f)),
    ];

    static readonly (SkinSubType Part, Vector3 Position)[] skinPinPositions =
    [
        (SkinSubType.UPPER_BACKGROUND, new(-2.9f, 4.1f, -3.4f)), (SkinSubType.LOWER_BACKGROUND, new(-1.6f, 0.3f, 3.4f)),
        (SkinSubType.SHELVES, new(4, 3.9f, -2.4f)),
        (SkinSubType.TOTEMS, new(-4, 1.2f, 0.2f)), (SkinSubType.CENTRAL_PLATFORM, new(0, 0.6f, 0.2f)),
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
            if (!assets.Exists(GetRoomAssetAddress(room.prefabId)))
                assets.RegisterTemplate(GetRoomAssetAddress(room.prefabId), parent => BuildRoom(parent, room));
        foreach (var place in GallerySkinSpawner.SkinnableParts)
            foreach (var model in ModelLibrary.Shared.ModelNames
                .Where(name => name.StartsWith(GallerySkinSpawner.ConvertToPath(place, ""), StringComparison.Ordinal)))
                if (!assets.Exists(model))
                    assets.RegisterTemplate(model, parent => BuildSkinPart(parent, model));
    }

    /// <summary>Returns the models of a room and of its items, so that they can be prepared before they are shown.</summary>
    public static IEnumerable<(string Model, string State)> GetRoomModelsInDefaultState(GalleryRoomData room) =>
    [
        .. room.itemsData.Select(static item => item.itemData.itemConfigId).Where(ModelLibrary.Shared.ContainsModel).Select(static model => (model, "")),
        .. GallerySkinSpawner.SkinnableParts.Select(static place => (GallerySkinSpawner.ConvertToPath(place, GallerySkinSpawner.Basic), "")),
        (room.roomConfig?.prefabId ?? "gallery_room_1", ""),
    ];

    /// <summary>Builds the component that applies skins to a room, with a button at each part of the room for which there are skins.</summary>
    static GallerySkinSpawner AddSkinSpawner(SceneObject parent)
    {
        var skins = GameData.Get<SettingsSkinsScriptable>().Data.skins;
        return parent.Add<GallerySkinSpawner>(spawner => spawner.pins =
        [
            .. skinPinPositions.Where(place => skins.Exists(skin => skin.type == SkinType.INTERN_GALLERY && skin.subType == place.Part))
                .Select(place => SkinPin.AddPin(parent, place.Part, place.Position)),
        ]);
    }

    static SceneObject BuildRoom(SceneObject? parent, SettingsGalleryRoomData settings)
    {
        var root = new SceneObject(settings.prefabId, parent);
        return root.Add<GalleryRoomView>(room =>
        {
            room.roomStyle = GalleryRoomStyle.GetRoomStyle(settings.roomNumber);
            room.skinSpawner = AddSkinSpawner(new SceneObject("skins", root));
            var roomModel = new SceneObject("showpiece", root).Add<ModelView>(model => model.ModelName = settings.prefabId);
            var animator = roomModel.Object.Add<RoomPartAnimator>(animator => animator.AddMovingParts(roomModel));
            animator.StartAnimation();
            room.auctionSpaces = new SceneObject("spaces", root);
            foreach (var (name, ground, size) in itemSpaces)
                new SceneObject(name, room.auctionSpaces) { LocalPosition = ground, Layer = (int)LayerType.AUCTION_SPACE }.Add<BoxCollider>(box =>
                {
                    box.Size = size;
                    box.Centre = new(0, size.Y / 2, 0);
                });
            room.offScreenTransform = new SceneObject("arriving", root) { IsActiveSelf = false };
            var grid = new SceneObject("grid", root) { IsActiveSelf = false };
            room.gridDrawer = root.Add<GridDrawer>(drawer => drawer.gridHolder = grid);
            room.viewCamera = AddCamera(root, room.roomStyle.CameraPosition, room.roomStyle.CameraTarget, 35);
            room.editCameras = [.. editViews.Select(view => AddCamera(root, view.Position, view.Target, 36))];
            room.dustSheets = new SceneObject("sheets", root).Add<ModelView>(static model => model.ModelName = "gallery_sheets");
            room.pinButton = AddEditPin(root, room);
            var dustObject = new SceneObject("dust", root) { LocalPosition = new(0, 2.2f, -1) };
            dustObject.Add<ParticleEffect>(static effect => effect.Style = dustStyle);
            room.disableDuringEditing = [dustObject];
        }).Object;
    }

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
            camera.BlendSeconds = 0.7f;
        });
    }

    /// <summary>Builds the button over an empty room, which starts the editing.</summary>
    static SceneObject AddEditPin(SceneObject parent, GalleryRoomView room)
    {
        const float width = 250;
        var pins = Engine.Canvas.Create("pin", PinSortOrder, parent).Object;
        var pinTarget = new SceneObject("pin place", parent) { LocalPosition = new(0, 1.5f, -0.25f) };
        var pin = pins.AddChild("furnish").PinAt(Anchor.BottomLeft, size: new(width, 64));
        pin.Rect!.Pivot = new(0.5f);
        pin.Add<CachedUiLayer>();
        pin.Add<WorldPositionFollower>(one => one.target = pinTarget);
        pin.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Gallery, "show_first_find"), room.GoToEditMode, width).FillParent();
        return pins;
    }

    static SceneObject BuildSkinPart(SceneObject? parent, string model)
    {
        var part = new SceneObject(model, parent);
        var view = part.Add<ModelView>(view => view.ModelName = model);
        view.FindPart(GallerySkinSpawner.LampsPartName);
        return part;
    }

    /// <summary>Scales an item to its displayed size, and resets its rotation.</summary>
    public static void SetDisplaySizeAndRotation(ItemView item)
    {
        var modelSize = item.Object.Get<ModelView>()!.Model.Bounds.Size;
        var size = item.itemData?.itemConfig?.Data.size ?? 1;
        var itemLength = MinItemSize + SizeStep * size + (size >= MinLargeItemSize ? LargeItemBonus : 0);
        item.Object.LocalScale = new(itemLength / MathF.Max(modelSize.X, MathF.Max(modelSize.Y, modelSize.Z)));
        item.Object.LocalEulerAngles = Vector3.Zero;
    }
}
