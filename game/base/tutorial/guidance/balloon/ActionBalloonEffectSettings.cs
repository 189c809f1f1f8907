using Vantor.DialogSystem;

namespace Vantor.Effects;

/// <summary>Settings of a small speech balloon in which a character says something about a highlighted object.</summary>
public class ActionBalloonEffectSettings : EffectSettings<ActionBalloonEffectSettings>
{
    public CharacterType characterType = CharacterType.JARROD;

    /// <summary>True to keep the speech balloon beside the highlighted object, false to show it at <see cref="balloonPosition"/>.</summary>
    public bool followTarget = true;
    public BalloonPositionType balloonPosition = BalloonPositionType.MEDIUM_TOP;

    /// <summary>
    /// The speech balloon's position relative to the highlighted object. Null to choose the position where the balloon covers as little as possible.
    /// </summary>
    public TransformEffect? transformEffect;
    public LocalizedText dialogueText;

    public ActionBalloonEffectSettings() => effectPrefab = ActionBalloonObjectEffect.Template;

    public override string GetDefaultAssetName() => "ActionBalloonEffect";
}
