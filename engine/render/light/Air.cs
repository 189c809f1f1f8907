namespace Engine;

/// <summary>The light and the air of a scene, for as long as it is shown: the one that came last counts, and when it goes, the one before returns.</summary>
public sealed class Air : Component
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
