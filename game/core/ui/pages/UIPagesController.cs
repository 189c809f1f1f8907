namespace Oskel.UI;

/// <summary>Shows one page at a time, and remembers the previous one.</summary>
public class UIPagesController : UIBaseController
{
    public string? currentPage;
    public string wasOnPage = "";

    /// <summary>The last page that could not be shown.</summary>
    string? failedPage;

    protected override void AddEventListeners() => listeners
        .Add<TriggerChangePage>(change => GoToPage(change.pageState))
        .Add<TriggerGoToPreviousPage>(_ => GoToPage(wasOnPage));

    /// <summary>Shows a page without informing other listeners.</summary>
    public override void GoToPage(string page)
    {
        wasOnPage = currentPage ?? "";
        currentPage = page;
        UpdatePages(page);
    }

    public override void GoToPreviousPage() => ChangePage(wasOnPage);

    /// <summary>Opens the page that another controller shows.</summary>
    public void ShowSamePageAs(UIPagesController other)
    {
        currentPage = other.currentPage;
        wasOnPage = other.wasOnPage;
        UpdatePages(currentPage ?? "");
    }

    /// <summary>Returns to the previous page. If that one couldn't be shown either, no page is opened, to prevent an endless loop.</summary>
    public override void ReturnFromFailedPage()
    {
        var hasPreviousPageFailed = wasOnPage == failedPage;
        var pageToOpen = hasPreviousPageFailed ? "" : wasOnPage;
        failedPage = currentPage;
        ChangePage(pageToOpen);
        Send(new OnPageFailed(hasNoPreviousPage: pageToOpen == ""));
    }

    /// <summary>Opens a page by an event if this controller listens to events, so that other listeners know the new page, too.</summary>
    void ChangePage(string page)
    {
        if (ReceivesEvents)
            Send(new TriggerChangePage(page));
        else
            GoToPage(page);
    }
}
