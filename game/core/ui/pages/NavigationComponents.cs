namespace Oskel.UI.Components;

/// <summary>Lets a layout bind a page change to a button.</summary>
public class UIDoTriggerPageComponent : Component
{
    public string targetPage = "";

    public void TriggerGlobalPageEvent() => Send(new TriggerChangePage(targetPage));
}

/// <summary>Lets a layout bind the opening or closing of a popup to a button.</summary>
public class UIDoTriggerPopupComponent : Component
{
    public bool openPopup = true;
    public string targetPopup = "";
    public bool alsoCloseCurrentOpenPopup;
    public bool closeAllPopups;

    public void DispatchEvent() => Send(openPopup
        ? new TriggerOpenPopup(targetPopup, alsoCloseCurrentOpenPopup)
        : new TriggerClosePopup(closeAllPopups));
}

/// <summary>Lets a layout bind a sub-page change to a button.</summary>
public class UIDoTriggerSubPageComponent : Component
{
    public string targetPage = "";

    public void DispatchEvent() => Send(new TriggerChangeSubPage(targetPage));
}
