namespace Engine.Platform;

/// <summary>What a shader must calculate for each pixel of a surface. Each combination that occurs needs a shader of its own, which takes a driver a megabyte
/// and a tenth of a second. So small differences in the light share one.</summary>
/// <param name="Lamps">The most lamps that can shine.</param>
/// <param name="HasMood">Whether the light can be gloomy or grey.</param>
readonly record struct SurfaceShaderVariant(Quality Quality, SurfaceKind Kind, int Lamps, bool HasMood, bool HasClouds)
{
    public static SurfaceShaderVariant Of(Stage stage, SurfaceKind kind, Quality quality)
    {
        // rounded up to an even number, because an unlit lamp costs almost nothing, and fewer shaders are needed
        var lamps = Math.Min((stage.Lamps.Count + 1) / 2 * 2, StageShaders.MaxLamps);
        return new(quality, kind, lamps, HasMood: lamps > 0 || stage.Lighting is { Gloom: > 0 } or { Greyness: > 0 }, HasClouds: stage.Lighting.Clouds > 0);
    }
}
