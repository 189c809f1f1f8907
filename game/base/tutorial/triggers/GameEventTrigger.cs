namespace Vantor.Trigger;

public class GameEventTrigger : CoroutineTrigger<GameEventTriggerSettings>
{
    protected override IEnumerator WaitUntilFired()
    {
        var wait = GameEventTypes.CreateEventWait(triggerSettings.typeGameEventName);
        try
        {
            yield return wait;
        }
        finally
        {
            wait.Cancel();
        }
    }
}
