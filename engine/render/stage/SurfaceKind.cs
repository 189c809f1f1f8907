namespace Engine;

/// <summary>The effects that a surface needs besides light and shadow. Each kind has a shader of its own, so that simple surfaces are drawn
/// quickly.</summary>
public enum SurfaceKind
{
    Plain,
    Spotted,

    /// <summary>Has water on at least some of it, and may also be spotted.</summary>
    Water,

    /// <summary>Partly transparent, and therefore drawn last.</summary>
    Soft,
}
