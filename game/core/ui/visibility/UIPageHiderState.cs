namespace Vantor.UI;

/// <summary>Shows or hides an element depending on the open page, popup or sub-page.</summary>
public class UIPageHiderState : Component
{
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableReference = new();
    public bool checkOnPopups;
    public bool checkOnPages = true;
    public bool checkOnSubPages;

    /// <summary>If true, the element is shown only on the pages in <see cref="showOnlyOn"/>.
    /// If false, it is hidden only on those in <see cref="hideOn"/>.</summary>
    public bool onlyShowOnListedPages;

    /// <summary>True if the element is visible when it is first enabled, whatever page is open.</summary>
    public bool initialState = true;
    public BaseTransition transitionHide = null!;
    public List<string> hideOn = [];
    public List<string> showOnlyOn = [];

    protected readonly Listeners listeners = new();

    /// <summary>True if the element should be visible now.</summary>
    bool doShow = true;

    /// <summary>True until the component is enabled for the first time.</summary>
    bool isFirst = true;

    /// <summary>Names of the open page, popup and sub-page. Empty if none is open.</summary>
    string lastPage = "", lastPopup = "", lastSubPage = "";

    public bool IsVisible => doShow;

    protected override void OnCreated()
    {
        var pages = runtimePagesScriptableReference.Get(ignoreError: true)?.Data;
        if (pages is not null)
        {
            lastPage = pages.currentPage;
            lastPopup = pages.GetCurrentPopup();
            lastSubPage = pages.currentSubPage;
        }

        if (checkOnPages)
            listeners.Add<TriggerChangePage>(ChangePage);
        if (checkOnPopups)
            listeners.Add<TriggerOpenPopup>(OpenPopup).Add<TriggerClosePopup>(ClosePopup);
        if (checkOnSubPages)
            listeners.Add<TriggerChangeSubPage>(ChangeSubPage);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled()
    {
        if (isFirst)
            doShow = initialState || CheckPageByLastPages();
        UpdateVisibility(force: isFirst);
        isFirst = false;
    }

    void ChangePage(TriggerChangePage change)
    {
        lastPage = change.pageState;
        lastPopup = "";
        lastSubPage = "";
        CheckVisibility(lastPage);
    }

    void OpenPopup(TriggerOpenPopup open)
    {
        lastPopup = open.targetPopup;
        CheckVisibility(lastPopup);
    }

    void ClosePopup(TriggerClosePopup _)
    {
        lastPopup = "";
        CheckVisibility(lastPage);
    }

    void ChangeSubPage(TriggerChangeSubPage change)
    {
        lastSubPage = change.subPageState;
        CheckVisibility(lastSubPage);
    }

    /// <summary>Checks whether the element is visible on a page, popup or sub-page.</summary>
    public virtual bool CheckPage(string page) => onlyShowOnListedPages ? showOnlyOn.Contains(page) : !hideOn.Contains(page);

    bool IsVisibleOn(string page) => CheckPage(page);

    /// <summary>Checks whether the element is visible now. The open popup decides this or, if none is open, the sub-page or the page.</summary>
    public bool CheckPageByLastPages()
    {
        var isPopupOpen = !string.IsNullOrWhiteSpace(lastPopup);
        if (checkOnPopups && isPopupOpen)
            return IsVisibleOn(lastPopup);

        var isSubPageOpen = !string.IsNullOrWhiteSpace(lastSubPage);
        if (checkOnSubPages && isSubPageOpen)
            return IsVisibleOn(lastSubPage);

        return checkOnPages && IsVisibleOn(lastPage);
    }

    /// <summary>Shows or hides the element, as <see cref="CheckPageByLastPages"/> decides.</summary>
    public void CheckBasedOnLastPages() => Show(CheckPageByLastPages());

    /// <summary>Shows or hides the element, depending on the page, popup or sub-page with the given name.</summary>
    public void CheckVisibility(string page) => Show(IsVisibleOn(page));

    protected void Show(bool show)
    {
        doShow = show;
        UpdateVisibility(force: false);
    }

    /// <param name="force">True to show or hide the element immediately, false to play the animation.</param>
    void UpdateVisibility(bool force)
    {
        if (!transitionHide.Object.IsActiveInHierarchy)
            return;

        if (force)
            transitionHide.SetState(doShow);
        else
            transitionHide.DoTween(doShow);
    }

    public void SetPageOn() => SetPageStateDirectly(true);

    public void SetPageOff() => SetPageStateDirectly(false);

    /// <summary>Shows or hides the element until the next change of page.</summary>
    public void SetPageStateDirectly(bool state) => transitionHide.DoTween(state);
}
