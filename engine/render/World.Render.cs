namespace Engine;

public sealed partial class World
{
    /// <summary>The 3D content of this world, ready to be drawn.</summary>
    public RenderScene RenderScene { get; } = new();

    /// <summary>The cameras that show the 3D scene.</summary>
    public Cameras Cameras => field ??= new Cameras(this);

    /// <summary>The boxes that rays can hit.</summary>
    public Colliders Colliders { get; } = new();
}
