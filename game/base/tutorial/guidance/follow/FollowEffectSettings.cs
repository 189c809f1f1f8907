namespace Vantor.Effects;

/// <summary>Settings of an effect that keeps an interface element at the position of another object.</summary>
public class FollowEffectSettings : EffectSettings<FollowEffectSettings>
{
    /// <summary>The interface element that follows the other object.</summary>
    public AnchoredRect? followObject;
    public TransformEffect transformEffect = new();

    public FollowEffectSettings() => effectPrefab = FollowObjectEffect.Template;

    public override string GetDefaultAssetName() => "FollowEffect";
}
