namespace Vantor.DialogSystem;

/// <summary>One change of a portrait.</summary>
public class CharacterDialogSettings
{
    public CharacterType characterType = CharacterType.JARROD;
    public ExpressionType expressionType = ExpressionType.NONE;
    public CharacterTransitionType transitionType;

    /// <summary>Seconds before it shows.</summary>
    public float delayToShow;

    /// <summary>Seconds from one face to the other.</summary>
    public float transitionTime = 1;
    public AnimationSettings[] showAnimation = [new()];
    public AnimationSettings[] hideAnimation = [new() { animationType = AnimationType.OUT_SCREEN }];
    public CharacterPositionType characterPositionType = CharacterPositionType.DOWN_LEFT;
    public Vector2 offset;
    public Vector2 scale = Vector2.One;
}
