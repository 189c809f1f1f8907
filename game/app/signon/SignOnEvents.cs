namespace Vantor.Events;

/// <param name="shouldTryLinkingAccount">True to link the account to the player who is signed in.</param>
public record TriggerStartSignInProcess(SignOnController.SignOnType desiredType, bool shouldTryLinkingAccount) : GameEvent;
