namespace Vantor.Effects;

/// <summary>What one effect on a target is told.</summary>
public abstract class EffectSettingsBase
{
    public event Action? OnInitializeEffectEvent;

    public void OnInitializeEffect() => OnInitializeEffectEvent?.Invoke();
}
