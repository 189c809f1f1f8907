namespace Oskel.Transition;

/// <summary>Shows and hides an element, with or without animation.</summary>
public abstract class BaseTransition : Component
{
    /// <summary>True if the element is shown. For elements that start hidden, call <see cref="SetState"/> with false.</summary>
    public bool hasEntered = true;

    /// <summary>True if the element is shown with animation each time this component is enabled.</summary>
    public bool doOnStart;

    protected override void OnEnabled()
    {
        if (doOnStart)
            DoTween(true);
    }

    /// <summary>Shows or hides the element immediately.</summary>
    public virtual void SetState(bool doEnable) => hasEntered = doEnable;

    /// <summary>Shows or hides the element with animation.</summary>
    public virtual void DoTween(bool doEnable) => hasEntered = doEnable;

    /// <summary>Shows the element with animation.</summary>
    public void Show() => DoTween(true);

    /// <summary>Hides the element with animation.</summary>
    public void Hide() => DoTween(false);

    /// <summary>Ends a running animation at once, for example because something still covers the element.</summary>
    public virtual void SkipAnimation() { }

    public virtual void ToggleState() { }

    public void SetTransitionOn() => SetState(true);

    public void SetTransitionOff() => SetState(false);

    /// <summary>Activates an element that is about to grow.</summary>
    protected static void ActivateAtCurrentScale(SceneObject element)
    {
        // some buttons set their normal scale when they are activated
        var currentScale = element.LocalScale;
        element.SetActive(true);
        element.LocalScale = currentScale;
    }
}
