using Vantor.DialogSystem;

namespace Vantor.Effects;

/// <summary>A small balloon in which one of the game's people says a sentence about the target.</summary>
public class ActionBalloonEffectSettings : EffectSettings<ActionBalloonEffectSettings>
{
    public CharacterType characterType = CharacterType.JARROD;

    /// <summary>It stays with the target; else it stands in one of the fixed places.</summary>
    public bool followTarget = true;
    public BalloonPositionType balloonPosition = BalloonPositionType.MEDIUM_TOP;

    /// <summary>Where on the target it sits. Without it, it looks for the side with the most room and covers nothing of the target.</summary>
    public TransformEffect? transformEffect;
    public LocalizedText dialogueText;

    public ActionBalloonEffectSettings() => effectPrefab = ActionBalloonObjectEffect.Template;

    public override string GetDefaultAssetName() => "ActionBalloonEffect";
}
