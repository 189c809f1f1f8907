namespace Engine;

/// <summary>A mask that cuts off everything below its object at the edges of its rectangle. What is cut off can't be touched either.</summary>
public sealed class Mask : Component
{
    /// <summary>How far beyond its edges something is still visible, such as the shadows of cards.</summary>
    public Vector2 Overhang { get; set; }
}
