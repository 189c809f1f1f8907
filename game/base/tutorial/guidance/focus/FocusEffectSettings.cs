namespace Vantor.Effects;

/// <summary>Settings of a spotlight on an object, with the rest of the screen darkened.</summary>
public class FocusEffectSettings : EffectSettings<FocusEffectSettings>
{
    /// <summary>The size of the spotlight, as a multiple of the size of the object in it.</summary>
    public Vector2 size = Vector2.One;

    /// <summary>True to use <see cref="sprite"/> as the picture of the spotlight, instead of the default one.</summary>
    public bool overrideSprite;
    public Picture? sprite;

    public FocusEffectSettings() => effectPrefab = FocusObjectEffect.Template;

    public override string GetDefaultAssetName() => "FocusEffect";
}
