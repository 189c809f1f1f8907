namespace Vantor.RuntimeData;

/// <summary>The open page, its sub-page, the popups over it and their back buttons.</summary>
public class PagesData
{
    public string currentPage = "";
    public string previousPage = "";
    public string currentSubPage = "";
    public string previousSubPage = "";

    /// <summary>All open popups. Only the top one is shown.</summary>
    public readonly Stack<string> popupStack = new();

    /// <summary>All visible back buttons, the newest last.</summary>
    public readonly List<BackButtonUI> backButtonList = [];

    public event Action<string>? OnChangePageEvent;
    public event Action<string>? OnChangeSubPageEvent;
    public event Action? OnChangePopupEvent;

    public bool HasPopupOpen => popupStack.Count > 0;

    /// <summary>Time at which the last open popup closed and none was left, in unscaled seconds of the world's clock.</summary>
    public double LastPopupCloseTime { get; private set; } = double.NegativeInfinity;

    /// <summary>Returns the name of the top popup, or an empty string if none is open.</summary>
    public string GetCurrentPopup() => popupStack.TryPeek(out var popup) ? popup : "";

    /// <summary>Returns whether a popup is open and no other popup covers it.</summary>
    public bool IsTopPopup(string popup) => GetCurrentPopup() == popup;

    public void SetCurrentPage(string page)
    {
        if (page == currentPage)
            return;

        previousPage = currentPage;
        currentPage = page;
        OnChangePageEvent?.Invoke(page);
    }

    public void SetCurrentSubPage(string subPage)
    {
        if (subPage == currentSubPage)
            return;

        previousSubPage = currentSubPage;
        currentSubPage = subPage;
        OnChangeSubPageEvent?.Invoke(subPage);
    }

    /// <summary>Adds a popup on top of the others, or replaces the top one.</summary>
    public void AddOpenPopup(string popup, bool closeCurrentOpenPopup)
    {
        if (closeCurrentOpenPopup)
            popupStack.TryPop(out _);
        popupStack.Push(popup);
        OnChangePopupEvent?.Invoke();
    }

    /// <summary>Closes the top popup.</summary>
    public void ClosePopup()
    {
        if (!popupStack.TryPop(out _))
            return;

        if (!HasPopupOpen)
            RecordCloseTime();
        OnChangePopupEvent?.Invoke();
    }

    public void CloseAllPopups()
    {
        if (HasPopupOpen)
            RecordCloseTime();
        popupStack.Clear();
        OnChangePopupEvent?.Invoke();
    }

    void RecordCloseTime() => LastPopupCloseTime = World.Current.Time.UnscaledSeconds;

    public void AddBackButton(BackButtonUI button) => backButtonList.Add(button);

    public void RemoveBackButton(BackButtonUI button) => backButtonList.Remove(button);

    /// <summary>Returns the newest back button that nothing covers. If all are covered, returns the newest.</summary>
    public BackButtonUI? GetBackButtonUI() =>
        backButtonList.FindLast(static button => button.CanBeTapped) ?? backButtonList.LastOrDefault();
}
