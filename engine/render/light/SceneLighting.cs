namespace Engine;

/// <summary>Sets the lighting of the world while it is enabled. If several components do so, the one that was enabled last counts.</summary>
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
