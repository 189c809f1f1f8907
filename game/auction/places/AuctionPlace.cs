namespace Vantor;

/// <summary>A place where auctions are held, with its storage units, their doors and the lighting.</summary>
/// <param name="Id">The name of the place's scene, which is also the name of its 3D model.</param>
/// <param name="DoorModel">The model of a unit's door.</param>
/// <param name="MoveDoor">Moves a door to a position between 0 (shut) and 1 (open).</param>
public sealed record AuctionPlace(string Id, string DoorModel, Action<ModelView, float> MoveDoor)
{
    /// <summary>The width and height of a storage unit's door opening, in metres.</summary>
    public Vector2 DoorOpeningSize { get; init; } = new(4.6f, 2.9f);

    /// <summary>The size of the area in which items may stand, in metres. The area begins behind the door opening.</summary>
    public Vector3 ItemAreaSize { get; init; } = new(4.7f, 3.05f, 3.9f);

    public int StorageUnitCount { get; init; } = 3;

    /// <summary>The position and the scale of each storage unit. If null, all storage units have the same size and stand side by side.</summary>
    public (float X, float Scale)[]? CustomUnitPositions { get; init; }

    /// <summary>False if the doors have no locks and open immediately.</summary>
    public bool HasLockedDoors { get; init; } = true;

    /// <summary>The brightness of the lamp over each door; 0 if there is none.</summary>
    public float DoorLampBrightness { get; init; }

    /// <summary>The height of the ground in front of the doors, in metres. The floors of the storage units are at 0.</summary>
    public float GroundHeight { get; init; }

    /// <summary>The distance from the middle of one unit to that of the next, in metres.</summary>
    public float StorageUnitSpacing { get; init; } = 6.4f;

    public Lighting Lighting { get; init; } = Lighting.Daylight;

    /// <summary>
    /// The lighting inside a storage unit while its bulb is on. If null, the inside is lit like the space in front of the doors. SunDirection must match the
    /// position of the bulb, so that the shadows of the items are right.
    /// </summary>
    public Lighting? StorageUnitLighting { get; init; }

    /// <summary>True if no daylight falls into the storage units, so that they are dark until the bulb is on.</summary>
    public bool HasDarkStorageUnits => StorageUnitLighting is not null;

    /// <summary>The camera's position when the player arrives, and the point that it looks at.</summary>
    public (Vector3 CameraPosition, Vector3 Target) ArrivalView { get; init; } = (new(-6.6f, 1.75f, 9.4f), new(0.9f, 1.35f, 0.6f));

    /// <summary>
    /// True if rivals wait in front of the doors when the player arrives. This is so in all places except that of the price quiz, which is also the only place
    /// without <see cref="StorageUnitLighting"/>.
    /// </summary>
    public bool HasWaitingBidders => StorageUnitLighting is not null;

    /// <summary>How far the people who wait in front of the doors are moved from their usual positions, in metres.</summary>
    public Vector3 WaitingBiddersOffset { get; init; }

    /// <summary>The model of the auctioneer who stands in this place.</summary>
    public string AuctioneerModel { get; init; } = "character_jarrod";

    /// <summary>The visible cones of light that fall from a lamp to the ground.</summary>
    public LightConeSettings[] LightCones { get; init; } = [];

    public float BulbBrightness { get; init; } = 1.3f;

    /// <summary>The position of the bulb in a storage unit.</summary>
    public Vector3 BulbPosition { get; init; } = new(0.5f, 2.05f, -3.2f);

    public AudioList DoorSound { get; init; }

    /// <summary>The music that is played during an auction in this place.</summary>
    public AudioList Music { get; init; } = AudioList.MAIN_AUCTION;

    /// <summary>The size of the storage units, as a multiple of the usual size. Cameras stand further away by the same factor.</summary>
    public float UnitScale => DoorOpeningSize.X / 4.6f;

    /// <param name="LampPosition">The position of the lamp.</param>
    /// <param name="GroundPosition">The middle of the spot on the ground.</param>
    /// <param name="GroundRadius">The radius of that spot, in metres.</param>
    public readonly record struct LightConeSettings(Vector3 LampPosition, Vector3 GroundPosition, float GroundRadius,
        float Opacity = 0.2f, string ColourVariantName = "");
}
