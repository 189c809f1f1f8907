namespace Vantor.League;

/// <summary>The lighting of each division's hall.</summary>
static class LeagueHallLighting
{
    static readonly Lighting[] lightings =
    [
        CreateLighting("FFE0A8", 1.0f, "BFC6D4", 0.7f, "B7AC98"),
        CreateLighting("FFD08C", 1.06f, "C9B89A", 0.68f, "8C5430"),
        CreateLighting("FFC48E", 1.05f, "C7A898", 0.66f, "8A4A37"),
        CreateLighting("E8F0FF", 1.06f, "B8C8E8", 0.68f, "3F5478"),
        CreateLighting("FFEAB8", 1.12f, "F2DDB8", 0.78f, "EBD2A4"),
        CreateLighting("CFE4FF", 0.98f, "8FA8E0", 0.72f, "101C3A"),
    ];

    /// <param name="divisionOrder">The number of the division, starting at 1.</param>
    public static Lighting GetDivisionLighting(int divisionOrder) => lightings[Math.Clamp(divisionOrder, 1, lightings.Length) - 1];

    static Lighting CreateLighting(string sunColour, float sunStrength, string skyColour, float skyStrength, string backgroundColour) => new()
    {
        SunDirection = Vector3.Normalize(new(-0.45f, 1, 0.9f)),
        SunColour = Colour.FromHex(sunColour),
        SunStrength = sunStrength,
        SkyColour = Colour.FromHex(skyColour),
        GroundColour = Colour.FromHex("D9BF9C"),
        SkyStrength = skyStrength,
        ZenithColour = Colour.FromHex(backgroundColour),
        HorizonColour = Colour.FromHex(backgroundColour),
    };
}
