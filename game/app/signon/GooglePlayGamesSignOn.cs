using static Vantor.ISignOnProvider;

namespace Vantor;

/// <summary>Signs in with the player's account at the platform's games service.</summary>
public class GooglePlayGamesSignOn(IGamesService games) : ISignOnProvider
{
    const int RETRY_COUNT = 7;
    const float DELAY_TIME_TO_RETRY_AGAIN = 0.5f;

    public SignOnController.SignOnType ThisType => SignOnController.SignOnType.GOOGLE_PLAY;

    public SignOnStatus GetSignOnStatus => games.IsAuthenticated ? SignOnStatus.LOGGED_IN : SignOnStatus.NOT_LOGGED;

    public Task<SignOnStatus> TryAutomaticAuthentication() => Authenticate(games.AuthenticateSilently);

    public Task<SignOnStatus> DoManualAuthentication() =>
        games.IsAuthenticated ? Task.FromResult(SignOnStatus.LOGGED_IN) : Authenticate(games.Authenticate);

    /// <summary>Tries to sign in until this succeeds or too many attempts have failed.</summary>
    static async Task<SignOnStatus> Authenticate(Func<Task<GamesServiceStatus>> attempt)
    {
        var lastStatus = await HelperCore.RetryTask(attempt, static task => task.Result == GamesServiceStatus.Success,
            RETRY_COUNT, DELAY_TIME_TO_RETRY_AGAIN);
        return lastStatus == GamesServiceStatus.Success ? SignOnStatus.LOGGED_IN : SignOnStatus.NOT_LOGGED;
    }

    public Task<string> GetAuthenticationToken() => games.IsAuthenticated ? games.RequestServerAuthCode() : Task.FromResult("");

    public async Task<IdentityUser?> LoginOnFirebase(string token, bool linkAccounts)
    {
        try
        {
            if (!linkAccounts)
                return await FirebaseController.Auth!.SignIn(token);

            // connects the account with the player who is already signed in
            await FirebaseController.Auth!.LinkAccount(token);
            return FirebaseController.User;
        }
        catch (Exception failure) when (failure is not StorageException)
        {
            // logs only a warning, because the sign-in screens tell the player about the failure
            Log.Warning($"games service sign-in: {failure.Message}");
            return null;
        }
    }
}
