namespace Vantor.Events;

/// <param name="shouldTryLinkingAccount">True if the account should be linked to the player who is signed in now.</param>
public record TriggerStartSignInProcess(SignOnController.SignOnType desiredType, bool shouldTryLinkingAccount) : GameEvent;
