namespace Engine;

public sealed partial class World
{
    /// <summary>Everything 3D of this world.</summary>
    public Stage Stage { get; } = new();

    /// <summary>What is seen of the stage.</summary>
    public Cameras Cameras => field ??= new Cameras(this);

    /// <summary>What rays can hit.</summary>
    public Colliders Colliders { get; } = new();
}
