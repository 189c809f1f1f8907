namespace Oskel.Transition;

/// <summary>Shows and hides one element, at once or animated.</summary>
public abstract class BaseTransition : Component
{
    /// <summary>Whether the element is shown. What starts hidden is told so with <see cref="SetState"/>.</summary>
    public bool hasEntered = true;

    /// <summary>Asks for an animated show each time the transition is enabled.</summary>
    public bool doOnStart;

    protected override void OnEnabled()
    {
        if (doOnStart)
            DoTween(true);
    }

    /// <summary>Shows or hides the element at once.</summary>
    public virtual void SetState(bool doEnable) => hasEntered = doEnable;

    /// <summary>Shows or hides the element animated.</summary>
    public virtual void DoTween(bool doEnable) => hasEntered = doEnable;

    public virtual void ToggleState() { }

    public void SetTransitionOn() => SetState(true);

    public void SetTransitionOff() => SetState(false);
}
