namespace Vantor;

/// <summary>A kind of place in which auctions are held, with its units, doors and lighting.</summary>
/// <param name="Id">The name of the scene, of the model, and of the picture behind the haul.</param>
/// <param name="Door">The model of a unit's door.</param>
/// <param name="MoveDoor">Moves a door to a position between 0 (shut) and 1 (open).</param>
public sealed record AuctionPlace(string Id, string Door, Action<ModelView, float> MoveDoor)
{
    /// <summary>The width and height of a unit's opening, in metres.</summary>
    public Vector2 Opening { get; init; } = new(4.6f, 2.9f);

    /// <summary>The size of the area in which items may stand, in metres. It begins at the opening.</summary>
    public Vector3 ItemArea { get; init; } = new(4.7f, 3.05f, 3.9f);

    public int Units { get; init; } = 3;

    /// <summary>The position and scale of each unit. null puts units of the same size side by side.</summary>
    public (float X, float Scale)[]? UnitPositions { get; init; }

    /// <summary>False if the doors have no locks, so that they open at once.</summary>
    public bool HasLocks { get; init; } = true;

    /// <summary>The brightness of the lamp over each door; 0 if there is none.</summary>
    public float DoorLamps { get; init; }

    /// <summary>The distance from the middle of one unit to that of the next, in metres.</summary>
    public float UnitDistance { get; init; } = 6.4f;

    public Lighting Lighting { get; init; } = Lighting.Day;

    /// <summary>The lighting inside a unit while its bulb is on. Its sun stands for the bulb, so that items cast the bulb's shadows.</summary>
    public Lighting? IndoorLighting { get; init; }

    /// <summary>The camera's position when the player arrives, and the point that it looks at.</summary>
    public (Vector3 From, Vector3 At) OpeningView { get; init; } = (new(-6.6f, 1.75f, 9.4f), new(0.9f, 1.35f, 0.6f));

    /// <summary>True if the rivals stand in front of the doors when the player arrives.</summary>
    public bool AreBiddersWaiting => IndoorLighting is not null;

    /// <summary>The offset of the people who stand in front of the doors when the player arrives.</summary>
    public Vector3 BiddersOffset { get; init; }

    /// <summary>The model of the auctioneer who stands in this place.</summary>
    public string AuctioneerModel { get; init; } = "character_jarrod";

    /// <summary>Visible beams of light, from a lamp to the ground.</summary>
    public Beam[] Beams { get; init; } = [];

    public float BulbStrength { get; init; } = 1.3f;

    /// <summary>The position of the bulb in a unit.</summary>
    public Vector3 BulbPosition { get; init; } = new(0.5f, 2.05f, -3.2f);

    public AudioList DoorSound { get; init; }

    /// <summary>The music that is played during an auction in this place.</summary>
    public AudioList Music { get; init; } = AudioList.MAIN_AUCTION;

    /// <param name="From">The position of the lamp.</param>
    /// <param name="To">The middle of the spot on the ground.</param>
    /// <param name="Radius">The radius of that spot, in metres.</param>
    public readonly record struct Beam(Vector3 From, Vector3 To, float Radius, float Strength = 0.2f, string Tone = "");

    /// <summary>The size of the units, as a multiple of the usual size. Cameras stand further away in the same proportion.</summary>
    public float Scale => Opening.X / 4.6f;
}
