namespace Engine;

/// <summary>The sun of the world, for effects that change its light for a while.</summary>
public sealed class SunLight : Component
{
    public Colour Colour
    {
        get => World.RenderScene.Lighting.SunColour;
        set => World.RenderScene.Lighting = World.RenderScene.Lighting with { SunColour = value };
    }

    public float Intensity
    {
        get => World.RenderScene.Lighting.SunStrength;
        set => World.RenderScene.Lighting = World.RenderScene.Lighting with { SunStrength = value };
    }
}
