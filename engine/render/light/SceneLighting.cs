namespace Engine;

/// <summary>Sets the lighting of the world while it is enabled. If there are several, the one that was enabled last counts.</summary>
public sealed class SceneLighting : Component
{
    Lighting lighting = Lighting.Day;

    public Lighting Lighting
    {
        get => lighting;
        set
        {
            lighting = value;
            World.Stage.Change(this);
        }
    }

    protected internal override void OnEnabled() => World.Stage.Enter(this);

    protected internal override void OnDisabled() => World.Stage.Leave(this);
}
