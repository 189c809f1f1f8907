namespace Vantor.DialogSystem;

/// <summary>One scene of a conversation.</summary>
public class DialogSettingsData
{
    /// <summary>A label.</summary>
    public string dialogueSettingsId = "New Dialog";
    public bool hideAllCharacters;

    /// <summary>Changed together.</summary>
    public CharacterDialogSettings[] dialogCharacters = [];

    /// <summary>Shown one after another.</summary>
    public BalloonSettingsData[] balloonSettings = [];

    /// <summary>Seconds before the scene.</summary>
    public float delayStart;

    /// <summary>Seconds after the scene.</summary>
    public float delayExit;
    public bool enableLetterbox = true;
    public bool enableFade = true;
}
