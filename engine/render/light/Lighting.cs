namespace Engine;

/// <summary>The light of a scene: a warm sun, cool light from the sky, warm light from the ground, and haze far away.</summary>
public sealed record Lighting
{
    /// <summary>Daylight over the town. The sun is in the west, at the viewer's left, so that one of
    /// the two visible walls of each house is in the shade.</summary>
    public static readonly Lighting Daylight = new()
    {
        SunDirection = Vector3.Normalize(new(-1, 0.9f, 0.1f)),
        SunStrength = 1.45f,
        SkyStrength = 0.66f,
        CloudStrength = 0.5f,
    };

    /// <summary>Daylight for pictures of single objects, from the viewer's left.</summary>
    public static readonly Lighting Studio = Daylight with { SunDirection = Vector3.Normalize(new(-0.8f, 1, 0.62f)) };

    /// <summary>Light for pictures of people. It comes from so low that it reaches under the brim of a hat.</summary>
    public static readonly Lighting Portrait = new()
    {
        SunDirection = Vector3.Normalize(new(-0.5f, 0.42f, 1)),
        SunStrength = 1.0f,
        SkyStrength = 0.84f,
    };

    /// <summary>The direction towards the sun, with the length 1.</summary>
    public Vector3 SunDirection { get; init; } = Vector3.Normalize(new(-0.5f, 1.0f, 0.62f));

    public Colour SunColour { get; init; } = Colour.FromHex("FFF0D6");
    public float SunStrength { get; init; } = 1.12f;
    public Colour SkyColour { get; init; } = Colour.FromHex("C4D6F5");
    public Colour GroundColour { get; init; } = Colour.FromHex("E2C8A6");

    /// <summary>The brightness of the light that comes from all sides of the sky.</summary>
    public float SkyStrength { get; init; } = 0.76f;

    // the light that surfaces receive from the sun, the sky and the ground, in linear light

    internal Vector3 LinearSunLight => SunColour.ToLinear() * SunStrength;
    internal Vector3 LinearSkyLight => SkyColour.ToLinear() * SkyStrength;
    internal Vector3 LinearGroundLight => GroundColour.ToLinear() * SkyStrength * 0.62f;

    /// <summary>How dark it is under roofs, from 0 (as usual) to 1 (no daylight).</summary>
    public float Gloom { get; init; }

    /// <summary>How much sunlight a passing cloud takes away, from 0 (no clouds) to 1.</summary>
    public float CloudStrength { get; init; }

    /// <summary>How white the snow makes surfaces that face the sky, from 0 to 1.</summary>
    public float SnowStrength { get; init; }

    /// <summary>The colour of the sky overhead.</summary>
    public Colour ZenithColour { get; init; } = Colour.FromHex("5FA8E6");

    /// <summary>The colour of the sky at the horizon. Distant objects fade to this colour.</summary>
    public Colour HorizonColour { get; init; } = Colour.FromHex("D6ECFA");

    /// <summary>The distance in metres at which haze begins to hide objects.</summary>
    public float HazeStart { get; init; } = 180;

    /// <summary>The distance in metres from which haze is thickest. It hides 90 % of an object's colour there.</summary>
    public float HazeEnd { get; init; } = 850;

    /// <summary>Returns a light between two others. The sun has the direction of the second one.</summary>
    /// <param name="progress">0 for the first light, 1 for the second.</param>
    public static Lighting Blend(Lighting from, Lighting to, float progress) => to with
    {
        SunColour = Colour.Lerp(from.SunColour, to.SunColour, progress),
        SunStrength = Maths.Lerp(from.SunStrength, to.SunStrength, progress),
        SkyColour = Colour.Lerp(from.SkyColour, to.SkyColour, progress),
        GroundColour = Colour.Lerp(from.GroundColour, to.GroundColour, progress),
        SkyStrength = Maths.Lerp(from.SkyStrength, to.SkyStrength, progress),
        Gloom = Maths.Lerp(from.Gloom, to.Gloom, progress),
        CloudStrength = Maths.Lerp(from.CloudStrength, to.CloudStrength, progress),
        ZenithColour = Colour.Lerp(from.ZenithColour, to.ZenithColour, progress),
        HorizonColour = Colour.Lerp(from.HorizonColour, to.HorizonColour, progress),
        HazeStart = Maths.Lerp(from.HazeStart, to.HazeStart, progress),
        HazeEnd = Maths.Lerp(from.HazeEnd, to.HazeEnd, progress),
    };

    /// <summary>Returns this light with the sun turned by some degrees about the vertical axis. For a viewer who has walked around an object by this angle,
    /// the object is then lit from the same side as before.</summary>
    public Lighting Rotate(float degrees) => this with { SunDirection = Rotate(SunDirection, degrees) };

    internal static Vector3 Rotate(Vector3 direction, float degrees) =>
        Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees)));
}
