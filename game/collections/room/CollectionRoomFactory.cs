namespace Vantor;

/// <summary>Builds the 3D rooms of the collections, and the backdrops around them.</summary>
static class CollectionRoomFactory
{
    // the factors by which the light changes while a single item is shown: more light from the sun, and less from all sides
    const float ItemSunFactor = 1.04f, ItemSkyFactor = 1 - 0.34f;

    /// <summary>The positions of the pedestals in rooms whose models don't define them.</summary>
    static readonly Vector3[] defaultPositions = [new(-2.4f, 0, 0.3f), new(-1.3f, 0, -0.8f), new(0, 0, 0.3f), new(1.3f, 0, -0.8f), new(2.4f, 0, 0.3f)];

    static readonly Vector3 selectedItemPosition = new(0, 0.2f, 2.3f), cameraPosition = new(0, 2.9f, 8.9f), cameraTarget = new(0, 1.1f, -0.8f);

    /// <summary>Returns the asset address of a collection's room.</summary>
    public static string GetRoomAssetAddress(string collectionId) => $"{collectionId}_position";

    /// <summary>Registers a room for each collection of the game.</summary>
    public static void RegisterRooms(Assets assets)
    {
        foreach (var collection in GameData.CollectionSettings.collections)
        {
            var address = GetRoomAssetAddress(collection.collectionId);
            if (!assets.Exists(address))
                assets.RegisterTemplate(address, parent => BuildRoom(parent, collection));
        }
    }

    static SceneObject BuildRoom(SceneObject? parent, CollectionData collection)
    {
        var root = new SceneObject(GetRoomAssetAddress(collection.collectionId), parent);
        return root.Add<Collection3DView>(room =>
        {
            // stays visible behind a selected item
            var scenery = new SceneObject("around", root);
            var roomModel = scenery.Add<ModelView>(model => model.ModelName = $"{collection.collectionId}_room");

            room.partAnimator = root.Add<RoomPartAnimator>(animator => animator.AddMovingParts(roomModel));
            room.itemsPositions.AddRange(BuildPedestals(root, roomModel, slotCount: collection.slotsData.Length));
            room.camera = BuildCamera(root);
        }).Object;
    }

    static VirtualCamera BuildCamera(SceneObject root)
    {
        // wide enough for the outer pedestals, which stand in front of the target
        const float minWidth = 6.9f;
        var camera = MinVisibleWidthCamera.Build(root, cameraPosition, cameraTarget, minWidth, fieldOfView: 34);
        camera.Priority = 10;
        return camera;
    }

    /// <summary>Builds a pedestal for each slot, at the position that the room's model defines for it, or else at a default position.</summary>
    static List<CollectionPositionComponent> BuildPedestals(SceneObject root, ModelView roomModel, int slotCount)
    {
        var selectedItemPlace = new SceneObject("middle", root) { LocalPosition = selectedItemPosition };
        var pedestals = new List<CollectionPositionComponent>();
        for (var slot = 1; slot <= slotCount; slot++)
        {
            var defaultPosition = defaultPositions[(slot - 1) % defaultPositions.Length];
            var position = roomModel.FindPoint($"slot{slot}")?.Translation ?? defaultPosition;
            pedestals.Add(BuildPedestal(root, slot, position, selectedItemPlace));
        }

        return pedestals;
    }

    /// <summary>Builds the pedestal of a slot. It can move to the place for the selected item, and back.</summary>
    static CollectionPositionComponent BuildPedestal(SceneObject parent, int slot, Vector3 pedestalPosition, SceneObject selectedItemPlace)
    {
        var originalPlace = new SceneObject($"place {slot}", parent) { LocalPosition = pedestalPosition };
        var pedestal = new SceneObject($"pedestal {slot}", parent) { LocalPosition = pedestalPosition };
        return pedestal.Add<CollectionPositionComponent>(component =>
        {
            component.index = slot;
            component.pedestalModel = new SceneObject("stand", pedestal).Add<ModelView>(static model => model.ModelName = "pedestal");
            component.scaleTransition = pedestal.Add<ScaleTransition>(static transition => transition.tweenType = Ease.QuadOut);
            component.moveTransition = pedestal.Add<PedestalMoveTransition>(transition =>
            {
                transition.moveRefs = [originalPlace, selectedItemPlace];

                // the pedestal is at its original place
                transition.hasEntered = false;
                transition.tweenType = Ease.QuadInOut;
                transition.movementTime = CollectionPositionComponent.MoveSeconds;
            });
        });
    }

    /// <summary>Builds the backdrops of the five rarities, all hidden.</summary>
    public static CollectionSceneryView[] BuildRaritySceneries(SceneObject parent) =>
        [.. lightings.Select(entry => BuildBackdrop(parent, entry.Rarity, entry.Room))];

    /// <summary>Builds the backdrop of a rarity, and its two lights: one for the whole room, and one while a single item is shown.</summary>
    static CollectionSceneryView BuildBackdrop(SceneObject parent, Rarity rarity, Lighting roomLighting)
    {
        var backdrop = new SceneObject($"{rarity}", parent);
        backdrop.IsActiveSelf = false;
        backdrop.Add<ModelView>(model => model.ModelName = $"backdrop_{rarity}".ToLowerInvariant());
        return backdrop.Add<CollectionSceneryView>(scenery =>
        {
            scenery.rarityScenery = rarity;
            scenery.collectionsSpots = roomLighting;
            scenery.itemSpot = roomLighting with
            {
                SunStrength = roomLighting.SunStrength * ItemSunFactor,
                SkyStrength = roomLighting.SkyStrength * ItemSkyFactor,
            };
        });
    }

    static readonly (Rarity Rarity, Lighting Room)[] lightings =
    [
        (Rarity.COMMON, CreateRoomLighting("FFF1D8", 1.02f, "DCE6F5", 0.78f, "F6E7CB")),
        (Rarity.UNCOMMON, CreateRoomLighting("FFF6E0", 1.04f, "D6E8DE", 0.78f, "CFE3C4")),
        (Rarity.RARE, CreateRoomLighting("FFE9C8", 1.06f, "C6D6F0", 0.74f, "9DBAD6")),
        (Rarity.EPIC, CreateRoomLighting("FFDDB8", 1.08f, "CDBBE6", 0.68f, "7C5FA0")),
        (Rarity.LEGENDARY, CreateRoomLighting("FFE2A8", 1.12f, "B8C8E8", 0.66f, "1F3E5C")),
    ];

    /// <summary>Creates the light of a room without windows. The background has one colour.</summary>
    public static Lighting CreateRoomLighting(string sunColour, float sunStrength, string skyColour, float skyStrength, string backgroundColour) => new()
    {
        SunDirection = Vector3.Normalize(new(-0.42f, 1, 0.95f)),
        SunColour = Colour.FromHex(sunColour),
        SunStrength = sunStrength,
        SkyColour = Colour.FromHex(skyColour),
        GroundColour = Colour.FromHex("E8CDA6"),
        SkyStrength = skyStrength,
        ZenithColour = Colour.FromHex(backgroundColour),
        HorizonColour = Colour.FromHex(backgroundColour),
    };
}
