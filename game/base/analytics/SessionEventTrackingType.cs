namespace Vantor;

/// <summary>What happened to the session.</summary>
public enum SessionEventTrackingType
{
    Pause = 0,
    Resume = 1,
    Quit = 2,
}
