namespace Vantor;

/// <summary>Keeps the id and the token of the signed-in player up to date while the game runs.</summary>
public class FirebaseController : InitializationSystem
{
    const string FORCE_USER_ID_PLAYER_PREF = "force_user_id";

    /// <summary>A new token is loaded if the player returns to the game's window after more than this many seconds.</summary>
    const float SecondsUntilTokenRefresh = 300;

    /// <summary>The pause before this step of the game's start.</summary>
    const float StartDelaySeconds = 0.2f;

    /// <summary>How often the game's start tries to load a token.</summary>
    const int MaxAttemptsAtStart = 4;
    const int MillisecondsBetweenAttempts = 1500;

    /// <summary>The time at which the player has left the game's window, in seconds since the game's start.</summary>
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
        get
        {
            var userId = PlayerPrefs.GetString(FORCE_USER_ID_PLAYER_PREF);
            return string.IsNullOrWhiteSpace(userId) ? null : userId;
        }
        set => PlayerPrefs.SetString(FORCE_USER_ID_PLAYER_PREF, value ?? "");
    }

    /// <summary>Loads a new token. If that fails, it throws and the old token is kept.</summary>
    public static async Task GetToken() => UserToken = User is null ? "" : await Auth!.FetchToken();

    /// <summary>Loads a new token if a player is signed in. The returned task is also stored in <see cref="UserTokenTask"/>.</summary>
    static Task CheckCurrentUser()
    {
        var tokenTask = User is null ? Task.CompletedTask : GetToken();
        CurrentSession.UserTokenTask = tokenTask;
        return tokenTask;
    }

    /// <summary>Loads a new token if a player is signed in.</summary>
    static Task RefreshToken() => CheckCurrentUser();

    /// <summary>Waits for the account service, and then loads the token of the signed-in player. Returns false if the service can't be reached.</summary>
    protected override async Task<bool> Initialize()
    {
        await Wait.Seconds(StartDelaySeconds);
        var auth = Auth;
        if (auth is null || !await auth.IsAvailable())
        {
            ShowConnectionError();
            return false;
        }

        await LoadTokenAtStart();

        // removes the handler first, because this step of the game's start can be repeated
        auth.UserChanged -= AuthStateChanged;
        auth.UserChanged += AuthStateChanged;
        return true;
    }

    void ShowConnectionError()
    {
        // if the local server can't run because of a file error, that error is shown instead of a connection error
        var fileError = World.Scenes.Find<LocalServer>()?.StartError;
        if (fileError is null)
            Send(new TriggerNoInternetError());
        else
            Send(new TriggerPlayerDisconnected((int)fileError.Error, fileError.Path));
    }

    /// <summary>Loads a token if a player is signed in. Repeats failed attempts some times, and then continues without a token.</summary>
    static async Task LoadTokenAtStart()
    {
        for (var attempt = 1; attempt <= MaxAttemptsAtStart; attempt++)
        {
            var user = User;
            if (user is null)
                return;

            try
            {
                SetUserIdAtStart(user);
                await RefreshToken();
                return;
            }
            catch (UnknownPlayerException)
            {
                // the next step of the game's start asks the player what to do
                return;
            }
            catch (Exception failure)
            {
                Log.Exception(failure, "identity at start");
                if (attempt < MaxAttemptsAtStart)
                    await Wait.Milliseconds(MillisecondsBetweenAttempts);
            }
        }
    }

    /// <summary>Sets the id of the signed-in player. If this device has stored another id in <see cref="forceUserId"/>, uses that one instead.</summary>
    static void SetUserIdAtStart(IdentityUser user) => SetUserId(forceUserId ?? user.UserId);

    static void SetUserId(string userId)
    {
        UserId = userId;
        CrashReporter.PlayerId = userId;
    }

    /// <summary>Called when another player has signed in, or when no player is signed in any more.</summary>
    static void AuthStateChanged()
    {
        var user = User;
        if (user is null)
        {
            UserId = "";
            return;
        }

        var isOtherPlayer = user.UserId != UserId;
        if (isOtherPlayer)
        {
            SetUserId(user.UserId);
            RefreshToken().Forget();
        }
    }

    protected override void OnFocus(bool hasFocus)
    {
        if (!initializationState.Data.hasCompletedInitialization)
            return;

        if (!hasFocus)
        {
            unfocusTime = World.Time.RealSeconds;
            return;
        }

        var secondsInBackground = World.Time.RealSeconds - unfocusTime;
        if (secondsInBackground > SecondsUntilTokenRefresh)
            RefreshToken().Forget();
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
