namespace Vantor.Trigger;

/// <summary>Base class for triggers that are created from settings.</summary>
public abstract class TriggerEffect<T> : ITrigger where T : TriggerSettings
{
    Action? callback;

    protected T triggerSettings { get; private set; } = null!;

    /// <summary>The component that runs the trigger's routines.</summary>
    protected Component RoutineOwner => triggerSettings.references!.controller;

    /// <summary>The object that the trigger observes.</summary>
    protected SceneObject Target => triggerSettings.references!.target;

    /// <summary>Must be called once, before <see cref="SetTrigger"/>.</summary>
    public virtual ITrigger Initialize(T settings)
    {
        triggerSettings = settings;
        return this;
    }

    public virtual void SetTrigger(Action callback) => this.callback = callback;

    public abstract void ReleaseTrigger();

    /// <summary>Subclasses call this when the event has happened for which the trigger waits.</summary>
    protected void FireTrigger() => callback?.Invoke();
}
