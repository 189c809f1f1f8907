namespace Engine.Platform;

/// <summary>What a program for surfaces has to do beyond light and shadow.</summary>
enum SurfaceKind
{
    Plain,
    Spotted,

    /// <summary>Lets what lies behind shine through.</summary>
    Soft,
}
