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
    bool doShow = true;
    bool isFirst = true;
    string lastPage = "";
    string lastPopup = "";
    string lastSubPage = "";

    public bool IsVisible => doShow;

    protected override void OnCreated()
    {
        if (runtimePagesScriptableReference.Get(ignoreError: true)?.Data is { } pages)
            (lastPage, lastPopup, lastSubPage) = (pages.currentPage, pages.GetCurrentPopup(), pages.currentSubPage);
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

    void OpenPopup(TriggerOpenPopup open) => CheckVisibility(lastPopup = open.targetPopup);

    void ClosePopup(TriggerClosePopup _)
    {
        lastPopup = "";
        CheckVisibility(lastPage);
    }

    void ChangeSubPage(TriggerChangeSubPage change) => CheckVisibility(lastSubPage = change.subPageState);

    /// <summary>Checks whether the element is visible on a page, popup or sub-page.</summary>
    public virtual bool CheckPage(string page) => onlyShowOnListedPages ? showOnlyOn.Contains(page) : !hideOn.Contains(page);

    public bool CheckPageByLastPages()
    {
        if (checkOnPopups && !string.IsNullOrWhiteSpace(lastPopup))
            return CheckPage(lastPopup);
        if (checkOnSubPages && !string.IsNullOrWhiteSpace(lastSubPage))
            return CheckPage(lastSubPage);

        return checkOnPages && CheckPage(lastPage);
    }

    /// <summary>Shows or hides the element, depending on the open popup or, if none is open, on the open sub-page or page.</summary>
    public void CheckBasedOnLastPages() => Show(CheckPageByLastPages());

    public void CheckVisibility(string page) => Show(CheckPage(page));

    protected void Show(bool show)
    {
        doShow = show;
        UpdateVisibility(force: false);
    }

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
