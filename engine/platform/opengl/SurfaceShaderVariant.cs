namespace Engine.Platform;

/// <summary>The features that a surface shader needs. Each combination is compiled to a shader of its own. Compiling takes a tenth of a second, so there should
/// be few combinations.</summary>
/// <param name="MaxLamps">The most lamps that can shine.</param>
/// <param name="HasGloom">True if the light can be gloomy or grey.</param>
readonly record struct SurfaceShaderVariant(RenderQuality Quality, SurfaceKind Kind, int MaxLamps, bool HasGloom, bool HasClouds)
{
    public static SurfaceShaderVariant SelectForScene(RenderScene renderScene, SurfaceKind kind, RenderQuality quality)
    {
        // rounds the number of lamps up to an even number, so that fewer shaders are needed; an unused lamp costs almost nothing
        var lamps = Math.Min((renderScene.Lamps.Count + 1) / 2 * 2, SceneShaders.MaxLamps);
        return new(quality, kind, lamps, HasGloom: lamps > 0 || renderScene.Lighting is { Gloom: > 0 } or { Greyness: > 0 },
            HasClouds: renderScene.Lighting.CloudStrength > 0);
    }
}
