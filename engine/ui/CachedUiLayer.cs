namespace Engine;

/// <summary>A component that gives its object, with everything below it, textures of its own. The object can then
/// be moved, rotated and scaled without being painted again.</summary>
public sealed class CachedUiLayer : Component
{
    /// <summary>True if the object keeps its own textures while a group above it fades, instead of being painted on the group's single picture. The objects
    /// behind it then shine through, so use this only where it covers little.</summary>
    public bool StaysCachedWhileParentFades { get; set; }
}
