namespace Engine;

/// <summary>A component that gives its object the size that its content needs.</summary>
public sealed class AutoSize : Component
{
    public bool FitsWidthToContent { get; set; }
    public bool FitsHeightToContent { get; set; }
}
