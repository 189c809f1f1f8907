using static Vantor.ISignOnProvider;

namespace Vantor;

/// <summary>Signs in the player, either with the method that was used last or with one that the player selects.</summary>
public class SignOnController : InitializationSystem
{
    const string SIGN_ON_SAVE = "DidFirstSignOn";
    const float SecondsAfterSignIn = 1;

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
            .Add<TriggerStartSignInProcess>(command =>
                RunOrShowError(() => SignInWithMethod(command.desiredType, command.shouldTryLinkingAccount)).Forget())
            .Add<TriggerSignInAgain>(_ => RunOrShowError(RepeatSignIn).Forget());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Signs in the player, and waits until the token with which the game sends its requests is loaded.</summary>
    protected override async Task<bool> Initialize()
    {
        // listens before the sign-in begins, so that it can't miss the event
        var completion = HelperCore.WaitEvent<OnSignOnProcessCompleted>();
        await RunOrShowError(StartSignIn);
        await completion;

        await Wait.Seconds(SecondsAfterSignIn);
        if (FirebaseController.UserTokenTask is { } tokenTask)
            await HelperCore.WaitUntil(() => tokenTask.IsCompleted);
        return true;
    }

    /// <summary>Runs a sign-in step and shows an error message if it fails, because the game can't continue without a player.</summary>
    async Task RunOrShowError(Func<Task> step)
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

    /// <summary>Repeats the step that has failed: either the linking of an account or the sign-in.</summary>
    Task RepeatSignIn() => shouldLinkAccounts ? SignInWithMethod(typeToLink, linkAccounts: true) : StartSignIn();

    /// <summary>Signs in the player without a question if possible. Otherwise, lets the player select a sign-in method.</summary>
    async Task StartSignIn()
    {
        shouldLinkAccounts = false;
        signOnStatusSave = GetLoginStatusObject() ?? new LocalSave();
        if (HasDoneFirstSignOn())
        {
            await SignInWithLastMethod();
            return;
        }

        var isPcEditionOfMobilePlatform = AndroidGooglePlayTools.isPC;
        var hasSignedOut = signOnStatusSave.forceRefresh;
        var isSamplePlayer = App.GameStartUp.Current.UsesSamplePlayer && !hasSignedOut;
        if (isPcEditionOfMobilePlatform)
            await SignInWithMethod(SignOnType.GOOGLE_PLAY, linkAccounts: false);
        else if (isSamplePlayer)
            await SignInWithMethod(SignOnType.ANONYMOUS, linkAccounts: false);
        else
            await AskForSignInMethod();
    }

    async Task AskForSignInMethod()
    {
        var accountStatus = await GetProvider(SignOnType.GOOGLE_PLAY).TryAutomaticAuthentication();
        var accountName = accountStatus == SignOnStatus.LOGGED_IN ? gamesService.DisplayName : "";
        Send(new TriggerSignInSelection(isFirstSignOn: true, accountName));
    }

    /// <summary>
    /// Returns whether the player has signed in before. If the stored sign-in state is missing, detects this from the identity service or the install ID.
    /// </summary>
    bool HasDoneFirstSignOn()
    {
        var isStateMissing = signOnStatusSave is { forceRefresh: false, didFirstLogin: false };
        if (isStateMissing)
            RestoreSignInState();
        return signOnStatusSave.didFirstLogin;
    }

    /// <summary>Stores the missing sign-in state again if other data shows that the player has signed in before.</summary>
    void RestoreSignInState()
    {
        var hasStoredIdentity = FirebaseController.User is not null;
        if (hasStoredIdentity)
        {
            var isAccount = FirebaseController.Auth!.IsSignedInWithAccount;
            StoreSignInMethod(isAccount ? SignOnType.GOOGLE_PLAY : SignOnType.ANONYMOUS);
            return;
        }

        // the game creates the install ID only after the first sign-in
        var hasInstallId = PlayerPrefs.GetString(InitializeCustomIDsController.KEY_INSTALL_ID).Length > 0;
        if (hasInstallId)
            StoreSignInMethod(SignOnType.ANONYMOUS);
    }

    /// <summary>Signs in with the stored identity or, if there is none, with the sign-in method that the player used last. Never creates a new
    /// player.</summary>
    async Task SignInWithLastMethod()
    {
        var type = signOnStatusSave.currentSignOnType;
        var hasStoredIdentity = FirebaseController.User is not null;
        if (hasStoredIdentity)
        {
            // loads the token with which the game sends its requests
            await FirebaseController.GetToken();
        }
        else
            await SignInWithoutStoredIdentity(type);

        // also signs in to the games service, because this restores the account's file if it was lost
        if (type == SignOnType.GOOGLE_PLAY)
            await gamesService.AuthenticateSilently();
        CompleteSignIn(type);
    }

    async Task SignInWithoutStoredIdentity(SignOnType type)
    {
        // signs in a guest to the identity service, but an account only to the games service
        var status = await GetProvider(type).TryAutomaticAuthentication();
        if (status != SignOnStatus.LOGGED_IN)
            throw CreateAutomaticSignInError(type);

        // the games service then provides the token with which the account signs in to the identity service
        var isAccount = type == SignOnType.GOOGLE_PLAY;
        if (isAccount)
        {
            var token = await RetrieveProviderToken(type);
            await FirebaseController.Auth!.SignIn(token, isReturning: true);
        }
    }

    /// <summary>Creates the error for a returning player who couldn't be signed in without a question.</summary>
    static SignOnException CreateAutomaticSignInError(SignOnType type) => new(type, didFirstLogin: true, isManual: false);

    /// <summary>Signs in with the given method. An error message informs the player if this fails.</summary>
    /// <param name="linkAccounts">True to connect the account with the player who is already signed in.</param>
    async Task SignInWithMethod(SignOnType type, bool linkAccounts)
    {
        // RepeatSignIn uses these values after a failure
        shouldLinkAccounts = linkAccounts;
        typeToLink = type;

        var status = await GetProvider(type).DoManualAuthentication();
        if (status == SignOnStatus.LOGGED_IN)
        {
            await SignInToIdentityService(type);
            return;
        }

        Log.Exception(new SignOnException(type, signOnStatusSave.didFirstLogin, isManual: true));
        SendSignInError();
    }

    /// <summary>Signs in to the identity service with the token of the sign-in method, or links the player's account with it.</summary>
    async Task SignInToIdentityService(SignOnType type)
    {
        var token = await RetrieveProviderToken(type);
        if (token.Length == 0)
        {
            HandleMissingToken(type);
            return;
        }

        var user = await GetProvider(type).LoginOnFirebase(token, shouldLinkAccounts);
        if (user is not null)
            CompleteSignIn(type);
        else
            SendSignInError();
    }

    Task<string> RetrieveProviderToken(SignOnType type) => GetProvider(type).GetAuthenticationToken();

    /// <summary>Signs in without a token if the player has used the same account before. All others get an error message: guests who have played before are
    /// told that there is no connection, and the others that the sign-in has failed.</summary>
    void HandleMissingToken(SignOnType type)
    {
        var hasSignedInWithoutToken = TryForceCompleteLogin(type);
        if (hasSignedInWithoutToken)
            return;

        Log.Exception(new TokenException(type, signOnStatusSave.didFirstLogin));
        var isReturningGuest = signOnStatusSave is { currentSignOnType: SignOnType.ANONYMOUS, didFirstLogin: true };
        if (isReturningGuest)
            Send(new TriggerNoInternetError());
        else
            SendSignInError();
    }

    /// <summary>Completes the sign-in with the stored identity if it belongs to the same account. Otherwise returns false.</summary>
    bool TryForceCompleteLogin(SignOnType type)
    {
        var hasStoredIdentity = FirebaseController.User is not null;
        var isLastUsedAccount = type != SignOnType.ANONYMOUS && type == signOnStatusSave.currentSignOnType;
        if (!hasStoredIdentity || !isLastUsedAccount)
            return false;

        CompleteSignIn(type);
        return true;
    }

    void CompleteSignIn(SignOnType type)
    {
        StoreSignInMethod(type);
        Send(new OnSignOnProcessCompleted());
    }

    /// <summary>Stores that the player has signed in, and with which method.</summary>
    void StoreSignInMethod(SignOnType type) => SetSuccesfulAccountTypeLogin(type);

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
