namespace Vantor.RuntimeData;

/// <summary>What is on the screen: the page, its sub-page, the popups over it and their back buttons.</summary>
public class PagesData
{
    public string currentPage = "";
    public string previousPage = "";
    public string currentSubPage = "";
    public string previousSubPage = "";

    /// <summary>The open popups; the top one is shown.</summary>
    public readonly Stack<string> popupStack = new();

    /// <summary>The back buttons on the screen, in the order in which they came.</summary>
    public readonly List<BackButtonUI> backButtonList = [];

    public event Action<string>? OnChangePageEvent;
    public event Action<string>? OnChangeSubPageEvent;
    public event Action? OnChangePopupEvent;

    public bool HasPopupOpen => popupStack.Count > 0;

    /// <summary>In unscaled seconds of the world: since when no popup lies over the page.</summary>
    public double LastPopupClosed { get; private set; } = double.NegativeInfinity;

    /// <summary>The popup on top; empty when none is open.</summary>
    public string GetCurrentPopup() => popupStack.TryPeek(out var popup) ? popup : "";

    public void SetCurrentPage(string page)
    {
        if (page == currentPage)
            return;
        (previousPage, currentPage) = (currentPage, page);
        OnChangePageEvent?.Invoke(page);
    }

    public void SetCurrentSubPage(string subPage)
    {
        if (subPage == currentSubPage)
            return;
        (previousSubPage, currentSubPage) = (currentSubPage, subPage);
        OnChangeSubPageEvent?.Invoke(subPage);
    }

    public void AddOpenPopup(string popup, bool closeCurrentOpenPopup)
    {
        if (closeCurrentOpenPopup)
            popupStack.TryPop(out _);
        popupStack.Push(popup);
        OnChangePopupEvent?.Invoke();
    }

    public void ClosePopup()
    {
        if (!popupStack.TryPop(out _))
            return;
        NoteClosing();
        OnChangePopupEvent?.Invoke();
    }

    public void CloseAllPopups()
    {
        if (HasPopupOpen)
        {
            popupStack.Clear();
            NoteClosing();
        }
        OnChangePopupEvent?.Invoke();
    }

    void NoteClosing()
    {
        if (!HasPopupOpen)
            LastPopupClosed = World.Current.Time.UnscaledNow;
    }

    public void AddBackButton(BackButtonUI button) => backButtonList.Add(button);

    public void RemoveBackButton(BackButtonUI button) => backButtonList.Remove(button);

    /// <summary>The back button that came last; one that is covered only when all are.</summary>
    public BackButtonUI? GetBackButtonUI() => backButtonList.FindLast(static back => back.IsWithinReach) ?? backButtonList.LastOrDefault();
}
