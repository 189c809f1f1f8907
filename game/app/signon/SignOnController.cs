using static Vantor.ISignOnProvider;

namespace Vantor;

/// <summary>Signs the player in: as last time, or as the player chooses.</summary>
public class SignOnController : InitializationSystem
{
    const string SIGN_ON_SAVE = "DidFirstSignOn";

    public enum SignOnType
    {
        ANONYMOUS = 0,
        GOOGLE_PLAY = 1,
        APPLE = 2,
        APPLE_GAME_CENTER = 3,
    }

    /// <summary>What this device remembers of earlier sign-ins.</summary>
    public class LocalSave
    {
        public bool didFirstLogin;
        public SignOnType currentSignOnType;

        /// <summary>The player signed out: the next start asks again.</summary>
        public bool forceRefresh;
    }

    readonly Listeners listeners = new();
    LocalSave signOnStatusSave = new();
    bool shouldLinkAccounts;
    SignOnType linkedType;

    public IGamesService games = null!;

    ISignOnProvider[] providers = [];

    /// <summary>Null when nobody has ever signed in.</summary>
    public static LocalSave? GetLoginStatusObject() => PlayerPrefs.GetObject<LocalSave?>(SIGN_ON_SAVE, null);

    /// <summary>Signs out: the next start asks again.</summary>
    public static void DeleteLoginStatus() => PlayerPrefs.SetObject(SIGN_ON_SAVE, new LocalSave { forceRefresh = true });

    protected override void OnCreated()
    {
        providers = [new AnonymousSignOn(), new GooglePlayGamesSignOn(games)];
        listeners
            .Add<TriggerStartSignInProcess>(command => Try(() => SignInManually(command.desiredType, command.shouldTryLinkingAccount)).Forget())
            .Add<TriggerSignInAgain>(_ => Try(() => shouldLinkAccounts ? SignInManually(linkedType, linkAccounts: true) : Begin()).Forget());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override async Task<bool> Initialize()
    {
        var completion = HelperCore.WaitEvent<OnSignOnProcessCompleted>();
        await Try(Begin);
        await completion;
        await Wait.Seconds(1);
        if (FirebaseController.UserTokenTask is { } token)
            await HelperCore.WaitUntil(() => token.IsCompleted);
        return true;
    }

    /// <summary>Without a player there is nothing to go on with, so every failure has its screen.</summary>
    async Task Try(Func<Task> step)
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
        catch (StorageFault fault)
        {
            Log.Exception(fault, "sign-on");
            Send(new TriggerPlayerDisconnected((int)fault.Trouble, fault.Path));
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "sign-on");
            SendError();
        }
    }

    async Task Begin()
    {
        shouldLinkAccounts = false;
        signOnStatusSave = GetLoginStatusObject() ?? new LocalSave();
        if (HasDoneFirstSignOn())
            await SignInAsLastTime();
        else if (AndroidGooglePlayTools.isPC)
            await SignInManually(SignOnType.GOOGLE_PLAY, linkAccounts: false);
        else if (App.StartUp.Now.IsPlayerPrepared && !signOnStatusSave.forceRefresh)
            await SignInManually(SignOnType.ANONYMOUS, linkAccounts: false);
        else
        {
            var isKnown = await Provider(SignOnType.GOOGLE_PLAY).TryAutomaticAuthentication() == SignOnStatus.LOGGED_IN;
            Send(new TriggerSignInSelection(isFirstSignOn: true, isKnown ? games.DisplayName : ""));
        }
    }

    /// <summary>A player whom the identity service remembers has signed in, even if the preferences are lost. A device that was
    /// installed before sign-ins were remembered counts as signed in without a name.</summary>
    bool HasDoneFirstSignOn()
    {
        if (signOnStatusSave is { forceRefresh: false, didFirstLogin: false })
            if (FirebaseController.User is not null)
                SetSuccesfulAccountTypeLogin(FirebaseController.Auth!.IsAccount ? SignOnType.GOOGLE_PLAY : SignOnType.ANONYMOUS);
            else if (PlayerPrefs.GetString(InitializeCustomIDsController.KEY_INSTALL_ID).Length > 0)
                SetSuccesfulAccountTypeLogin(SignOnType.ANONYMOUS);
        return signOnStatusSave.didFirstLogin;
    }

    /// <summary>Signs in by what the identity service remembers. Only when it has forgotten everything the provider is asked,
    /// and nobody becomes a new player on the way.</summary>
    async Task SignInAsLastTime()
    {
        var type = signOnStatusSave.currentSignOnType;
        if (FirebaseController.User is not null)
            await FirebaseController.GetToken();
        else if (await Provider(type).TryAutomaticAuthentication() != SignOnStatus.LOGGED_IN)
            throw new SignOnException(type, didFirstLogin: true, isManual: false);
        else if (type == SignOnType.GOOGLE_PLAY)
            await FirebaseController.Auth!.SignIn(await Provider(type).GetAuthenticationToken(), isReturning: true);
        if (type == SignOnType.GOOGLE_PLAY)
            // its file may be the one that was lost
            await games.AuthenticateSilently();
        Complete(type);
    }

    async Task SignInManually(SignOnType type, bool linkAccounts)
    {
        (shouldLinkAccounts, linkedType) = (linkAccounts, type);
        if (await Provider(type).DoManualAuthentication() == SignOnStatus.LOGGED_IN)
        {
            await RetrieveProviderToken(type);
            return;
        }
        Log.Exception(new SignOnException(type, signOnStatusSave.didFirstLogin, isManual: true));
        SendError();
    }

    async Task RetrieveProviderToken(SignOnType type)
    {
        var token = await Provider(type).GetAuthenticationToken();
        if (token.Length > 0)
        {
            if (await Provider(type).LoginOnFirebase(token, shouldLinkAccounts) is not null)
                Complete(type);
            else
                SendError();
        }
        else if (signOnStatusSave is { currentSignOnType: SignOnType.ANONYMOUS, didFirstLogin: true })
        {
            Log.Exception(new TokenException(type, didFirstLogin: true));
            Send(new TriggerNoInternetError());
        }
        else if (!TryForceCompleteLogin(type))
        {
            Log.Exception(new TokenException(type, signOnStatusSave.didFirstLogin));
            SendError();
        }
    }

    /// <summary>The games service is away, but the identity service still knows its player.</summary>
    bool TryForceCompleteLogin(SignOnType type)
    {
        if (FirebaseController.User is null || type == SignOnType.ANONYMOUS || type != signOnStatusSave.currentSignOnType)
            return false;
        Complete(type);
        return true;
    }

    void Complete(SignOnType type)
    {
        SetSuccesfulAccountTypeLogin(type);
        Send(new OnSignOnProcessCompleted());
    }

    void SetSuccesfulAccountTypeLogin(SignOnType type)
    {
        signOnStatusSave = new LocalSave { didFirstLogin = true, currentSignOnType = type };
        PlayerPrefs.SetObject(SIGN_ON_SAVE, signOnStatusSave);
    }

    ISignOnProvider Provider(SignOnType type) =>
        Array.Find(providers, provider => provider.ThisType == type) ?? throw new ArgumentException($"Nobody signs in by {type} on this platform");

    void SendError() => Send(new TriggerSignInError(failedToLinkAccount: shouldLinkAccounts, failedToSignIn: !shouldLinkAccounts));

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
}
