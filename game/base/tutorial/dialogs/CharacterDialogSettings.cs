namespace Vantor.DialogSystem;

/// <summary>The settings for showing, hiding or moving one character's portrait.</summary>
public class CharacterDialogSettings
{
    public CharacterType characterType = CharacterType.JARROD;
    public ExpressionType expressionType = ExpressionType.NONE;
    public CharacterTransitionType transitionType;

    /// <summary>The delay in seconds before the portrait is shown.</summary>
    public float delayToShow;

    /// <summary>The seconds in which the portrait moves to its new position and size.</summary>
    public float transitionTime = 1;
    public AnimationSettings[] showAnimation = [new()];
    public AnimationSettings[] hideAnimation = [new() { animationType = AnimationType.OUT_SCREEN }];
    public CharacterPositionType characterPositionType = CharacterPositionType.DOWN_LEFT;
    public Vector2 offset;
    public Vector2 scale = Vector2.One;
}
