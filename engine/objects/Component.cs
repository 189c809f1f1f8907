namespace Engine;

/// <summary>A behaviour of one scene object. The world calls the callbacks; a failure in one is logged and ends only that call.</summary>
public abstract class Component : ILifetime
{
    bool enabled = true;

    /// <summary>The object that this component belongs to.</summary>
    public SceneObject Object { get; internal set; } = null!;

    public World World => Object.World;

    /// <summary>The rectangle of an interface object.</summary>
    public Rect Rect => Object.Rect ?? throw new InvalidOperationException($"{Object} is no interface object");

    public bool IsDestroyed { get; private set; }

    /// <summary>Its own switch.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (Object is not null)
                World.Begin(this);
        }
    }

    /// <summary>Whether it works right now: enabled, on an active object, not destroyed.</summary>
    public bool IsActiveAndEnabled => enabled && !IsDestroyed && Object is { ActiveInHierarchy: true };

    /// <summary>Components with a lower number have their step earlier; equal ones in the order in which they were enabled.</summary>
    protected internal virtual int StepOrder => 0;

    /// <summary>Once, when its object is active for the first time; a component that is added to an active object hears it inside that call.</summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Each time it begins to work.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Once, before its first step.</summary>
    protected internal virtual void OnStarted() { }

    /// <summary>Each step while it works.</summary>
    protected internal virtual void OnStep() { }

    /// <summary>Each step, after everything else of the step.</summary>
    protected internal virtual void OnLateStep() { }

    /// <summary>Each time it stops working.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Once, at its end; never for one that was not created.</summary>
    protected internal virtual void OnDestroyed() { }

    /// <summary>When the window gets or loses the focus.</summary>
    protected internal virtual void OnFocus(bool hasFocus) { }

    /// <summary>When the window is minimised or comes back.</summary>
    protected internal virtual void OnPause(bool isPaused) { }

    /// <summary>When the game ends.</summary>
    protected internal virtual void OnQuit() { }

    internal bool IsCreated { get; set; }
    internal bool IsWorking { get; set; }
    internal bool IsStarted { get; set; }
    internal bool IsQueued { get; set; }

    public T? Get<T>() where T : class => IsDestroyed ? null : Object.Get<T>();

    /// <summary>Takes this component off its object.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        Object.Remove(this);
        End();
    }

    internal void End()
    {
        if (IsDestroyed)
            return;
        World.End(this);
        IsDestroyed = true;
    }

    /// <summary>Starts a routine that lives as long as this component works; its first part runs inside this call.</summary>
    public Routine StartRoutine(IEnumerator steps) => World.Routines.Start(this, steps, null);

    /// <summary>Starts a routine under a name; one that runs under it already is stopped.</summary>
    public Routine StartRoutine(string name, IEnumerator steps)
    {
        StopRoutine(name);
        return World.Routines.Start(this, steps, name);
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopRoutine(string name) => World.Routines.Stop(this, name);

    public void StopAllRoutines() => World.Routines.StopAll(this);

    /// <summary>Calls an action after some scaled seconds, unless this component stops working or the routine is stopped.</summary>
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
