namespace Oskel.UI;

/// <summary>Shows one page at a time and remembers the one before it.</summary>
public class UIPagesController : UIBaseController
{
    public string? currentPage;
    public string wasOnPage = "";

    /// <summary>The page that could not be shown last.</summary>
    string? failedPage;

    protected override void AddEventListeners() => listeners
        .Add<TriggerChangePage>(change => GoToPage(change.pageState))
        .Add<TriggerGoToPreviousPage>(_ => GoToPage(wasOnPage));

    public override void GoToPage(string page)
    {
        (wasOnPage, currentPage) = (currentPage ?? "", page);
        Announce(page);
    }

    public override void GoToPreviousPage() => Change(wasOnPage);

    /// <summary>Shows what another controller shows.</summary>
    public void Continue(UIPagesController other)
    {
        currentPage = other.currentPage;
        wasOnPage = other.wasOnPage;
        Announce(currentPage ?? "");
    }

    /// <summary>To the page before. Two that can't be shown don't lead to each other for ever.</summary>
    public override void LeadBack()
    {
        var back = wasOnPage == failedPage ? "" : wasOnPage;
        failedPage = currentPage;
        Change(back);
        Send(new OnPageFailed(isLost: back == ""));
    }

    void Change(string page)
    {
        if (HearsCommands)
            Send(new TriggerChangePage(page));
        else
            GoToPage(page);
    }
}
