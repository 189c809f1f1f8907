namespace Oskel.UI.Components;

/// <summary>Provides a method that opens a certain page. Used as the click action of a button.</summary>
public class UIDoTriggerPageComponent : Component
{
    public string targetPage = "";

    public void TriggerGlobalPageEvent() => Send(new TriggerChangePage(targetPage));
}

/// <summary>Provides a method that opens or closes a certain popup. Used as the click action of a button.</summary>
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

/// <summary>Provides a method that opens a certain sub-page. Used as the click action of a button.</summary>
public class UIDoTriggerSubPageComponent : Component
{
    public string targetPage = "";

    public void DispatchEvent() => Send(new TriggerChangeSubPage(targetPage));
}
