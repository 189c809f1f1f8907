namespace Engine;

/// <summary>The light and the haze of the world while this component is enabled. If there are several, the
/// latest one counts; when it ends, the one before returns.</summary>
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
