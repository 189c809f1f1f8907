namespace Vantor.Events;

public record TriggerSignInSelection(bool isFirstSignOn, string existingAccountName = "") : GameEvent;

/// <param name="isPlayerUnknown">True if this device has played before, but the game server doesn't know the player any more.</param>
public record TriggerSignInError(bool failedToLinkAccount, bool failedToSignIn, bool isPlayerUnknown = false) : GameEvent;

/// <summary>Repeats the sign-in or account linking that has failed.</summary>
public record TriggerSignInAgain : GameEvent;

/// <summary>Sent when the server had to load an older backup of the player's city.</summary>
public record OnOlderBackupLoaded : GameEvent;

public record OnSignOnProcessCompleted : GameEvent;

public record OnGameConfigsRetrieved : GameEvent;

public record OnNewSessionID(string newID) : GameEvent;

public record OnUserAssignedToGroups(List<string> groups) : GameEvent;

public record OnBackendSegmentationComplete : GameEvent;

public record TriggerPrivacyPopup(bool isFirstTimePopup = true) : GameEvent;

public record OnChangedPrivacy : GameEvent;

/// <summary>Sent when all systems of the city have been loaded.</summary>
public record OnEndLoadGameSystems : GameEvent;

public record OnForceSetPlayerSaveData : GameEvent;

/// <summary>Sent when the window closes. It is the last event.</summary>
public record OnGameEnd : GameEvent;

/// <summary>Sent when the player has confirmed quitting.</summary>
public record WillQuitGame : GameEvent;
