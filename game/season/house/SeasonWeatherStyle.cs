namespace Vantor;

/// <summary>The colours of the sky and the moving particles behind a season's house.</summary>
/// <param name="ParticleIcon">Name of the icon that all particles show.</param>
/// <param name="FallSpeed">Speed at which the particles fall, in units per second. If it is negative, they rise.</param>
public sealed record SeasonWeatherStyle(Colour UpperSkyColour, Colour LowerSkyColour, string ParticleIcon,
    Colour ParticleTint, float FallSpeed, float WindSpeed, float ParticleSize)
{
    static readonly SeasonWeatherStyle defaultStyle = new(Colour.FromHex("22335A"), Colour.FromHex("6A7FA8"), "glow", new(1, 1, 1, 0.5f), 20, 10, 20);

    static readonly Dictionary<string, SeasonWeatherStyle> stylesByHouse = new()
    {
        ["season_snowed"] = new(Colour.FromHex("24406B"), Colour.FromHex("A9C6E0"), "glow", new(1, 1, 1, 0.95f), 60, 14, 16),
        ["season_attic"] = new(Colour.FromHex("5A3F52"), Colour.FromHex("E8A87C"), "glow", new(1, 0.9f, 0.6f, 0.6f), -12, 8, 14),
        ["season_wind"] = new(Colour.FromHex("3F7FA8"), Colour.FromHex("C9E8C0"), "leaf", new(1, 1, 1, 0.85f), 34, 130, 20),
        ["season_harbour"] = new(Colour.FromHex("1F5C8C"), Colour.FromHex("F7C79A"), "glow", new(1, 0.95f, 0.75f, 0.7f), -18, 26, 22),
        ["season_curtain"] = new(Colour.FromHex("2E1530"), Colour.FromHex("9A3C50"), "star", new(1, 0.9f, 0.5f, 0.7f), 24, 6, 16),
        ["season_lights"] = new(Colour.FromHex("141E3C"), Colour.FromHex("4A5F92"), "glow", new(1, 0.86f, 0.5f, 0.9f), 30, 10, 18),
    };

    public static SeasonWeatherStyle GetStyleForSeason(SeasonPassData season) => stylesByHouse.GetValueOrDefault(season.houseId, defaultStyle);
}
