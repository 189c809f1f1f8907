namespace Engine;

/// <summary>How detailed the 3D picture is, and so how much work it takes.</summary>
public enum RenderQuality
{
    /// <summary>For machines without a graphics card, on which the processor draws.</summary>
    Low,
    Middle,
    High,
}
