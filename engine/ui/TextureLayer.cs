namespace Engine;

/// <summary>A component that gives its object, with everything below it, textures of its own. The object can then
/// be moved, rotated and scaled without being painted again.</summary>
public sealed class TextureLayer : Component
{
    /// <summary>True if it keeps its own textures while a group above it fades. What lies behind it then
    /// shines through, so use it only where it hides little.</summary>
    public bool FadesSeparately { get; set; }
}
