using Engine;

namespace Vantor.UI;

/// <summary>Starts an animation, unless one still runs.</summary>
public class TriggerAnimator : Component
{
    public string triggerAnimationName = "";
    public Animator animator = null!;

    string restingState = "";

    protected override void OnCreated() => restingState = animator.CurrentState;

    public void DoTriggerAnimator()
    {
        if (animator.CurrentState == restingState)
            animator.SetTrigger(triggerAnimationName);
    }
}
