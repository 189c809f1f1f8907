namespace Kindra.ConsentManagementPlatform;

/// <summary>Runs the consent flow: asks the player step by step for consent to the use of personal data. Don't start it while it is running.</summary>
public static class Kicmp
{
    static ConsentFlow CurrentFlow => World.Current.GetSingleton<ConsentFlow>();

    /// <summary>The service that shows the consent form and stores the answers.</summary>
    public static IConsentService ConsentService
    {
        get => CurrentFlow.ConsentService;
        set => CurrentFlow.ConsentService = value;
    }

    /// <summary>The handler that is called when the running consent flow ends, or null.</summary>
    public static IKicmpConsentHandler? consentHandler => CurrentFlow.FlowEndHandler;

    public static bool IsConsentFormRequired => ConsentService.PrivacyOptionsStatus == PrivacyOptionsRequirement.Required;

    public static void RequestLaunchCompleteConsentInformation(IKicmpConsentHandler consentHandler) => StartFlow(consentHandler);

    public static void RequestLaunchCmpConsentInformation(IKicmpConsentHandler consentHandler) => StartFlow(consentHandler);

    public static void RequestSettingsConsentInformation(IKicmpConsentHandler consentHandler) => StartFlow(consentHandler);

    /// <summary>Shows only the popup that explains the consent form, without the form itself.</summary>
    /// <param name="continueAction">Called when the player closes the popup. The handler of the consent flow isn't called.</param>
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

    /// <summary>Removes the <see cref="consentHandler"/>, so that it isn't called any more.</summary>
    public static void CleanHandlers() => CurrentFlow.FlowEndHandler = null;

    static void StartFlow(IKicmpConsentHandler consentHandler)
    {
        CurrentFlow.FlowEndHandler = consentHandler ?? throw new ArgumentNullException(nameof(consentHandler), "ConsentHandler cannot be null");
        RunFlow().Forget();
    }

    /// <summary>Finds out whether the player's consent is needed. If it is, explains the consent form and then shows it.</summary>
    static async Task RunFlow()
    {
        var error = await TryStep(static () => ConsentService.UpdateRequirementsAndGetError(isUnderAge: false));
        var isConsentNeeded = error is null && ConsentService.Status is not (ConsentStatus.NotRequired or ConsentStatus.Obtained);
        if (isConsentNeeded)
            ShowWarmup(() => ShowConsentForm().Forget());
        else
            EndFlow();
    }

    static async Task ShowConsentForm()
    {
        await TryStep(ConsentService.ShowRequiredFormAndGetError);
        EndFlow();
    }

    /// <summary>Runs a step and returns its error message, or null if it succeeded. Also catches exceptions, so that the flow always ends.</summary>
    static async Task<string?> TryStep(Func<Task<string?>> step)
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

    static void EndFlow()
    {
        var handler = CurrentFlow.FlowEndHandler;
        CleanHandlers();
        handler?.KicmpConsentFinish();
    }

    /// <summary>Shows the popup that explains the consent form. Continues without it if the popup doesn't exist.</summary>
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

    sealed class ConsentFlow
    {
        public IConsentService ConsentService = new ConsentNotRequiredService();
        public IKicmpConsentHandler? FlowEndHandler;
    }
}
