namespace Vantor.Effects;

/// <summary>Lifts an element of the interface out of the dark.</summary>
public class HighlightEffectSettings : EffectSettings<HighlightEffectSettings>
{
    public HighlightEffectSettings() => effectPrefab = HighlightObjectEffect.Template;

    public override string GetDefaultAssetName() => "HighlightEffect";
}
