namespace Vantor.Effects;

/// <summary>Settings of an effect that keeps another interface element at the target's position.</summary>
public class FollowEffectSettings : EffectSettings<FollowEffectSettings>
{
    public AnchoredRect? followObject;
    public TransformEffect transformEffect = new();

    public FollowEffectSettings() => effectPrefab = FollowObjectEffect.Template;

    public override string GetDefaultAssetName() => "FollowEffect";
}
