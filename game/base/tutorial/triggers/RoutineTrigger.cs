namespace Vantor.Trigger;

/// <summary>Base class for triggers that fire once, when a routine has ended.</summary>
public abstract class RoutineTrigger<T> : TriggerEffect<T> where T : TriggerSettings
{
    Routine? routine;

    protected abstract IEnumerator Wait();

    public override void SetTrigger(Action callback)
    {
        base.SetTrigger(callback);
        routine = Controller.StartRoutine(WaitAndFire());

        IEnumerator WaitAndFire()
        {
            yield return Wait();
            Trigger();
        }
    }

    public override void ReleaseTrigger() => routine?.Stop();
}
