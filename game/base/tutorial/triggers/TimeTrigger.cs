namespace Vantor.Trigger;

public class TimeTrigger : RoutineTrigger<TimeTriggerSettings>
{
    protected override IEnumerator WaitUntilFired()
    {
        yield return new WaitSeconds(triggerSettings.time);
    }
}
