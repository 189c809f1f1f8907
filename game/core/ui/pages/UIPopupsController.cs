namespace Oskel.UI;

/// <summary>Shows the popup that lies on top in the record of the screen, if it is one of its own. A covered one opens again when it is uncovered.</summary>
public class UIPopupsController : UIBaseController
{
    protected override void AddEventListeners() => listeners.Add<TriggerOpenPopup>(_ => ShowTop()).Add<TriggerClosePopup>(_ => ShowTop());

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowTop();
    }

    public override void GoToPage(string popup) => Send(new TriggerOpenPopup(popup));

    public override void GoToPreviousPage() => Send(new TriggerClosePopup());

    public override void LeadBack() => GoToPreviousPage();

    void ShowTop() => Announce(Containers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup());
}
