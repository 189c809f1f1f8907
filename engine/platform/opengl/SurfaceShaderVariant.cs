namespace Engine.Platform;

/// <summary>The features that a surface shader needs. Each combination is compiled to a shader of its own. Compiling takes a tenth of a second, so there should
/// be few combinations.</summary>
/// <param name="MaxLamps">The most lamps that can shine.</param>
/// <param name="HasGloom">True if the light can be gloomy or grey.</param>
readonly record struct SurfaceShaderVariant(RenderQuality Quality, SurfaceKind Kind, int MaxLamps, bool HasGloom, bool HasClouds)
{
    /// <summary>Returns the variant with all features that a scene needs, and no others, because each of them takes time.</summary>
    public static SurfaceShaderVariant SelectForScene(RenderScene renderScene, SurfaceKind kind, RenderQuality quality)
    {
        // rounds the number of lamps up to an even number, so that fewer shaders are needed; an unused lamp costs almost nothing
        var maxLamps = Math.Min((renderScene.Lamps.Count + 1) / 2 * 2, SceneShaders.MaxLamps);
        // a scene with lamps always gets the shader for gloomy light, so that fewer shaders are needed
        var hasGloom = maxLamps > 0 || renderScene.Lighting.Gloom > 0 || renderScene.Greyness > 0;
        return new(quality, kind, maxLamps, hasGloom, HasClouds: renderScene.Lighting.CloudStrength > 0);
    }
}
