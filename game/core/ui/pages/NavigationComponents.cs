namespace Oskel.UI.Components;

/// <summary>Opens a page when a button calls it.</summary>
public class UIDoTriggerPageComponent : Component
{
    public string targetPage = "";

    public void TriggerGlobalPageEvent() => Send(new TriggerChangePage(targetPage));
}

/// <summary>Opens or closes a popup when a button calls it.</summary>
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

/// <summary>Opens a sub-page when a button calls it.</summary>
public class UIDoTriggerSubPageComponent : Component
{
    public string targetPage = "";

    public void DispatchEvent() => Send(new TriggerChangeSubPage(targetPage));
}
