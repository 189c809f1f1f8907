namespace Oskel.Events;

public record TriggerChangePage(string pageState) : GameEvent;

public record TriggerChangeSubPage(string subPageState) : GameEvent;

public record TriggerOpenPopup(string targetPopup, bool closeCurrentOpenPopup = false) : GameEvent;

/// <summary>Closes the popup on top, or all open popups if <paramref name="closeAllPopups"/> is true.</summary>
public record TriggerClosePopup(bool closeAllPopups = false) : GameEvent;

public record TriggerGoToPreviousPage : GameEvent;
