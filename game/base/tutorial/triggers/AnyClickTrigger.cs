namespace Vantor.Trigger;

public class AnyClickTrigger : RoutineTrigger<AnyClickTriggerSettings>
{
    protected override IEnumerator Wait() => HelperCore.CheckAnyClick(null, triggerAudio: true);
}
