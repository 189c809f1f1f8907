namespace Vantor;

/// <summary>
/// A sign-in method. Its operations return failures as results.
/// They only throw a <see cref="StorageException"/> or an <see cref="UnknownPlayerException"/>, for
/// which the game has special error messages.
/// </summary>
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

    /// <summary>Signs in to the identity service, or links its current user to the token. Returns null after a failure.</summary>
    Task<IdentityUser?> LoginOnFirebase(string token, bool linkAccounts);

    public enum SignOnStatus
    {
        NOT_LOGGED = 0,
        LOGGED_IN = 1,
    }
}
