namespace Vantor.Effects;

/// <summary>
/// Shows effects that point the player at objects. They start when ShowEffects is called or, if onAwake is true, together with this component.
/// </summary>
public class ObjectEffectMonoBehaviour : Component
{
    /// <summary>True to show the effects as soon as this component starts.</summary>
    public bool onAwake;
    public TargetObjectsSettings targetObjectsSettings = new();

    /// <summary>Called when the effects that <see cref="ShowEffects"/> has started have ended.</summary>
    public CallbackList OnEndEffectEvent = new();

    TriggerObjectEffect? triggerObjectEffect;

    protected override void OnStarted()
    {
        if (onAwake)
            ShowEffects();
    }

    protected override void OnDestroyed() => RemoveEffects();

    public TriggerObjectEffect ShowEffects()
    {
        RemoveEffects();
        var request = triggerObjectEffect = new TriggerObjectEffect(targetObjectsSettings, OnEndEffect);
        request.DispatchEvent();
        return request;
    }

    public void RemoveEffects()
    {
        if (triggerObjectEffect is { } request)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerRemoveObjectEffect(request.targetObjectsSettings));
        triggerObjectEffect = null;
    }

    void OnEndEffect()
    {
        triggerObjectEffect = null;
        OnEndEffectEvent.Invoke();
    }
}
