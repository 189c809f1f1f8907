namespace Engine;

public sealed partial class World
{
    /// <summary>The 3D content of this world, ready to be drawn.</summary>
    public RenderScene RenderScene { get; } = new();

    /// <summary>The cameras that show the 3D scene.</summary>
    public Cameras Cameras => field ??= new Cameras(this);

    /// <summary>The invisible boxes around objects. Rays can hit them, for example to find the object that the player taps.</summary>
    public Colliders Colliders { get; } = new();
}
