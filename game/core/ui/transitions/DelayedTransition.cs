namespace Vantor;

/// <summary>Does one thing some time after it was asked to show or hide, whether its object is on or not.</summary>
public abstract class DelayedTransition : BaseTransition
{
    public float enterDelay;
    public float exitDelay;

    /// <summary>The delayed step; it looks anew whether the element is shown by then.</summary>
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
