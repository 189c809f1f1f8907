namespace Vantor.Audio;

/// <summary>The sound of some pages.</summary>
public class PageAudioData
{
    public List<string> pages = [];

    /// <summary>Also when the player comes from another of these pages.</summary>
    public bool canPlayAgain;

    public PlayAudioData audioData = new();
}
