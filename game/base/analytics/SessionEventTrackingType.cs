namespace Vantor;

/// <summary>Tells whether the game session pauses, resumes or ends.</summary>
public enum SessionEventTrackingType
{
    Pause = 0,
    Resume = 1,
    Quit = 2,
}
