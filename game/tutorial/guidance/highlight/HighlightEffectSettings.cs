namespace Vantor.Effects;

/// <summary>Settings of the effect that draws an interface element above the darkened screen.</summary>
public class HighlightEffectSettings : EffectSettings<HighlightEffectSettings>
{
    public HighlightEffectSettings() => effectPrefab = HighlightObjectEffect.Template;

    public override string GetDefaultAssetName() => "HighlightEffect";
}
