namespace Vantor;

/// <summary>Base class of transitions that do a single thing after a delay, even if the object is inactive.</summary>
public abstract class DelayedTransition : BaseTransition
{
    public float enterDelay;
    public float exitDelay;

    /// <summary>Called after the delay. Check <see cref="BaseTransition.hasEntered"/> here, because it may have changed meanwhile.</summary>
    public abstract void SetEvent();

    public override void DoTween(bool doEnable)
    {
        if (doEnable == hasEntered)
            return;
        hasEntered = doEnable;
        World.Routines.Start(Wait(doEnable ? enterDelay : exitDelay));

        IEnumerator Wait(float seconds)
        {
            yield return new WaitSeconds(seconds);
            if (!IsDestroyed)
                SetEvent();
        }
    }
}
