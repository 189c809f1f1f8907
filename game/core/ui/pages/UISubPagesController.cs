namespace Oskel.UI;

/// <summary>Shows one sub-page at a time inside a page. While that page is closed, no sub-page can be opened.</summary>
public class UISubPagesController : UIBaseController
{
    public UIBasePage ownerPage = null!;
    public string defaultPage = "";
    public string? currentSubPage;
    public string wasOnSubPage = "";

    protected override void AddEventListeners() => listeners.Add<TriggerChangeSubPage>(ChangeSubPage);

    void ChangeSubPage(TriggerChangeSubPage change)
    {
        // ignores names of sub-pages that this page doesn't have, because they can belong to a popup over this page
        var doClose = change.subPageState == "";
        if (doClose || HasPage(change.subPageState))
            GoToPage(change.subPageState);
    }

    /// <summary>Shows a sub-page, unless the page that contains it is closed.</summary>
    public override void GoToPage(string subpage)
    {
        if (!ownerPage.isPageEnabled)
            return;

        wasOnSubPage = currentSubPage ?? "";
        currentSubPage = subpage;
        UpdatePages(subpage);
    }

    /// <summary>Closes the open sub-page. Must be called when the page that contains the sub-page closes.</summary>
    public void CloseSubPage()
    {
        currentSubPage = "";
        UpdatePages("");
    }

    public override void GoToPreviousPage() => GoToPage(wasOnSubPage);

    public void OpenDefaultPage() => GoToPage(defaultPage);
}
