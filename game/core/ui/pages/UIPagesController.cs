namespace Oskel.UI;

/// <summary>Shows one page at a time and remembers the one before it.</summary>
public class UIPagesController : UIBaseController
{
    public string? currentPage;
    public string wasOnPage = "";

    protected override void AddEventListeners() => listeners
        .Add<TriggerChangePage>(change => GoToPage(change.pageState))
        .Add<TriggerGoToPreviousPage>(_ => GoToPage(wasOnPage));

    public override void GoToPage(string page)
    {
        (wasOnPage, currentPage) = (currentPage ?? "", page);
        Announce(page);
    }

    public override void GoToPreviousPage()
    {
        if (HearsCommands)
            Send(new TriggerChangePage(wasOnPage));
        else
            GoToPage(wasOnPage);
    }
}
