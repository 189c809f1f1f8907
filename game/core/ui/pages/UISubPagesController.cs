namespace Oskel.UI;

/// <summary>Shows one sub-page at a time inside a page; while that page is closed it ignores every request.</summary>
public class UISubPagesController : UIBaseController
{
    public UIBasePage ownerPage = null!;
    public string defaultPage = "";
    public string? currentSubPage;
    public string wasOnSubPage = "";

    protected override void AddEventListeners() => listeners.Add<TriggerChangeSubPage>(change =>
    {
        // a popup over this page may have sub-pages of its own
        if (change.subPageState.Length == 0 || Knows(change.subPageState))
            GoToPage(change.subPageState);
    });

    public override void GoToPage(string subpage)
    {
        if (!ownerPage.isPageEnabled)
            return;
        (wasOnSubPage, currentSubPage) = (currentSubPage ?? "", subpage);
        Announce(subpage);
    }

    /// <summary>Closes the sub-page that is open. Its page calls this when it closes itself.</summary>
    public void Leave()
    {
        currentSubPage = "";
        Announce("");
    }

    public override void GoToPreviousPage() => GoToPage(wasOnSubPage);

    public void OpenDefaultPage() => GoToPage(defaultPage);
}
