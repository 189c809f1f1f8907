namespace Vantor.Events;

public record TriggerSignInSelection(bool isFirstSignOn, string existingAccountName = "") : GameEvent;

public record TriggerSignInError(bool failedToLinkAccount, bool failedToSignIn) : GameEvent;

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

/// <summary>The player confirmed quitting.</summary>
public record WillQuitGame : GameEvent;
