namespace Engine;

/// <summary>A component that sets the lighting of the world while it is enabled. If several are enabled, the one that was enabled last determines the
/// lighting.</summary>
public sealed class SceneLighting : Component
{
    Lighting lighting = Lighting.Daylight;

    public Lighting LightingWhileEnabled
    {
        get => lighting;
        set
        {
            lighting = value;
            World.RenderScene.UpdateLighting(this);
        }
    }

    protected internal override void OnEnabled() => World.RenderScene.AddLighting(this);

    protected internal override void OnDisabled() => World.RenderScene.RemoveLighting(this);
}
