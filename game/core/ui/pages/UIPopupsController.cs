namespace Oskel.UI;

/// <summary>Stacks popups: only the one on top is open, and a covered one opens again when it is uncovered.</summary>
public class UIPopupsController : UIBaseController
{
    public Stack<string> popupStack = new();

    protected override void AddEventListeners() => listeners.Add<TriggerOpenPopup>(OnOpenPopup).Add<TriggerClosePopup>(OnClosePopup);

    void OnOpenPopup(TriggerOpenPopup open)
    {
        if (open.closeCurrentOpenPopup)
            popupStack.TryPop(out _);
        GoToPage(open.targetPopup);
    }

    void OnClosePopup(TriggerClosePopup close)
    {
        if (close.closeAllPopups)
            CloseAllPopups();
        else
            ClosePopup();
    }

    public override void GoToPage(string popup)
    {
        popupStack.Push(popup);
        AnnounceTop();
    }

    public override void GoToPreviousPage()
    {
        if (HearsCommands)
            Send(new TriggerClosePopup());
        else
            ClosePopup();
    }

    /// <summary>Shows what another controller shows.</summary>
    public void Continue(UIPopupsController other)
    {
        popupStack = other.popupStack;
        AnnounceTop();
    }

    public override void LeadBack() => Send(new TriggerClosePopup());

    public void ClosePopup()
    {
        popupStack.TryPop(out _);
        AnnounceTop();
    }

    public void CloseAllPopups()
    {
        popupStack.Clear();
        AnnounceTop();
    }

    void AnnounceTop() => Announce(popupStack.TryPeek(out var top) ? top : "");
}
