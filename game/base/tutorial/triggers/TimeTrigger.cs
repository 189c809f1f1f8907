namespace Vantor.Trigger;

public class TimeTrigger : CoroutineTrigger<TimeTriggerSettings>
{
    protected override IEnumerator WaitUntilFired()
    {
        yield return new WaitSeconds(triggerSettings.time);
    }
}
