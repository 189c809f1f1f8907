namespace Vantor.Trigger;

public class PopupTrigger : EventTrigger<PageTriggerSettings, TriggerOpenPopup>
{
    protected override bool Matches(TriggerOpenPopup open) => open.targetPopup == triggerSettings.pageName;
}
