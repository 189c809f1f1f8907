namespace Vantor.Utils;

/// <summary>Waits until an animation state has been played once.</summary>
public sealed class WaitForAnimation(Animator animator, string stateName, Func<bool>? interrupt = null) : IWait
{
    public bool ShouldKeepWaiting =>
        interrupt?.Invoke() != true && (animator.CurrentState != stateName || animator.NormalisedTime < 1);
}
