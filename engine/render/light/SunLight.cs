namespace Engine;

/// <summary>The sun of the world, for effects that change its light for a while.</summary>
public sealed class SunLight : Component
{
    public Colour Colour
    {
        get => World.Stage.Lighting.SunColour;
        set => World.Stage.Lighting = World.Stage.Lighting with { SunColour = value };
    }

    public float Intensity
    {
        get => World.Stage.Lighting.SunStrength;
        set => World.Stage.Lighting = World.Stage.Lighting with { SunStrength = value };
    }
}
