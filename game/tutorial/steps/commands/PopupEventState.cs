namespace Vantor.Tutorial;

/// <summary>A tutorial step that opens a popup, or closes the one that is open.</summary>
public class PopupEventState : ImmediatelyEndingTutorialState
{
    public PopupEventType popupEventType;
    public string targetPopup = "";

    /// <summary>When a popup opens: true to close the current one first.</summary>
    public bool closeCurrentOpenPopup;

    /// <summary>When popups close: true to close all of them, false to close only the topmost one.</summary>
    public bool closeAllPopups;

    protected override void RunCommand()
    {
        if (popupEventType == PopupEventType.Open)
            Send(new TriggerOpenPopup(targetPopup, closeCurrentOpenPopup));
        else
            Send(new TriggerClosePopup(closeAllPopups));
    }

    public enum PopupEventType
    {
        Open = 0,
        Close = 1,
    }
}
