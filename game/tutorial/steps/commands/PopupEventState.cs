namespace Vantor.Tutorial;

public class PopupEventState : ImmediatelyEndingTutorialState
{
    public PopupEventType popupEventType;
    public string targetPopup = "";
    public bool closeCurrentOpenPopup, closeAllPopups;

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
