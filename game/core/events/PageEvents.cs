namespace Vantor.Events;

/// <summary>Opens a page or popup once nothing else is in its way.</summary>
/// <param name="canAccumulate">Also when it waits already.</param>
/// <param name="ignoreTutorial">Also while a stage of the tutorial runs.</param>
public record TriggerQueuedUIPage(string targetPage, bool canAccumulate, bool ignoreTutorial = false) : GameEvent;

public record TriggerCancelQueuedUIPage(string targetPage) : GameEvent;

public record TriggerRuntimePopupPage(UIPage targetPage, bool remove = false) : GameEvent;

/// <summary>A page has its content.</summary>
public record OnPageLoad(UIBasePage page) : GameEvent;

/// <summary>A page could not be shown.</summary>
/// <param name="isLost">There is no page to go back to: whoever owns the scene shows its main page.</param>
public record OnPageFailed(bool isLost) : GameEvent;

/// <summary>The server has refused what the game had offered: it didn't know how things stand by now.</summary>
/// <param name="action">The operation's name, or its path if it has none.</param>
public record OnRefusal(string action) : GameEvent;
