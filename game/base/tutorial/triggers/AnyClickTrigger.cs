namespace Vantor.Trigger;

public class AnyClickTrigger : CoroutineTrigger<AnyClickTriggerSettings>
{
    protected override IEnumerator WaitUntilFired()
    {
        if (triggerSettings.ignoresDoubleTap)
            yield return new WaitSeconds(UiInput.DoubleTapSeconds);

        yield return HelperCore.CheckAnyClick(null, triggerAudio: true);
    }
}
