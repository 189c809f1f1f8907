namespace Vantor.Audio;

/// <summary>A sound that belongs to certain pages.</summary>
public class PageAudioData
{
    public List<string> pages = [];

    /// <summary>True if the sound starts again even if the previous page had it too.</summary>
    public bool canPlayAgain;

    public PlayAudioData audioData = new();
}
