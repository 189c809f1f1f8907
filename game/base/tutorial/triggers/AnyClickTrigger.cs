namespace Vantor.Trigger;

public class AnyClickTrigger : RoutineTrigger<AnyClickTriggerSettings>
{
    protected override IEnumerator Wait()
    {
        if (triggerSettings.followsTap)
            yield return new WaitSeconds(Buttons.SecondTapSeconds);
        yield return HelperCore.CheckAnyClick(null, triggerAudio: true);
    }
}
