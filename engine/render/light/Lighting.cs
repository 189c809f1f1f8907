namespace Engine;

/// <summary>The light of a scene: a warm sun, cool light from the sky, warm light from the ground, and haze far away.</summary>
public sealed record Lighting
{
    /// <summary>Over the town the sun stands in the west, at the viewer's left: one of the two walls that he sees lies in the shade.</summary>
    public static readonly Lighting Day = new()
    {
        SunDirection = Vector3.Normalize(new(-1, 0.9f, 0.1f)),
        SunStrength = 1.45f,
        SkyStrength = 0.66f,
        Clouds = 0.5f,
    };

    /// <summary>For pictures of single things: by day, from the left of whoever stands before them.</summary>
    public static readonly Lighting Studio = Day with { SunDirection = Vector3.Normalize(new(-0.8f, 1, 0.62f)) };

    /// <summary>For pictures of people: it reaches under the brim of a hat.</summary>
    public static readonly Lighting Faces = new()
    {
        SunDirection = Vector3.Normalize(new(-0.5f, 0.42f, 1)),
        SunStrength = 1.0f,
        SkyStrength = 0.84f,
    };

    /// <summary>Towards the sun.</summary>
    public Vector3 SunDirection { get; init; } = Vector3.Normalize(new(-0.5f, 1.0f, 0.62f));

    public Colour SunColour { get; init; } = Colour.FromHex("FFF0D6");
    public float SunStrength { get; init; } = 1.12f;
    public Colour SkyColour { get; init; } = Colour.FromHex("C4D6F5");
    public Colour GroundColour { get; init; } = Colour.FromHex("E2C8A6");

    /// <summary>How bright the light is that comes from everywhere.</summary>
    public float SkyStrength { get; init; } = 0.76f;

    /// <summary>How dark it is, beyond the usual, where a roof covers everything around: 1 lets no daylight in.</summary>
    public float Gloom { get; init; }

    /// <summary>How much of the sun a passing cloud takes; none passes at 0.</summary>
    public float Clouds { get; init; }

    /// <summary>How white the snow has made what faces the sky.</summary>
    public float Snow { get; init; }

    /// <summary>How much of their colours all things have lost that don't shine themselves.</summary>
    public float Greyness { get; init; }

    /// <summary>The sky overhead and at the horizon, whose colour the distance takes on.</summary>
    public Colour Zenith { get; init; } = Colour.FromHex("5FA8E6");
    public Colour Horizon { get; init; } = Colour.FromHex("D6ECFA");

    /// <summary>Where haze begins and where only haze is left.</summary>
    public float HazeFrom { get; init; } = 180;
    public float HazeTo { get; init; } = 850;

    /// <summary>The same light for somebody who has walked so many degrees around the thing.</summary>
    public Lighting Turn(float degrees) => this with { SunDirection = Turn(SunDirection, degrees) };

    internal static Vector3 Turn(Vector3 direction, float degrees) => Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees)));
}
