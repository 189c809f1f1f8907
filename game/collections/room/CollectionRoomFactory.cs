namespace Vantor;

/// <summary>Builds the 3D rooms of the collections, and the backdrops around them.</summary>
static class CollectionRoomFactory
{
    const float ItemViewDimming = 0.34f;

    /// <summary>The positions of the pedestals in rooms whose models don't define them.</summary>
    static readonly Vector3[] defaultPositions = [new(-2.4f, 0, 0.3f), new(-1.3f, 0, -0.8f), new(0, 0, 0.3f), new(1.3f, 0, -0.8f), new(2.4f, 0, 0.3f)];

    static readonly Vector3 selectedItemPosition = new(0, 0.2f, 0.9f), cameraPosition = new(0, 2.9f, 8.9f), cameraTarget = new(0, 1.1f, -0.8f);

    /// <summary>Returns the asset address of a collection's room.</summary>
    public static string GetRoomAssetAddress(string collectionId) => $"{collectionId}_position";

    /// <summary>Registers a room for each collection of the game.</summary>
    public static void RegisterRooms(Assets assets)
    {
        foreach (var collection in GameData.CollectionSettings.collections)
            if (!assets.Exists(GetRoomAssetAddress(collection.collectionId)))
                assets.RegisterTemplate(GetRoomAssetAddress(collection.collectionId), parent => BuildRoom(parent, collection));
    }

    static SceneObject BuildRoom(SceneObject? parent, CollectionData collection)
    {
        var root = new SceneObject(GetRoomAssetAddress(collection.collectionId), parent);
        return root.Add<Collection3DView>(room =>
        {
            var scenery = new SceneObject("around", root);
            var model = scenery.Add<ModelView>(model => model.ModelName = $"{collection.collectionId}_room");
            room.sceneryObjs = [scenery.Add<ScaleTransition>(static one => one.disableGOWhenDone = true)];
            room.partAnimator = root.Add<RoomPartAnimator>(life => life.AddMovingParts(model));
            var middle = new SceneObject("middle", root) { LocalPosition = selectedItemPosition };
            for (var slot = 1; slot <= collection.slotsData.Length; slot++)
                room.itemsPositions.Add(BuildPedestal(root, middle, slot,
                    model.FindPoint($"slot{slot}")?.Translation ?? defaultPositions[(slot - 1) % defaultPositions.Length]));
            var camera = new SceneObject("camera", root)
            {
                LocalPosition = cameraPosition,
                LocalRotation = Maths.DirectionToRotation(cameraTarget - cameraPosition),
            };
            room.camera = camera.Add<VirtualCamera>(static one =>
            {
                one.VerticalFieldOfViewDegrees = 34;
                one.NearDistance = 0.2f;
                one.Priority = 10;
                one.BlendSeconds = 0.6f;
            });
        }).Object;
    }

    static CollectionPositionComponent BuildPedestal(SceneObject parent, SceneObject middle, int slot, Vector3 pedestalPosition)
    {
        var originalPlace = new SceneObject($"place {slot}", parent) { LocalPosition = pedestalPosition };
        var stand = new SceneObject($"pedestal {slot}", parent) { LocalPosition = pedestalPosition };
        return stand.Add<CollectionPositionComponent>(position =>
        {
            position.index = slot;
            position.pedestalModel = new SceneObject("stand", stand).Add<ModelView>(static model => model.ModelName = "pedestal");
            position.scaleTransition = stand.Add<ScaleTransition>(static one => one.tweenType = Ease.QuadInOut);
            position.moveTransition = stand.Add<MoveTransition>(move =>
            {
                move.moveRefs = [originalPlace, middle];
                move.hasEntered = false;
                move.tweenType = Ease.QuadInOut;
            });
        });
    }

    /// <summary>Builds the backdrops of the five rarities, all hidden.</summary>
    public static CollectionSceneryView[] BuildRaritySceneries(SceneObject parent) => [.. lightings.Select(entry =>
    {
        var backdrop = new SceneObject($"{entry.Rarity}", parent);
        backdrop.IsActiveSelf = false;
        backdrop.Add<ModelView>(model => model.ModelName = $"backdrop_{entry.Rarity}".ToLowerInvariant());
        return backdrop.Add<CollectionSceneryView>(one =>
        {
            one.rarityScenery = entry.Rarity;
            one.collectionsSpots = entry.Room;
            one.itemSpot = entry.Room with { SunStrength = entry.Room.SunStrength * 1.04f, SkyStrength = entry.Room.SkyStrength * (1 - ItemViewDimming) };
        });
    })];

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
