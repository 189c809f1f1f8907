namespace Vantor.Effects;

/// <summary>Settings of an effect that moves a given interface element along with the target.</summary>
public class FollowEffectSettings : EffectSettings<FollowEffectSettings>
{
    public Rect? followObject;
    public TransformEffect transformEffect = new();

    public FollowEffectSettings() => effectPrefab = FollowObjectEffect.Template;

    public override string GetDefaultAssetName() => "FollowEffect";
}
