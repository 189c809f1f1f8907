namespace Engine.Platform;

/// <summary>What a program has to reckon for each pixel of a surface; there is one for each mixture that is ever seen. Each takes a driver a megabyte and a tenth of a second,
/// so that little differences of the light share one.</summary>
/// <param name="Lamps">How many can shine.</param>
/// <param name="HasMood">Whether there may be dusk or greyness.</param>
readonly record struct SurfaceWork(Quality Quality, SurfaceKind Kind, int Lamps, bool HasMood, bool HasClouds)
{
    public static SurfaceWork Of(Stage stage, SurfaceKind kind, Quality quality)
    {
        // one more lamp that is out costs next to nothing
        var lamps = Math.Min((stage.Lamps.Count + 1) / 2 * 2, StageShaders.Lamps);
        return new(quality, kind, lamps, HasMood: lamps > 0 || stage.Lighting is { Gloom: > 0 } or { Greyness: > 0 }, HasClouds: stage.Lighting.Clouds > 0);
    }
}
