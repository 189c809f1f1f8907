namespace Oskel.UI;

/// <summary>Shows the topmost open popup, unless it belongs to another controller. When a popup closes, the one below it opens again.</summary>
public class UIPopupsController : UIBaseController
{
    protected override void AddEventListeners() => listeners
        .Add<TriggerOpenPopup>(_ => ShowTopPopup())
        .Add<TriggerClosePopup>(_ => ShowTopPopup());

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowTopPopup();
    }

    public override void GoToPage(string popup) => Send(new TriggerOpenPopup(popup));

    public override void GoToPreviousPage() => Send(new TriggerClosePopup());

    public override void ReturnFromFailedPage() => GoToPreviousPage();

    void ShowTopPopup()
    {
        var popup = GameData.Pages.GetCurrentPopup();

        // draws the popup in front of another one that closes at the same time. A page that is already open stays behind its popups, such as the store
        controlledPages.Find(page => !page.isPageEnabled && page.showOn.Contains(popup))?.Object.SetAsLastSibling();
        UpdatePages(popup);
    }
}
