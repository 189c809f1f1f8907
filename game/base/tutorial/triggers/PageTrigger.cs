namespace Vantor.Trigger;

public class PageTrigger : EventTrigger<PageTriggerSettings, TriggerChangePage>
{
    protected override bool Matches(TriggerChangePage change) => change.pageState == triggerSettings.pageName;
}
