namespace Vantor;

/// <summary>A kind of place where auctions are held: three units side by side, how they open, and the light they lie in.</summary>
/// <param name="Id">The name of its scene, of its model, and of its picture behind the haul.</param>
/// <param name="Door">The model that closes a unit.</param>
/// <param name="MoveDoor">Puts a door to a share of its way; 1 is open.</param>
public sealed record AuctionPlace(string Id, string Door, Action<ModelView, float> MoveDoor)
{
    /// <summary>Width and height of a unit's opening.</summary>
    public Vector2 Opening { get; init; } = new(4.6f, 2.9f);

    /// <summary>Where finds may stand, from the opening backwards; what belongs to the unit itself stands around it.</summary>
    public Vector3 Room { get; init; } = new(4.7f, 3.05f, 3.9f);

    public int Units { get; init; } = 3;

    /// <summary>Where each unit stands and how large it is; else all are alike, side by side.</summary>
    public (float X, float Scale)[]? Seats { get; init; }

    /// <summary>Doors that nobody has locked open at once.</summary>
    public bool HasLocks { get; init; } = true;

    /// <summary>How bright the lamp over each door shines, where there is one.</summary>
    public float DoorLamps { get; init; }

    /// <summary>From the middle of one unit to that of the next.</summary>
    public float Pitch { get; init; } = 6.4f;

    public Lighting Lighting { get; init; } = Lighting.Day;

    /// <summary>What a unit lies in once its bulb shines: the sun's part is the bulb's, so that things throw its shadows.</summary>
    public Lighting? Indoors { get; init; }

    /// <summary>Where one stands on arrival, and what one looks at.</summary>
    public (Vector3 From, Vector3 At) FirstSight { get; init; } = (new(-6.6f, 1.75f, 9.4f), new(0.9f, 1.35f, 0.6f));

    /// <summary>The others stand before the doors when the player arrives.</summary>
    public bool AreBiddersWaiting => Indoors is not null;

    /// <summary>How far from the middle those wait who are there already.</summary>
    public Vector3 Company { get; init; }

    /// <summary>The model of whoever leads through the auction.</summary>
    public string Auctioneer { get; init; } = "character_jarrod";

    /// <summary>Light that is seen in the air, from its lamp to the ground.</summary>
    public Beam[] Beams { get; init; } = [];

    public float BulbStrength { get; init; } = 1.3f;

    /// <summary>Where a unit's bulb hangs.</summary>
    public Vector3 Bulb { get; init; } = new(0.5f, 2.05f, -3.2f);

    public AudioList DoorSound { get; init; }

    /// <summary>Played while an auction is held there.</summary>
    public AudioList Music { get; init; } = AudioList.MAIN_AUCTION;

    /// <param name="From">Where its lamp hangs.</param>
    /// <param name="To">The middle of the spot that it makes.</param>
    /// <param name="Radius">How large that spot is.</param>
    public readonly record struct Beam(Vector3 From, Vector3 To, float Radius, float Strength = 0.2f, string Tone = "");

    /// <summary>How much wider than the common unit this one is; cameras stand back as far.</summary>
    public float Scale => Opening.X / 4.6f;
}
