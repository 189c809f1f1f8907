namespace Vantor.Trigger;

public class PopupTrigger : MatchingEventTrigger<PageTriggerSettings, TriggerOpenPopup>
{
    protected override bool MatchesEvent(TriggerOpenPopup open) => open.targetPopup == triggerSettings.pageName;
}
