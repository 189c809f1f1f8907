namespace Engine;

/// <summary>Cuts off all child objects at the edges of this object's rectangle. The hidden parts can't be touched either.</summary>
public sealed class ClipMask : Component
{
    /// <summary>How far child objects stay visible outside this object's rectangle, so that, for example, the shadows of cards aren't cut off.</summary>
    public Vector2 UnclippedMargin { get; set; }
}
