namespace Vantor.Effects;

/// <summary>Base class for the settings of one effect that points the player at an object, such as an arrow.</summary>
public abstract class EffectSettingsBase
{
    public event Action? OnInitializeEffectEvent;

    public void OnInitializeEffect() => OnInitializeEffectEvent?.Invoke();

    /// <summary>Returns the template from which the effect is created.</summary>
    public abstract PooledTemplate<ObjectEffectBase> GetObjectEffect();

    /// <summary>Does nothing. Subclasses can override this method to choose the default template from which their effect is created.</summary>
    public virtual void ApplyDefaultAsset() { }
}
