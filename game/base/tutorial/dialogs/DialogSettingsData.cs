namespace Vantor.DialogSystem;

/// <summary>One scene of a scripted conversation. First, the characters' portraits appear, move or disappear; then speech balloons are shown.</summary>
public class DialogSettingsData
{
    /// <summary>A name that only helps developers. The game doesn't use it.</summary>
    public string dialogueSettingsId = "New Dialog";
    public bool hideAllCharacters;

    /// <summary>The portraits that change when the scene starts, all at the same time.</summary>
    public CharacterDialogSettings[] dialogCharacters = [];

    /// <summary>The speech balloons of this scene, shown one after another.</summary>
    public BalloonSettingsData[] balloonSettings = [];

    /// <summary>The delay in seconds before this part of the conversation starts.</summary>
    public float delayStart;

    /// <summary>The delay in seconds after this part of the conversation has ended.</summary>
    public float delayExit;
    public bool enableLetterbox = true;
    public bool enableFade = true;
}
