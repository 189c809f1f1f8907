namespace Vantor.DialogSystem;

/// <summary>The settings for showing, hiding or moving one character's portrait.</summary>
public class CharacterDialogSettings
{
    public CharacterType characterType = CharacterType.JARROD;
    public ExpressionType expressionType = ExpressionType.NONE;
    public CharacterTransitionType transitionType;

    /// <summary>Seconds before the portrait is shown.</summary>
    public float delayToShow;

    /// <summary>Seconds that the movement to the new place and size takes.</summary>
    public float transitionTime = 1;
    public AnimationSettings[] showAnimation = [new()];
    public AnimationSettings[] hideAnimation = [new() { animationType = AnimationType.OUT_SCREEN }];
    public CharacterPositionType characterPositionType = CharacterPositionType.DOWN_LEFT;
    public Vector2 offset;
    public Vector2 scale = Vector2.One;
}
