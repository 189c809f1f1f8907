namespace Vantor;

/// <summary>Follows who is signed in, and keeps the identity and its token where the rest of the game finds them.</summary>
public class FirebaseController : InitializationSystem
{
    const string FORCE_USER_ID_PLAYER_PREF = "force_user_id";
    const float secondsToFreshToken = 300;
    const int triesAtStart = 4;

    sealed class Session
    {
        public IIdentityService? Auth;
        public string UserId = "";
        public string UserToken = "";
        public Task? UserTokenTask;
    }

    double unfocusTime;

    static Session Now => World.Current.Slot<Session>();

    public static IIdentityService? Auth
    {
        get => Now.Auth;
        set => Now.Auth = value;
    }

    public static IdentityUser? User => Auth?.CurrentUser;

    /// <summary>The identity in use; empty when nobody is signed in.</summary>
    public static string UserId
    {
        get => Now.UserId;
        set => Now.UserId = value;
    }

    /// <summary>The token fetched last; sent with every request.</summary>
    public static string UserToken
    {
        get => Now.UserToken;
        set => Now.UserToken = value;
    }

    /// <summary>The fetch of a token that was started last by itself.</summary>
    public static Task? UserTokenTask => Now.UserTokenTask;

    /// <summary>Stands for the player in place of the one who is signed in; null when unset.</summary>
    public static string? forceUserId
    {
        get => PlayerPrefs.GetString(FORCE_USER_ID_PLAYER_PREF) is var id && string.IsNullOrWhiteSpace(id) ? null : id;
        set => PlayerPrefs.SetString(FORCE_USER_ID_PLAYER_PREF, value ?? "");
    }

    /// <summary>Fetches a fresh token; a failure leaves the one that is there.</summary>
    public static async Task GetToken() => UserToken = User is null ? "" : await Auth!.FetchToken();

    /// <summary>The same, if anybody is signed in.</summary>
    static Task CheckCurrentUser() => Now.UserTokenTask = User is null ? Task.CompletedTask : GetToken();

    protected override async Task<bool> Initialize()
    {
        await Wait.Seconds(0.2f);
        if (Auth is not { } auth || !await auth.IsAvailable())
        {
            // the server of this machine may have said what keeps it
            Send(World.Scenes.Find<LocalServer>()?.Fault is { } fault ? new TriggerPlayerDisconnected((int)fault.Trouble, fault.Path) : new TriggerNoInternetError());
            return false;
        }
        for (var tries = triesAtStart; User is { } user && tries > 0; tries--)
            try
            {
                Become(forceUserId ?? user.UserId);
                await CheckCurrentUser();
                break;
            }
            catch (UnknownPlayerException)
            {
                // the sign-on asks the player
                break;
            }
            catch (Exception failure)
            {
                Log.Exception(failure, "identity at start");
                if (tries > 1)
                    await Wait.Milliseconds(1500);
            }
        auth.StateChanged -= AuthStateChanged;
        auth.StateChanged += AuthStateChanged;
        return true;
    }

    static void Become(string userId)
    {
        UserId = userId;
        CrashReporter.UserId = userId;
    }

    static void AuthStateChanged()
    {
        if (User is not { } user)
        {
            UserId = "";
            return;
        }
        if (user.UserId == UserId)
            return;
        Become(user.UserId);
        CheckCurrentUser().Forget();
    }

    protected override void OnFocus(bool hasFocus)
    {
        if (!initializationState.Data.hasCompletedInitialization)
            return;
        if (!hasFocus)
            unfocusTime = World.Time.Real;
        else if (World.Time.Real - unfocusTime > secondsToFreshToken)
            CheckCurrentUser().Forget();
    }

    protected override void OnDestroyed()
    {
        Auth?.StateChanged -= AuthStateChanged;
        UserToken = "";
    }
}
