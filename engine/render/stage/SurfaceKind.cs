namespace Engine;

/// <summary>What drawing a surface takes beyond light and shadow. What is dear is spared to all others.</summary>
public enum SurfaceKind
{
    Plain,
    Spotted,

    /// <summary>Light plays on some of it; it may be spotted as well.</summary>
    Water,

    /// <summary>Lets what lies behind shine through; it is drawn last.</summary>
    Soft,
}
