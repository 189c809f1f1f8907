namespace Vantor;

/// <summary>A sign-in method. Its operations report most failures in their results. They throw only <see cref="StorageException"/> and
/// <see cref="UnknownPlayerException"/>, for which the game has special error messages.</summary>
public interface ISignOnProvider
{
    SignOnController.SignOnType ThisType { get; }

    SignOnStatus GetSignOnStatus { get; }

    /// <summary>Signs in without asking the player.</summary>
    Task<SignOnStatus> TryAutomaticAuthentication();

    /// <summary>Signs in, and may show dialogues of the provider.</summary>
    Task<SignOnStatus> DoManualAuthentication();

    /// <summary>Returns the token for the identity service, or an empty string if there is none.</summary>
    Task<string> GetAuthenticationToken();

    /// <summary>Signs in to the identity service with a token. Returns null after a failure.</summary>
    /// <param name="linkAccounts">True to connect the account of this token with the user who is already signed in.</param>
    Task<IdentityUser?> LoginOnFirebase(string token, bool linkAccounts);

    public enum SignOnStatus
    {
        NOT_LOGGED = 0,
        LOGGED_IN = 1,
    }
}
