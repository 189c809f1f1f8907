namespace Vantor.Effects;

/// <summary>Base class for the settings of one kind of effect, with the template from which the effect is created.</summary>
public abstract class EffectSettings<T> : EffectSettingsBase where T : EffectSettings<T>
{
    public PooledTemplate<ObjectEffectBase> effectPrefab = null!;

    public override PooledTemplate<ObjectEffectBase> GetObjectEffect() => effectPrefab;

    /// <summary>Returns the name of the effect's default template.</summary>
    public abstract string GetDefaultAssetName();
}
