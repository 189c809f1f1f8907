namespace Engine;

/// <summary>Gives its object the size that its content likes.</summary>
public sealed class FitSize : Component
{
    public bool Width { get; set; }
    public bool Height { get; set; }
}
