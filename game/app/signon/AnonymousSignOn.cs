using static Vantor.ISignOnProvider;

namespace Vantor;

/// <summary>Signs in the player of this device without an account.</summary>
public class AnonymousSignOn : ISignOnProvider
{
    IdentityUser? thisUser;

    public SignOnController.SignOnType ThisType => SignOnController.SignOnType.ANONYMOUS;

    public SignOnStatus GetSignOnStatus => thisUser is null ? SignOnStatus.NOT_LOGGED : SignOnStatus.LOGGED_IN;

    /// <summary>Signs in an existing player. Never creates a new one.</summary>
    public Task<SignOnStatus> TryAutomaticAuthentication() => SignInAnonymously(isReturning: true);

    public Task<SignOnStatus> DoManualAuthentication() => SignInAnonymously(isReturning: false);

    /// <summary>Returns whether the player is signed in. Most failures are only logged.</summary>
    /// <param name="isReturning">True to sign in only a player who already exists, false to create a new one if needed.</param>
    async Task<SignOnStatus> SignInAnonymously(bool isReturning)
    {
        try
        {
            thisUser = await FirebaseController.Auth!.SignInAnonymously(isReturning);
        }
        catch (Exception failure) when (failure is not (UnknownPlayerException or StorageException))
        {
            Log.Exception(failure, "anonymous sign-in");
        }

        return GetSignOnStatus;
    }

    public async Task<string> GetAuthenticationToken()
    {
        try
        {
            return thisUser is null ? "" : await FirebaseController.Auth!.FetchToken();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "anonymous token");
            return "";
        }
    }

    /// <summary>Returns the user that <see cref="SignInAnonymously"/> has signed in, or null if this hasn't succeeded.</summary>
    public Task<IdentityUser?> LoginOnFirebase(string token, bool linkAccounts) => Task.FromResult(thisUser);
}
