namespace Vantor.Effects;

/// <summary>What one effect on a target is told.</summary>
public abstract class EffectSettingsBase
{
    public event Action? OnInitializeEffectEvent;

    public void OnInitializeEffect() => OnInitializeEffectEvent?.Invoke();

    /// <summary>What the effect is built from.</summary>
    public abstract Template<ObjectEffectBase> GetObjectEffect();

    /// <summary>A kind that has a template of its own takes it here.</summary>
    public virtual void ApplyDefaultAsset() { }
}
