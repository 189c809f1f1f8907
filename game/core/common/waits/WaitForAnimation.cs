namespace Vantor.Utils;

/// <summary>Waits until an animation state has been played once.</summary>
/// <param name="interrupt">Checked in each frame. The wait ends early when it returns true.</param>
public sealed class WaitForAnimation(Animator animator, string stateName, Func<bool>? interrupt = null) : IWaitCondition
{
    public bool ShouldKeepWaiting
    {
        get
        {
            var isInterrupted = interrupt?.Invoke() == true;
            var hasPlayedOnce = animator.CurrentStateName == stateName && animator.NormalisedTime >= 1;
            return !isInterrupted && !hasPlayedOnce;
        }
    }
}
