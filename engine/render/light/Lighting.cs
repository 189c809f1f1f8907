namespace Engine;

/// <summary>The light of a scene: a warm sun, cool light from the sky, warm light from the ground, and haze far away.</summary>
public sealed record Lighting
{
    public static readonly Lighting Day = new();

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

    /// <summary>The sky overhead and at the horizon, whose colour the distance takes on.</summary>
    public Colour Zenith { get; init; } = Colour.FromHex("5FA8E6");
    public Colour Horizon { get; init; } = Colour.FromHex("D6ECFA");

    /// <summary>Where haze begins and where only haze is left.</summary>
    public float HazeFrom { get; init; } = 180;
    public float HazeTo { get; init; } = 850;
}
