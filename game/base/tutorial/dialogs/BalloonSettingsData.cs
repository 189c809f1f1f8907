namespace Vantor.DialogSystem;

/// <summary>The settings of one speech balloon, and the lines that it shows.</summary>
public class BalloonSettingsData
{
    /// <summary>The character who speaks.</summary>
    public CharacterType targetCharacter;
    public BalloonType ballonType;
    public BalloonPositionType balloonPosition;
    public Vector2 offset;
    public Vector2 scale = Vector2.One;
    public bool overrideSizeDelta;
    public Vector2 sizeDelta = new(200);
    public Dialogue[] dialogues = [];
}
