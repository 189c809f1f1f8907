namespace Engine;

/// <summary>A component that gives its object the size that its content needs.</summary>
public sealed class AutoSize : Component
{
    public bool AdaptsWidth { get; set; }
    public bool AdaptsHeight { get; set; }
}
