using Engine;

namespace Vantor;

/// <summary>Starts an animation again, unless it is running.</summary>
public class TriggerAnimator : Component
{
    public string triggerAnimationName = "";
    public Animator animator = null!;

    string stoppedState = "";

    protected override void OnCreated() => stoppedState = animator.CurrentState;

    public void DoTriggerAnimator()
    {
        if (animator.CurrentState == stoppedState)
            animator.SetTrigger(triggerAnimationName);
    }
}

/// <summary>Tells the layout's callbacks what a finger does with its object.</summary>
public class TriggerEvents : Component, IPressable, IClickable
{
    public CallbackList OnPointerDownEvent = new();
    public CallbackList OnPointerUpEvent = new();
    public CallbackList OnClickEvent = new();

    void IPressable.OnPress(Pointer pointer) => OnPointerDownEvent.Invoke();

    void IPressable.OnRelease(Pointer pointer, bool cancelled) => OnPointerUpEvent.Invoke();

    void IClickable.OnClick(Pointer pointer) => OnClickEvent.Invoke();
}

/// <summary>Calls one of several callbacks by its number: for the marks of an animation.</summary>
public class TriggerIndexedEvent : Component
{
    public CallbackList?[] triggerEvent = [];

    public void Trigger(int index) => triggerEvent[index]?.Invoke();
}

/// <summary>Leaves out what a platform can't do.</summary>
public class DisableOnPlatform : Component
{
    /// <summary>Its own object unless the layout names another.</summary>
    public SceneObject? target;

    public bool disableOnAndroid;
    public bool disableOnIOS;

    protected override void OnStarted()
    {
        if ((disableOnAndroid && OperatingSystem.IsAndroid()) || (disableOnIOS && OperatingSystem.IsIOS()))
            (target ?? Object).SetActive(false);
    }
}

/// <summary>Stands only in the workshop, never in the game.</summary>
public class DisableWhenNotDebug : Component
{
    protected override void OnStarted() => Object.SetActive(false);
}
