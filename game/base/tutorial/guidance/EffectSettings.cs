namespace Vantor.Effects;

/// <summary>The settings of one kind of effect.</summary>
public abstract class EffectSettings<T> : EffectSettingsBase where T : EffectSettings<T>
{
    public Template<ObjectEffectBase> effectPrefab = null!;

    public override Template<ObjectEffectBase> GetObjectEffect() => effectPrefab;

    /// <summary>The name of the kind's usual template.</summary>
    public abstract string GetDefaultAssetName();
}
