namespace Kindra.ConsentManagementPlatform;

/// <summary>Asks the player for his consent to the use of personal data, step by step. Only one such flow can run at a time.</summary>
public static class Kicmp
{
    sealed class Flow
    {
        public IConsentService Service = new EmptyConsentService();
        public IKicmpConsentHandler? Handler;
    }

    static Flow Current => World.Current.GetSingleton<Flow>();

    /// <summary>The service that shows the consent form and stores the answers.</summary>
    public static IConsentService Service
    {
        get => Current.Service;
        set => Current.Service = value;
    }

    /// <summary>The handler that is called when the current flow ends, or null.</summary>
    public static IKicmpConsentHandler? consentHandler => Current.Handler;

    public static bool IsConsentFormRequired => Service.PrivacyOptions == PrivacyOptionsRequirement.Required;

    public static void RequestLaunchCompleteConsentInformation(IKicmpConsentHandler consentHandler) => Begin(consentHandler);

    public static void RequestLaunchCmpConsentInformation(IKicmpConsentHandler consentHandler) => Begin(consentHandler);

    public static void RequestSettingsConsentInformation(IKicmpConsentHandler consentHandler) => Begin(consentHandler);

    /// <summary>Shows only the popup that explains the consent form, without the form itself.</summary>
    public static void RequestLaunchWarmupConsentInformation(Action continueAction)
    {
        if (continueAction is null)
            throw new ArgumentNullException(nameof(continueAction), "ActionHandleContinueClicked cannot be null");
        ShowWarmup(() =>
        {
            CleanHandlers();
            continueAction();
        });
    }

    public static void CleanHandlers() => Current.Handler = null;

    static void Begin(IKicmpConsentHandler consentHandler)
    {
        Current.Handler = consentHandler ?? throw new ArgumentNullException(nameof(consentHandler), "ConsentHandler cannot be null");
        Run().Forget();
    }

    static async Task Run()
    {
        var failure = await Try(() => Service.UpdateInformation(isUnderAge: false));
        if (failure is not null || Service.Status is ConsentStatus.NotRequired or ConsentStatus.Obtained)
            Finish();
        else
            ShowWarmup(() => ShowForm().Forget());
    }

    static async Task ShowForm()
    {
        await Try(Service.ShowFormIfRequired);
        Finish();
    }

    /// <summary>Runs a step and returns its error message, or null if it succeeded. Also catches exceptions, so that the flow always ends.</summary>
    static async Task<string?> Try(Func<Task<string?>> step)
    {
        try
        {
            return await step();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "consent service");
            return failure.Message;
        }
    }

    static void Finish()
    {
        var handler = Current.Handler;
        CleanHandlers();
        handler?.KicmpConsentFinish();
    }

    static void ShowWarmup(Action continueAction)
    {
        if (World.Current.Scenes.Find<KicmpWarmupPopup>() is { } popup)
        {
            popup.Show(continueAction);
            return;
        }
        Log.Exception(new InvalidOperationException("KicmpCanvas not found"));
        continueAction();
    }
}
