namespace Engine;

/// <summary>How much work the picture may make.</summary>
public enum Quality
{
    /// <summary>For machines whose processor draws.</summary>
    Low,
    Middle,
    High,
}
