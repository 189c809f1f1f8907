namespace Vantor.Trigger;

public class PageTrigger : MatchingEventTrigger<PageTriggerSettings, TriggerChangePage>
{
    protected override bool MatchesEvent(TriggerChangePage change) => change.pageState == triggerSettings.pageName;
}
