namespace Vantor.Effects;

/// <summary>Base class for the settings of one effect on a target.</summary>
public abstract class EffectSettingsBase
{
    public event Action? OnInitializeEffectEvent;

    public void OnInitializeEffect() => OnInitializeEffectEvent?.Invoke();

    /// <summary>Returns the template from which the effect is created.</summary>
    public abstract PooledTemplate<ObjectEffectBase> GetObjectEffect();

    /// <summary>Sets the effect's default template, if it has one.</summary>
    public virtual void ApplyDefaultAsset() { }
}
