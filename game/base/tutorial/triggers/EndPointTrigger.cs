namespace Vantor.Trigger;

public class EndPointTrigger : MatchingEventTrigger<EndPointTriggerSettings, OnWebRequestCompleted>
{
    protected override bool MatchesEvent(OnWebRequestCompleted completed) => triggerSettings.endpointType.Contains(completed.endpoint);
}
