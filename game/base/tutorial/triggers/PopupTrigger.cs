namespace Vantor.Trigger;

public class PopupTrigger : EventTrigger<PageTriggerSettings, TriggerOpenPopup>
{
    protected override bool MatchesEvent(TriggerOpenPopup open) => open.targetPopup == triggerSettings.pageName;
}
