namespace Engine;

/// <summary>Base class for the behaviour of a scene object. The world calls its On… methods. If one of
/// them throws, the error is logged and the game continues.</summary>
public abstract class Component : IDestroyable
{
    bool enabled = true;

    /// <summary>The object that this component belongs to.</summary>
    public SceneObject Object { get; internal set; } = null!;

    public World World => Object.World;

    /// <summary>The rectangle of this component's object. Throws if the object isn't part of the user interface.</summary>
    public AnchoredRect Rect => Object.Rect ?? throw new InvalidOperationException($"{Object} is no interface object");

    public bool IsDestroyed { get; private set; }

    /// <summary>True if the component is switched on. It works only while its object is active too.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;

            enabled = value;

            // a component without an object isn't added yet, and is started later
            if (Object is not null)
                World.UpdateActivity(this);
        }
    }

    /// <summary>True if the component is enabled and not destroyed, and its object is active.</summary>
    public bool IsActiveAndEnabled => enabled && !IsDestroyed && Object is { IsActiveInHierarchy: true };

    /// <summary>Components with lower numbers run their steps earlier. Components with equal numbers run in the order in which they were enabled.</summary>
    protected internal virtual int StepOrder => 0;

    /// <summary>Called once, when the object is active for the first time. If the object is already active when the component is added, this is called
    /// immediately, or at the end of a scope of <see cref="World.DelayComponentCreation"/>.</summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Called each time the component starts to work, because it was enabled or its object became active.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Called once, before the first <see cref="OnStep"/>.</summary>
    protected internal virtual void OnStarted() { }

    /// <summary>Called in each step while the component is enabled and its object is active.</summary>
    protected internal virtual void OnStep() { }

    /// <summary>Called in each step after <see cref="OnStep"/> of all components, after routines and after tweens.</summary>
    protected internal virtual void OnLateStep() { }

    /// <summary>Called each time the component stops working, because it was disabled or its object became inactive.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Called once when the component is destroyed, unless <see cref="OnCreated"/> was never called.</summary>
    protected internal virtual void OnDestroyed() { }

    /// <summary>Called when the window gets or loses the focus.</summary>
    protected internal virtual void OnFocus(bool hasFocus) { }

    /// <summary>Called when the window is minimised or restored.</summary>
    protected internal virtual void OnPause(bool isPaused) { }

    /// <summary>Called when the program ends.</summary>
    protected internal virtual void OnQuit() { }

    /// <summary>True once <see cref="OnCreated"/> was called.</summary>
    internal bool IsCreated { get; set; }

    /// <summary>True between <see cref="OnEnabled"/> and <see cref="OnDisabled"/>.</summary>
    internal bool IsWorking { get; set; }

    /// <summary>True once <see cref="OnStarted"/> was called.</summary>
    internal bool IsStarted { get; set; }

    /// <summary>True if this component begins to work at the end of a scope of <see cref="World.DelayComponentCreation"/>.</summary>
    internal bool WaitsForCreation { get; set; }

    /// <summary>Returns the first component of a type on the same object, or null.</summary>
    public T? Get<T>() where T : class => IsDestroyed ? null : Object.Get<T>();

    /// <summary>Destroys this component and removes it from its object.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;

        Object.Remove(this);
        DestroyInPlace();
    }

    /// <summary>Destroys this component, but leaves it in the list of its object.</summary>
    internal void DestroyInPlace()
    {
        if (IsDestroyed)
            return;

        World.StopForDestruction(this);
        IsDestroyed = true;
    }

    /// <summary>Starts a routine, which can run over many steps. It runs up to its first pause within this call, and stops when this component or its object is
    /// switched off.</summary>
    public Routine StartRoutine(IEnumerator steps) => World.Routines.Start(this, steps, name: null);

    /// <summary>Starts a routine under a name. If this component already runs a routine with the same name, that routine is stopped first.</summary>
    public Routine StartRoutine(string name, IEnumerator steps)
    {
        StopRoutine(name);
        return World.Routines.Start(this, steps, name);
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopRoutine(string name) => World.Routines.Stop(this, name);

    public void StopAllRoutines() => World.Routines.StopAll(this);

    /// <summary>Calls an action after some seconds of game time. Doesn't call it if this component or its object is switched off before, or if the returned
    /// routine is stopped.</summary>
    public Routine CallLater(float seconds, Action action)
    {
        return StartRoutine(WaitAndCall());

        IEnumerator WaitAndCall()
        {
            yield return new WaitSeconds(seconds);
            action();
        }
    }

    public override string ToString() => $"{GetType().Name} of {Object}";
}
