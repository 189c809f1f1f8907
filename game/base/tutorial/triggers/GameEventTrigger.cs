namespace Vantor.Trigger;

public class GameEventTrigger : RoutineTrigger<GameEventTriggerSettings>
{
    protected override IEnumerator WaitUntilFired()
    {
        var wait = GameEventTypes.WaitForNextEvent(triggerSettings.typeGameEventName);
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
