namespace Engine;

/// <summary>Shows its branch only inside its rectangle, and lets it be touched only there.</summary>
public sealed class Mask : Component
{
    /// <summary>How far beyond its edges it still shows something, such as the shadows of cards.</summary>
    public Vector2 Overhang { get; set; }
}
