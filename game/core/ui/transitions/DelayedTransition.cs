namespace Vantor;

/// <summary>Base class of transitions that perform a single action after a delay, even if the object is inactive.</summary>
public abstract class DelayedTransition : BaseTransition
{
    public float enterDelay;
    public float exitDelay;

    /// <summary>Performs the transition's action after the delay. <see cref="BaseTransition.hasEntered"/> may have changed during the delay.</summary>
    public abstract void SetEvent();

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;

        hasEntered = doEnable;
        var delay = doEnable ? enterDelay : exitDelay;

        // started by the world, because a routine of this component would stop when the object becomes inactive
        World.Routines.Start(PerformLater(delay));
    }

    IEnumerator PerformLater(float seconds)
    {
        yield return new WaitSeconds(seconds);
        if (!IsDestroyed)
            SetEvent();
    }
}
