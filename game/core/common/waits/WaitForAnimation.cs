namespace Vantor.Utils;

/// <summary>Waits until an animation state has been played once.</summary>
public sealed class WaitForAnimation(Animator animator, string stateName, Func<bool>? interrupt = null) : IWaitCondition
{
    public bool ShouldKeepWaiting =>
        interrupt?.Invoke() != true && (animator.CurrentStateName != stateName || animator.NormalisedTime < 1);
}
