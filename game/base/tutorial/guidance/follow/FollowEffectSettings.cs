namespace Vantor.Effects;

/// <summary>Carries an element of the interface along with the target.</summary>
public class FollowEffectSettings : EffectSettings<FollowEffectSettings>
{
    public Rect? followObject;
    public TransformEffect transformEffect = new();

    public FollowEffectSettings() => effectPrefab = FollowObjectEffect.Template;

    public override string GetDefaultAssetName() => "FollowEffect";
}
