namespace Engine;

/// <summary>A component that gives its object the size that its content needs.</summary>
public sealed class AutoSize : Component
{
    public bool FitsWidth { get; set; }
    public bool FitsHeight { get; set; }
}
