using Vantor.DialogSystem;

namespace Vantor.Effects;

/// <summary>Settings of a small speech balloon in which a character says something about the target.</summary>
public class ActionBalloonEffectSettings : EffectSettings<ActionBalloonEffectSettings>
{
    public CharacterType characterType = CharacterType.JARROD;

    /// <summary>True to keep the balloon at the target, false to show it at <see cref="balloonPosition"/>.</summary>
    public bool followTarget = true;
    public BalloonPositionType balloonPosition = BalloonPositionType.MEDIUM_TOP;

    /// <summary>Where the balloon is placed on the target. Null to choose the position that hides least.</summary>
    public TransformEffect? transformEffect;
    public LocalizedText dialogueText;

    public ActionBalloonEffectSettings() => effectPrefab = ActionBalloonObjectEffect.Template;

    public override string GetDefaultAssetName() => "ActionBalloonEffect";
}
