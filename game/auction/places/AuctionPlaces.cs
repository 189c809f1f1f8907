namespace Vantor;

/// <summary>The list of all places where auctions are held.</summary>
public static partial class AuctionPlaces
{
    /// <summary>The usual lighting inside the storage units: a warm bulb over the items, and cool shadows.</summary>
    static readonly Lighting bulbLight = new()
    {
        SunDirection = Vector3.Normalize(new(0.26f, 1, -0.18f)),
        SunColour = Colour.FromHex("FFD9A0"),
        SunStrength = 1.3f,
        SkyColour = Colour.FromHex("9FB0D6"),
        GroundColour = Colour.FromHex("D9A878"),
        SkyStrength = 0.52f,
        ZenithColour = Colour.FromHex("2A3040"),
        HorizonColour = Colour.FromHex("3A3F4E"),
    };

    public static readonly AuctionPlace
        Storage = new("auction_storage", "storage_door", DoorAnimations.RollUp)
        {
            DoorSound = AudioList.AUCTION_DOOR_ROLL,
            BulbBrightness = 1f,
            Lighting = new Lighting
            {
                SunDirection = Vector3.Normalize(new(-0.5f, 1, 0.52f)),
                SunColour = Colour.FromHex("FFF3DC"),
                SunStrength = 1.2f,
                SkyColour = Colour.FromHex("CFDDEE"),
                GroundColour = Colour.FromHex("DCCFBB"),
                SkyStrength = 0.66f,
                Gloom = 0.93f,
            },
            StorageUnitLighting = bulbLight,
        },
        Garage = new("auction_garage", "garage_door", DoorAnimations.Fold)
        {
            DoorSound = AudioList.AUCTION_DOOR_FOLD,
            BulbBrightness = 1f,
            Lighting = new Lighting
            {
                SunDirection = Vector3.Normalize(new(-0.8f, 0.8f, 0.62f)),
                SunColour = Colour.FromHex("FFCB94"),
                SunStrength = 1.35f,
                SkyColour = Colour.FromHex("BFC2F0"),
                GroundColour = Colour.FromHex("E6BFA2"),
                SkyStrength = 0.56f,
                ZenithColour = Colour.FromHex("7C93D6"),
                HorizonColour = Colour.FromHex("FFD9B4"),
                HazeStart = 30,
                HazeEnd = 160,
                Gloom = 0.93f,
            },
            StorageUnitLighting = bulbLight with
            {
                SkyColour = Colour.FromHex("A9A0D8"),
                GroundColour = Colour.FromHex("E0A070"),
                SunColour = Colour.FromHex("FFD08E"),
            },
        },
        Harbour = new("auction_harbour", "harbour_door", DoorAnimations.Swing)
        {
            GroundHeight = -0.12f,
            DoorSound = AudioList.AUCTION_DOOR_IRON,
            BulbBrightness = 0.9f,
            Lighting = new Lighting
            {
                SunDirection = Vector3.Normalize(new(0.7f, 0.9f, 0.6f)),
                SunColour = Colour.FromHex("FFE8C0"),
                SunStrength = 1.2f,
                SkyColour = Colour.FromHex("BFDDF2"),
                GroundColour = Colour.FromHex("CFCBB8"),
                SkyStrength = 0.7f,
                ZenithColour = Colour.FromHex("7FBFE4"),
                HorizonColour = Colour.FromHex("F4F1E2"),
                HazeStart = 26,
                HazeEnd = 190,
                Gloom = 0.93f,
            },
            StorageUnitLighting = bulbLight with
            {
                SunDirection = Vector3.Normalize(new(-0.26f, 1, -0.18f)),
                SunColour = Colour.FromHex("FFE6BC"),
                SkyColour = Colour.FromHex("9CC4DE"),
                SkyStrength = 0.54f,
            },
        },
        Cellar = new("auction_cellar", "cellar_door", DoorAnimations.Swing)
        {
            DoorLampBrightness = 0.9f,
            DoorSound = AudioList.AUCTION_DOOR_WOOD,
            BulbBrightness = 1f,
            Lighting = new Lighting
            {
                SunDirection = Vector3.Normalize(new(-0.5f, 1, 0.6f)),
                SunColour = Colour.FromHex("FFC27A"),
                SunStrength = 0.95f,
                SkyColour = Colour.FromHex("9C93B8"),
                GroundColour = Colour.FromHex("C9955E"),
                SkyStrength = 0.44f,
                ZenithColour = Colour.FromHex("2A2430"),
                HorizonColour = Colour.FromHex("4A3B3A"),
                Gloom = 0.93f,
            },
            StorageUnitLighting = bulbLight with
            {
                SunColour = Colour.FromHex("FFC680"),
                SkyColour = Colour.FromHex("8C86B4"),
                GroundColour = Colour.FromHex("C98A50"),
                SkyStrength = 0.36f,
            },
        },
        Barn = new("auction_barn", "barn_door", DoorAnimations.Slide)
        {
            DoorOpeningSize = new(6, 3.4f),
            ItemAreaSize = new(6.2f, 3.7f, 5.1f),
            StorageUnitSpacing = 8,
            BulbPosition = new(0.7f, 2.7f, -4.2f),
            DoorSound = AudioList.AUCTION_DOOR_SLIDE,
            BulbBrightness = 1f,
            Lighting = new Lighting
            {
                SunDirection = Vector3.Normalize(new(-0.8f, 0.86f, 0.66f)),
                SunColour = Colour.FromHex("FFDC9A"),
                SunStrength = 1.36f,
                SkyColour = Colour.FromHex("BFD8F0"),
                GroundColour = Colour.FromHex("E8CB92"),
                SkyStrength = 0.62f,
                ZenithColour = Colour.FromHex("6FB2E2"),
                HorizonColour = Colour.FromHex("FCEBC6"),
                HazeStart = 50,
                HazeEnd = 260,
                Gloom = 0.93f,
            },
            StorageUnitLighting = bulbLight with
            {
                SunColour = Colour.FromHex("FFD48A"),
                GroundColour = Colour.FromHex("E0A860"),
                SkyColour = Colour.FromHex("A8A8CC"),
            },
        };

    /// <summary>The place where bid-or-pass auctions are held.</summary>
    public static readonly AuctionPlace Alley = new("auction_alley", "alley_door", DoorAnimations.Swing)
    {
        StorageUnitCount = 5,
        DoorLampBrightness = 1.5f,
        ArrivalView = (new(-4.6f, 1.7f, 12.6f), new(0.6f, 2.9f, 0)),

        // one lamp over each of the five doors. Door 0 is in the middle, and the doors are 6.4 metres apart
        LightCones = [.. Enumerable.Range(-2, 5).Select(static door => new AuctionPlace.LightConeSettings(
            LampPosition: new(door * 6.4f, 3.31f, 0.78f), GroundPosition: new(door * 6.4f, 0, 1.4f), GroundRadius: 1.5f, Opacity: 0.34f))],
        DoorSound = AudioList.AUCTION_DOOR_IRON,
        Music = AudioList.MAIN_AUCTION_BOP,
        StorageUnitLighting = bulbLight with
        {
            SunColour = Colour.FromHex("FFCB80"),
            SkyColour = Colour.FromHex("7480C4"),
            GroundColour = Colour.FromHex("B88A66"),
            SkyStrength = 0.42f,
        },
        Lighting = new Lighting
        {
            SunDirection = Vector3.Normalize(new(-0.5f, 1, 0.7f)),
            SunColour = Colour.FromHex("8FA6F0"),
            SunStrength = 0.4f,
            SkyColour = Colour.FromHex("6F7CC8"),
            GroundColour = Colour.FromHex("8A7A78"),
            SkyStrength = 0.46f,
            ZenithColour = Colour.FromHex("0E1330"),
            HorizonColour = Colour.FromHex("39407C"),
            HazeStart = 24,
            HazeEnd = 160,
        },
    };

    /// <summary>The place where Dutch auctions are held.</summary>
    public static readonly AuctionPlace Market = new("auction_market", "market_door", DoorAnimations.RollUp)
    {
        DoorSound = AudioList.AUCTION_DOOR_ROLL,
        Music = AudioList.MAIN_AUCTION_DUTCH,
        StorageUnitLighting = bulbLight with
        {
            SunColour = Colour.FromHex("E4F0FF"),
            SkyColour = Colour.FromHex("A6CCEC"),
            GroundColour = Colour.FromHex("B4C6D4"),
            SunStrength = 1.15f,
            SkyStrength = 0.62f,
        },
        ArrivalView = (new(-4.4f, 1.9f, 12), new(-0.6f, 2.8f, 0)),

        // cold light falls through four windows, which are 5 metres apart
        LightCones = [.. Enumerable.Range(0, 4).Select(static window => new AuctionPlace.LightConeSettings(
            LampPosition: new(window * 5 - 8, 7.2f, 0.2f), GroundPosition: new(window * 5 - 5.4f, 0, 6.4f),
            GroundRadius: 1.3f, Opacity: 0.24f, ColourVariantName: "cold"))],
        Lighting = new Lighting
        {
            SunDirection = Vector3.Normalize(new(-0.5f, 0.9f, 0.8f)),
            SunColour = Colour.FromHex("DCEBFF"),
            SunStrength = 0.8f,
            SkyColour = Colour.FromHex("BFDDF5"),
            GroundColour = Colour.FromHex("C4D2DC"),
            SkyStrength = 0.82f,
            ZenithColour = Colour.FromHex("86B6DC"),
            HorizonColour = Colour.FromHex("F3DCC8"),
            HazeStart = 20,
            HazeEnd = 120,
        },
    };

    /// <summary>The place where big-five auctions are held.</summary>
    public static readonly AuctionPlace Vault = new("auction_vault", "vault_door", DoorAnimations.TurnWheelAndSwing)
    {
        StorageUnitCount = 1,
        DoorLampBrightness = 1.2f,
        DoorSound = AudioList.AUCTION_DOOR_IRON,
        Music = AudioList.MAIN_AUCTION_BIG_5,
        ArrivalView = (new(-2.6f, 2.4f, 14), new(2.5f, 1.6f, 0)),
        WaitingBiddersOffset = new(5.1f, 0, -0.9f),
        AuctioneerModel = "character_jarrod_gloves",
        LightCones = [new(new(0, 3.3f, -3.6f), new(0, 0, -3.6f), 0.8f, 0.11f), new(new(0, 6.4f, 4), new(0, 0, 1.6f), 2.1f, 0.2f)],
        BulbBrightness = 0.9f,
        StorageUnitLighting = bulbLight with
        {
            SunDirection = Vector3.Normalize(new(0.1f, 1, 0.34f)),
            SunColour = Colour.FromHex("FFE0A4"),
            SkyColour = Colour.FromHex("8A6C9C"),
            GroundColour = Colour.FromHex("B0605C"),
            SunStrength = 1.35f,
            SkyStrength = 0.34f,
        },
        Lighting = new Lighting
        {
            SunDirection = Vector3.Normalize(new(-0.2f, 1, 0.6f)),
            SunColour = Colour.FromHex("FFDFA8"),
            SunStrength = 0.7f,
            SkyColour = Colour.FromHex("A88FB0"),
            GroundColour = Colour.FromHex("B0707A"),
            SkyStrength = 0.5f,
            ZenithColour = Colour.FromHex("1A1220"),
            HorizonColour = Colour.FromHex("3A2434"),
        },
    };

    /// <summary>The stage of the price quiz, at night and with coloured bulbs.</summary>
    public static readonly AuctionPlace Stage = new("auction_stage", "stage_door", DoorAnimations.Swing)
    {
        CustomUnitPositions = [(-8.03f, 0.24f), (-5.86f, 0.32f), (-3.11f, 0.45f), (0.64f, 0.68f), (5.94f, 1)],
        HasLockedDoors = false,
        DoorLampBrightness = 0.5f,
        DoorSound = AudioList.AUCTION_DOOR_WOOD,
        Music = AudioList.MAIN_AUCTION_GTP,
        ArrivalView = (new(-2.6f, 2.4f, 18.4f), new(-2.2f, 2.9f, 0)),
        LightCones = [new(new(-9, 6, 4), new(-3.4f, 0, 4.6f), 1.7f, 0.24f, "pink"), new(new(9, 6, 4), new(2.6f, 0, 4.6f), 1.7f, 0.24f, "violet")],
        BulbBrightness = 0.8f,
        Lighting = new Lighting
        {
            SunDirection = Vector3.Normalize(new(0.3f, 1, 0.9f)),
            SunColour = Colour.FromHex("FFE2F0"),
            SunStrength = 0.9f,
            SkyColour = Colour.FromHex("9C8CF0"),
            GroundColour = Colour.FromHex("C48AB0"),
            SkyStrength = 0.62f,
            ZenithColour = Colour.FromHex("120D2E"),
            HorizonColour = Colour.FromHex("2B1F5C"),
        },
    };

    public static readonly AuctionPlace[] All = [Storage, Garage, Harbour, Cellar, Barn, Alley, Market, Vault, Stage];

    /// <summary>Returns the place with this id, or the storage hall if there is none.</summary>
    public static AuctionPlace GetPlace(string id) => Array.Find(All, place => place.Id == id) ?? Storage;
}
