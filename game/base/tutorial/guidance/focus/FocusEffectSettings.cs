namespace Vantor.Effects;

/// <summary>A soft light on the target, and dark around it.</summary>
public class FocusEffectSettings : EffectSettings<FocusEffectSettings>
{
    /// <summary>In sizes of the target.</summary>
    public Vector2 size = Vector2.One;
    public bool overrideSprite;
    public Picture? sprite;

    public FocusEffectSettings() => effectPrefab = FocusObjectEffect.Template;

    public override string GetDefaultAssetName() => "FocusEffect";
}
