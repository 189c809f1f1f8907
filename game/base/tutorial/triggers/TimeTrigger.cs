namespace Vantor.Trigger;

public class TimeTrigger : RoutineTrigger<TimeTriggerSettings>
{
    protected override IEnumerator Wait()
    {
        yield return new WaitSeconds(triggerSettings.time);
    }
}
