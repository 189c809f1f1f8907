namespace Vantor.Trigger;

public class GameEventTrigger : RoutineTrigger<GameEventTriggerSettings>
{
    protected override IEnumerator Wait()
    {
        var wait = GameEventTypes.WaitFor(triggerSettings.typeGameEventName);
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
