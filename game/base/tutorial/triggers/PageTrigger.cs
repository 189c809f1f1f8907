namespace Vantor.Trigger;

public class PageTrigger : EventTrigger<PageTriggerSettings, TriggerChangePage>
{
    protected override bool MatchesEvent(TriggerChangePage change) => change.pageState == triggerSettings.pageName;
}
