namespace Vantor;

/// <summary>A change of the session's state.</summary>
public enum SessionEventTrackingType
{
    Pause = 0,
    Resume = 1,
    Quit = 2,
}
