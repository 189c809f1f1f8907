namespace Oskel.UI;

/// <summary>Base class of pages, popups and sub-pages. A page is open while <see cref="showOn"/> contains the name that its controller currently
/// shows.</summary>
public abstract class UIBasePage : Component
{
    public List<string> showOn = [];

    /// <summary>True while the page is open, also while it is still loading.</summary>
    public bool isPageEnabled;

    public UIBaseController? controller;

    public abstract void DoPageOpen();
    public abstract void DoPageClose();

    public bool IsPageEnabled() => isPageEnabled;

    public void Initialize(UIBaseController myController) => controller = myController;

    public void GoToPage(string destination) => controller?.GoToPage(destination);

    public void GoToPreviousPage() => controller?.GoToPreviousPage();

    /// <summary>Opens the page if it belongs to the name that its controller shows now, and closes it otherwise.</summary>
    public void UpdatePageState(string currentPage) => SetPageEnableStatus(showOn.Contains(currentPage));

    /// <summary>Opens or closes the page. Does nothing if it is already open or closed.</summary>
    public void SetPageEnableStatus(bool doEnable)
    {
        if (doEnable == isPageEnabled)
            return;

        if (doEnable)
            DoPageOpen();
        else
            DoPageClose();
    }

    /// <summary>Marks this page as closed because it could not be shown, and lets its controller return to the previous page or popup.</summary>
    protected void ReturnFromFailedPage()
    {
        isPageEnabled = false;
        if (!IsDestroyed)
            controller?.ReturnFromFailedPage();
    }
}
