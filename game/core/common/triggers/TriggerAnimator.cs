namespace Vantor;

/// <summary>Starts an animation, unless it is already running.</summary>
public class TriggerAnimator : Component
{
    public string triggerAnimationName = "";
    public Animator animator = null!;

    string stoppedState = "";

    protected override void OnCreated() => stoppedState = animator.CurrentStateName;

    public void DoTriggerAnimator()
    {
        if (animator.CurrentStateName == stoppedState)
            animator.SetTrigger(triggerAnimationName);
    }
}
