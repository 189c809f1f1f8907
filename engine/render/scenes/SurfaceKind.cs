namespace Engine;

/// <summary>The effects that a surface needs besides light and shadow. Each kind has a shader of its own, so that simple surfaces are drawn
/// quickly.</summary>
public enum SurfaceKind
{
    Plain,
    Spotted,

    /// <summary>A surface that is at least partly water. Its other parts may have spots of dirt.</summary>
    Water,

    /// <summary>A partly transparent surface, such as smoke. It is drawn after all others.</summary>
    Soft,
}
