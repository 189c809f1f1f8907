namespace Oskel.UI;

/// <summary>A page, popup or sub-page: open exactly while the name that its controller announced stands in <see cref="showOn"/>.</summary>
public abstract class UIBasePage : Component
{
    public List<string> showOn = [];
    public bool isPageEnabled;
    public UIBaseController? controller;

    public abstract void DoPageOpen();
    public abstract void DoPageClose();

    public bool IsPageEnabled() => isPageEnabled;

    public void Initialize(UIBaseController myController) => controller = myController;

    public void GoToPage(string destination) => controller?.GoToPage(destination);

    public void GoToPreviousPage() => controller?.GoToPreviousPage();

    public void UpdatePageState(string currentPage) => SetPageEnableStatus(showOn.Contains(currentPage));

    public void SetPageEnableStatus(bool doEnable)
    {
        if (doEnable == isPageEnabled)
            return;
        if (doEnable)
            DoPageOpen();
        else
            DoPageClose();
    }

    /// <summary>For a page that could not be shown: it counts as closed, and the player stands where he can go on.</summary>
    protected void GiveUp()
    {
        isPageEnabled = false;
        if (!IsDestroyed)
            controller?.LeadBack();
    }
}
