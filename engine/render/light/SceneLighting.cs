namespace Engine;

/// <summary>A component that sets the lighting of the world while it is enabled. If several are enabled, the one that was enabled last determines the
/// lighting.</summary>
public sealed class SceneLighting : Component
{
    Lighting lighting = Lighting.Daylight;

    public Lighting Lighting
    {
        get => lighting;
        set
        {
            lighting = value;
            World.Stage.UpdateLighting(this);
        }
    }

    protected internal override void OnEnabled() => World.Stage.AddLighting(this);

    protected internal override void OnDisabled() => World.Stage.RemoveLighting(this);
}
