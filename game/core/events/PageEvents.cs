namespace Vantor.Events;

/// <summary>Opens a page or popup as soon as nothing else needs the player's attention.</summary>
/// <param name="canAccumulate">Queues the page even if it is already waiting.</param>
/// <param name="ignoreTutorial">Opens the page even while a tutorial stage is running.</param>
public record TriggerQueuedUIPage(string targetPage, bool canAccumulate, bool ignoreTutorial = false) : GameEvent;

public record TriggerCancelQueuedUIPage(string targetPage) : GameEvent;

public record TriggerRuntimePopupPage(UIPage targetPage, bool remove = false) : GameEvent;

/// <summary>Sent when a page has finished loading.</summary>
public record OnPageLoad(UIBasePage page) : GameEvent;

/// <summary>Sent when a page could not be shown.</summary>
/// <param name="hasNoPreviousPage">True if there is no previous page to return to. The current scene must then open its main page.</param>
public record OnPageFailed(bool hasNoPreviousPage) : GameEvent;

/// <summary>Sent when the server has refused a request, because the client's data was out of date.</summary>
/// <param name="operation">Name of the refused operation, or its path if it has no name.</param>
public record OnRequestRefused(string operation) : GameEvent;
