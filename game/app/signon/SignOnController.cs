using static Vantor.ISignOnProvider;

namespace Vantor;

/// <summary>Signs in the player, either with the method that was used last or with one that the player selects.</summary>
public class SignOnController : InitializationSystem
{
    const string SIGN_ON_SAVE = "DidFirstSignOn";

    readonly Listeners listeners = new();
    LocalSave signOnStatusSave = new();
    bool shouldLinkAccounts;
    SignOnType typeToLink;

    public IGamesService gamesService = null!;

    ISignOnProvider[] providers = [];

    /// <summary>Returns the stored sign-in state, or null if no player has signed in on this device.</summary>
    public static LocalSave? GetLoginStatusObject() => PlayerPrefs.GetObject<LocalSave?>(SIGN_ON_SAVE, null);

    /// <summary>Signs out. The next start asks for a sign-in method.</summary>
    public static void DeleteLoginStatus() => PlayerPrefs.SetObject(SIGN_ON_SAVE, new LocalSave { forceRefresh = true });

    protected override void OnCreated()
    {
        providers = [new AnonymousSignOn(), new GooglePlayGamesSignOn(gamesService)];
        listeners
            .Add<TriggerStartSignInProcess>(command => TryStep(() => SignInManually(command.desiredType, command.shouldTryLinkingAccount)).Forget())
            .Add<TriggerSignInAgain>(_ => TryStep(() => shouldLinkAccounts ? SignInManually(typeToLink, linkAccounts: true) : StartSignIn()).Forget());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override async Task<bool> Initialize()
    {
        var completion = HelperCore.WaitEvent<OnSignOnProcessCompleted>();
        await TryStep(StartSignIn);
        await completion;
        await Wait.Seconds(1);
        if (FirebaseController.UserTokenTask is { } token)
            await HelperCore.WaitUntil(() => token.IsCompleted);
        return true;
    }

    /// <summary>Runs a sign-in step and shows an error message if it fails, because the game can't continue without a player.</summary>
    async Task TryStep(Func<Task> step)
    {
        try
        {
            await step();
        }
        catch (UnknownPlayerException failure)
        {
            Log.Exception(failure, "sign-on");
            Send(new TriggerSignInError(failedToLinkAccount: false, failedToSignIn: false, isPlayerUnknown: true));
        }
        catch (StorageException fault)
        {
            Log.Exception(fault, "sign-on");
            Send(new TriggerPlayerDisconnected((int)fault.Error, fault.Path));
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "sign-on");
            SendSignInError();
        }
    }

    async Task StartSignIn()
    {
        shouldLinkAccounts = false;
        signOnStatusSave = GetLoginStatusObject() ?? new LocalSave();
        if (HasDoneFirstSignOn())
            await SignInWithLastMethod();
        else if (AndroidGooglePlayTools.isPC)
            await SignInManually(SignOnType.GOOGLE_PLAY, linkAccounts: false);
        else if (App.GameStartUp.Current.UsesSamplePlayer && !signOnStatusSave.forceRefresh)
            await SignInManually(SignOnType.ANONYMOUS, linkAccounts: false);
        else
        {
            var isKnown = await GetProvider(SignOnType.GOOGLE_PLAY).TryAutomaticAuthentication() == SignOnStatus.LOGGED_IN;
            Send(new TriggerSignInSelection(isFirstSignOn: true, isKnown ? gamesService.DisplayName : ""));
        }
    }

    /// <summary>
    /// Returns whether the player has signed in before. If the stored sign-in state is missing, detects this from the identity service or the install ID.
    /// </summary>
    bool HasDoneFirstSignOn()
    {
        if (signOnStatusSave is { forceRefresh: false, didFirstLogin: false })
            if (FirebaseController.User is not null)
                SetSuccesfulAccountTypeLogin(FirebaseController.Auth!.IsSignedInWithAccount ? SignOnType.GOOGLE_PLAY : SignOnType.ANONYMOUS);
            else if (PlayerPrefs.GetString(InitializeCustomIDsController.KEY_INSTALL_ID).Length > 0)
                SetSuccesfulAccountTypeLogin(SignOnType.ANONYMOUS);
        return signOnStatusSave.didFirstLogin;
    }

    /// <summary>Signs in with the stored identity or, if there is none, with the sign-in method that the player used last. Never creates a new
    /// player.</summary>
    async Task SignInWithLastMethod()
    {
        var type = signOnStatusSave.currentSignOnType;
        if (FirebaseController.User is not null)
            await FirebaseController.GetToken();
        else if (await GetProvider(type).TryAutomaticAuthentication() != SignOnStatus.LOGGED_IN)
            throw new SignOnException(type, didFirstLogin: true, isManual: false);
        else if (type == SignOnType.GOOGLE_PLAY)
            await FirebaseController.Auth!.SignIn(await GetProvider(type).GetAuthenticationToken(), isReturning: true);
        if (type == SignOnType.GOOGLE_PLAY)
            // signs in to the games service, too, which restores the account's file if it was lost
            await gamesService.AuthenticateSilently();
        CompleteSignIn(type);
    }

    async Task SignInManually(SignOnType type, bool linkAccounts)
    {
        shouldLinkAccounts = linkAccounts;
        typeToLink = type;
        if (await GetProvider(type).DoManualAuthentication() == SignOnStatus.LOGGED_IN)
        {
            await RetrieveProviderToken(type);
            return;
        }

        Log.Exception(new SignOnException(type, signOnStatusSave.didFirstLogin, isManual: true));
        SendSignInError();
    }

    async Task RetrieveProviderToken(SignOnType type)
    {
        var token = await GetProvider(type).GetAuthenticationToken();
        if (token.Length > 0)
        {
            if (await GetProvider(type).LoginOnFirebase(token, shouldLinkAccounts) is not null)
                CompleteSignIn(type);
            else
                SendSignInError();
        }
        else if (signOnStatusSave is { currentSignOnType: SignOnType.ANONYMOUS, didFirstLogin: true })
        {
            Log.Exception(new TokenException(type, didFirstLogin: true));
            Send(new TriggerNoInternetError());
        }
        else if (!TryForceCompleteLogin(type))
        {
            Log.Exception(new TokenException(type, signOnStatusSave.didFirstLogin));
            SendSignInError();
        }
    }

    /// <summary>Completes the sign-in with the stored identity if the games service isn't available. Returns false if no suitable identity is stored.</summary>
    bool TryForceCompleteLogin(SignOnType type)
    {
        if (FirebaseController.User is null || type == SignOnType.ANONYMOUS || type != signOnStatusSave.currentSignOnType)
            return false;
        CompleteSignIn(type);
        return true;
    }

    void CompleteSignIn(SignOnType type)
    {
        SetSuccesfulAccountTypeLogin(type);
        Send(new OnSignOnProcessCompleted());
    }

    void SetSuccesfulAccountTypeLogin(SignOnType type)
    {
        signOnStatusSave = new LocalSave { didFirstLogin = true, currentSignOnType = type };
        PlayerPrefs.SetObject(SIGN_ON_SAVE, signOnStatusSave);
    }

    ISignOnProvider GetProvider(SignOnType type) =>
        Array.Find(providers, provider => provider.ThisType == type) ?? throw new ArgumentException($"There is no sign-in method {type} on this platform");

    void SendSignInError() => Send(new TriggerSignInError(failedToLinkAccount: shouldLinkAccounts, failedToSignIn: !shouldLinkAccounts));

    public class SignOnException : Exception
    {
        public SignOnException(SignOnType signOnType, bool didFirstLogin, bool isManual)
            : base($"A unexpected error occurred when trying to sign in through {signOnType}")
        {
            Data[nameof(signOnType)] = signOnType.ToString();
            Data[nameof(didFirstLogin)] = didFirstLogin.ToString();
            Data[nameof(isManual)] = isManual.ToString();
        }
    }

    public class TokenException : Exception
    {
        public TokenException(SignOnType signOnType, bool didFirstLogin) : base("A unexpected error occurred when trying to retrieve provider token")
        {
            Data[nameof(signOnType)] = signOnType.ToString();
            Data[nameof(didFirstLogin)] = didFirstLogin.ToString();
        }
    }

    public enum SignOnType
    {
        ANONYMOUS = 0,
        GOOGLE_PLAY = 1,
        APPLE = 2,
        APPLE_GAME_CENTER = 3,
    }

    /// <summary>The sign-in state that is stored on this device.</summary>
    public class LocalSave
    {
        public bool didFirstLogin;
        public SignOnType currentSignOnType;

        /// <summary>True after the player has signed out. The next start then asks for a sign-in method.</summary>
        public bool forceRefresh;
    }
}
