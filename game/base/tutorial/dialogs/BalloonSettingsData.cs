namespace Vantor.DialogSystem;

/// <summary>One balloon and its lines.</summary>
public class BalloonSettingsData
{
    /// <summary>Who speaks.</summary>
    public CharacterType targetCharacter;
    public BalloonType ballonType;
    public BalloonPositionType balloonPosition;
    public Vector2 offset;
    public Vector2 scale = Vector2.One;
    public bool overrideSizeDelta;
    public Vector2 sizeDelta = new(200);
    public Dialogue[] dialogues = [];
}
