namespace Vantor.Events;

public record TriggerSignInSelection(bool isFirstSignOn, string existingAccountName = "") : GameEvent;

/// <param name="isPlayerUnknown">Somebody has played on this device, and the game server doesn't know him any more.</param>
public record TriggerSignInError(bool failedToLinkAccount, bool failedToSignIn, bool isPlayerUnknown = false) : GameEvent;

/// <summary>Repeats the sign-in or the linking that failed.</summary>
public record TriggerSignInAgain : GameEvent;

/// <summary>The server had to go back to an older copy of the player's city.</summary>
public record OnOlderCopyServes : GameEvent;

public record OnSignOnProcessCompleted : GameEvent;

public record OnGameConfigsRetrieved : GameEvent;

public record OnNewSessionID(string newID) : GameEvent;

public record OnUserAssignedToGroups(List<string> groups) : GameEvent;

public record OnBackendSegmentationComplete : GameEvent;

public record TriggerPrivacyPopup(bool isFirstTimePopup = true) : GameEvent;

public record OnChangedPrivacy : GameEvent;

/// <summary>The city's systems are all complete.</summary>
public record OnEndLoadGameSystems : GameEvent;

public record OnForceSetPlayerSaveData : GameEvent;

/// <summary>The window closes. Nobody hears anything after this.</summary>
public record OnGameEnds : GameEvent;

/// <summary>The player confirmed quitting.</summary>
public record WillQuitGame : GameEvent;
