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
            .Add<TriggerSignInAgain>(_ => TryStep(RepeatSignIn).Forget());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override async Task<bool> Initialize()
    {
        // listens before the sign-in begins, so that it can't miss the event
        var completion = HelperCore.WaitEvent<OnSignOnProcessCompleted>();
        await TryStep(StartSignIn);
        await completion;

        await Wait.Seconds(1);
        if (FirebaseController.UserTokenTask is { } tokenTask)
            await HelperCore.WaitUntil(() => tokenTask.IsCompleted);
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

    /// <summary>Repeats the step that has failed: either the linking of an account or the sign-in.</summary>
    Task RepeatSignIn() => shouldLinkAccounts ? SignInManually(typeToLink, linkAccounts: true) : StartSignIn();

    /// <summary>Signs in the player without a question if possible. Otherwise, lets the player select a sign-in method.</summary>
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

    /// <summary>Stores the sign-in state again if the player has signed in before. Otherwise, does nothing.</summary>
    void RestoreSignInState()
    {
        if (FirebaseController.User is not null)
        {
            var isAccount = FirebaseController.Auth!.IsSignedInWithAccount;
            SetSuccesfulAccountTypeLogin(isAccount ? SignOnType.GOOGLE_PLAY : SignOnType.ANONYMOUS);
            return;
        }

        var hasInstallId = PlayerPrefs.GetString(InitializeCustomIDsController.KEY_INSTALL_ID).Length > 0;
        if (hasInstallId)
            SetSuccesfulAccountTypeLogin(SignOnType.ANONYMOUS);
    }

    /// <summary>Signs in with the stored identity or, if there is none, with the sign-in method that the player used last. Never creates a new
    /// player.</summary>
    async Task SignInWithLastMethod()
    {
        var type = signOnStatusSave.currentSignOnType;
        if (FirebaseController.User is not null)
            await FirebaseController.GetToken();
        else
            await SignInWithoutStoredIdentity(type);

        // signs in to the games service, too, which restores the account's file if it was lost
        if (type == SignOnType.GOOGLE_PLAY)
            await gamesService.AuthenticateSilently();
        CompleteSignIn(type);
    }

    async Task SignInWithoutStoredIdentity(SignOnType type)
    {
        var provider = GetProvider(type);
        if (await provider.TryAutomaticAuthentication() != SignOnStatus.LOGGED_IN)
            throw new SignOnException(type, didFirstLogin: true, isManual: false);

        // a player without an account is already signed in now
        if (type != SignOnType.GOOGLE_PLAY)
            return;

        var token = await provider.GetAuthenticationToken();
        await FirebaseController.Auth!.SignIn(token, isReturning: true);
    }

    /// <summary>Signs in with the method that the player has selected. An error message informs the player if this fails.</summary>
    async Task SignInManually(SignOnType type, bool linkAccounts)
    {
        shouldLinkAccounts = linkAccounts;
        typeToLink = type;

        var status = await GetProvider(type).DoManualAuthentication();
        if (status == SignOnStatus.LOGGED_IN)
        {
            await RetrieveProviderToken(type);
            return;
        }

        Log.Exception(new SignOnException(type, signOnStatusSave.didFirstLogin, isManual: true));
        SendSignInError();
    }

    /// <summary>Gets the token of the sign-in method, and signs in to the identity service with it.</summary>
    async Task RetrieveProviderToken(SignOnType type)
    {
        var provider = GetProvider(type);
        var token = await provider.GetAuthenticationToken();
        if (token.Length == 0)
        {
            HandleMissingToken(type);
            return;
        }

        var user = await provider.LoginOnFirebase(token, shouldLinkAccounts);
        if (user is not null)
            CompleteSignIn(type);
        else
            SendSignInError();
    }

    /// <summary>Continues without a token if the stored identity is sufficient, otherwise shows an error message.</summary>
    void HandleMissingToken(SignOnType type)
    {
        var wasGuest = signOnStatusSave is { currentSignOnType: SignOnType.ANONYMOUS, didFirstLogin: true };
        if (wasGuest)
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
        var usedAccountBefore = type != SignOnType.ANONYMOUS && type == signOnStatusSave.currentSignOnType;
        if (FirebaseController.User is null || !usedAccountBefore)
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
