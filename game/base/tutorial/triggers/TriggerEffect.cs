namespace Vantor.Trigger;

/// <summary>Base class for triggers that are created from settings.</summary>
public abstract class TriggerEffect<T> : ITrigger where T : TriggerSettings
{
    Action? callback;

    protected T triggerSettings { get; private set; } = null!;

    /// <summary>The component that runs the trigger's routines.</summary>
    protected Component RoutineOwner => triggerSettings.references!.controller;

    protected SceneObject Target => triggerSettings.references!.target;

    public virtual ITrigger Initialize(T settings)
    {
        triggerSettings = settings;
        return this;
    }

    public virtual void SetTrigger(Action callback) => this.callback = callback;

    public abstract void ReleaseTrigger();

    protected void FireTrigger() => callback?.Invoke();
}
