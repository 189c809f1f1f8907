namespace Vantor;

/// <summary>Keeps the id and the token of the signed-in player up to date while the game runs.</summary>
public class FirebaseController : InitializationSystem
{
    const string FORCE_USER_ID_PLAYER_PREF = "force_user_id";
    const float secondsUntilTokenRefresh = 300;
    const int triesAtStart = 4;

    double unfocusTime;

    static Session CurrentSession => World.Current.GetSingleton<Session>();

    public static IIdentityService? Auth
    {
        get => CurrentSession.Auth;
        set => CurrentSession.Auth = value;
    }

    public static IdentityUser? User => Auth?.CurrentUser;

    /// <summary>The id of the signed-in player, or an empty text.</summary>
    public static string UserId
    {
        get => CurrentSession.UserId;
        set => CurrentSession.UserId = value;
    }

    /// <summary>The last token that was loaded. It is sent with every request.</summary>
    public static string UserToken
    {
        get => CurrentSession.UserToken;
        set => CurrentSession.UserToken = value;
    }

    /// <summary>The last automatic request for a new token, for example after the player has signed in. Null if there was none.</summary>
    public static Task? UserTokenTask => CurrentSession.UserTokenTask;

    /// <summary>The id of another player, which replaces the signed-in player's id. Null if it isn't replaced.</summary>
    public static string? forceUserId
    {
        get => PlayerPrefs.GetString(FORCE_USER_ID_PLAYER_PREF) is var id && string.IsNullOrWhiteSpace(id) ? null : id;
        set => PlayerPrefs.SetString(FORCE_USER_ID_PLAYER_PREF, value ?? "");
    }

    /// <summary>Loads a new token. If that fails, it throws and the old token is kept.</summary>
    public static async Task GetToken() => UserToken = User is null ? "" : await Auth!.FetchToken();

    /// <summary>Loads a new token if a player is signed in.</summary>
    static Task CheckCurrentUser() => CurrentSession.UserTokenTask = User is null ? Task.CompletedTask : GetToken();

    protected override async Task<bool> Initialize()
    {
        await Wait.Seconds(0.2f);
        if (Auth is not { } auth || !await auth.IsAvailable())
        {
            // if the local server can't run because of a file error, show that error instead of a connection error
            Send(World.Scenes.Find<LocalServer>()?.StartError is { } fault
                ? new TriggerPlayerDisconnected((int)fault.Error, fault.Path)
                : new TriggerNoInternetError());
            return false;
        }

        for (var tries = triesAtStart; User is { } user && tries > 0; tries--)
            try
            {
                SetUserId(forceUserId ?? user.UserId);
                await CheckCurrentUser();
                break;
            }
            catch (UnknownPlayerException)
            {
                // the account service doesn't know this player any more; the next step of the game's start asks the player what to do
                break;
            }
            catch (Exception failure)
            {
                Log.Exception(failure, "identity at start");
                if (tries > 1)
                    await Wait.Milliseconds(1500);
            }

        auth.UserChanged -= AuthStateChanged;
        auth.UserChanged += AuthStateChanged;
        return true;
    }

    static void SetUserId(string userId)
    {
        UserId = userId;
        CrashReporter.PlayerId = userId;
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

        SetUserId(user.UserId);
        CheckCurrentUser().Forget();
    }

    protected override void OnFocus(bool hasFocus)
    {
        if (!initializationState.Data.hasCompletedInitialization)
            return;

        if (!hasFocus)
            unfocusTime = World.Time.RealSeconds;
        else if (World.Time.RealSeconds - unfocusTime > secondsUntilTokenRefresh)
            CheckCurrentUser().Forget();
    }

    protected override void OnDestroyed()
    {
        Auth?.UserChanged -= AuthStateChanged;
        UserToken = "";
    }

    sealed class Session
    {
        public IIdentityService? Auth;
        public string UserId = "";
        public string UserToken = "";
        public Task? UserTokenTask;
    }
}
