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
    /// <summary>True to open <see cref="targetPopup"/>, false to close the top popup.</summary>
    public bool openPopup = true;

    public string targetPopup = "";

    /// <summary>True if the opened popup replaces the current one, instead of lying on top of it.</summary>
    public bool alsoCloseCurrentOpenPopup;

    /// <summary>True to close all popups instead of the top one.</summary>
    public bool closeAllPopups;

    public void DispatchEvent()
    {
        if (openPopup)
            Send(new TriggerOpenPopup(targetPopup, alsoCloseCurrentOpenPopup));
        else
            Send(new TriggerClosePopup(closeAllPopups));
    }
}

/// <summary>Provides a method that opens a certain sub-page. Used as the click action of a button.</summary>
public class UIDoTriggerSubPageComponent : Component
{
    public string targetPage = "";

    public void DispatchEvent() => Send(new TriggerChangeSubPage(targetPage));
}
