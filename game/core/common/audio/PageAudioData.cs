namespace Vantor.Audio;

/// <summary>A sound that belongs to certain pages.</summary>
public class PageAudioData
{
    public List<string> pages = [];

    /// <summary>True if the sound starts again when the player comes from a page that has the same sound.</summary>
    public bool canPlayAgain;

    public PlayAudioData audioData = new();
}
