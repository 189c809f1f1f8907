namespace Vantor.Trigger;

/// <summary>Base class for triggers that fire once, when a routine has ended.</summary>
public abstract class CoroutineTrigger<T> : TriggerEffect<T> where T : TriggerSettings
{
    Routine? routine;

    /// <summary>Returns a routine that waits for the event. The trigger fires when the routine has ended.</summary>
    protected abstract IEnumerator WaitUntilFired();

    public override void SetTrigger(Action callback)
    {
        base.SetTrigger(callback);
        routine = RoutineOwner.StartRoutine(WaitAndFire());
    }

    IEnumerator WaitAndFire()
    {
        yield return WaitUntilFired();
        FireTrigger();
    }

    public override void ReleaseTrigger() => routine?.Stop();
}
