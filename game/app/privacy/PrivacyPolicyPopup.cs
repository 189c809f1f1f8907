namespace Vantor.UI;

/// <summary>Shows links to the terms and the privacy policy, and asks for the player's consent.</summary>
public partial class PrivacyPolicyPopup : Component, IKicmpConsentHandler
{
    const float SecondsToCloseIDFA = 0.1f;

    public UIPage thisPopup = null!;

    /// <summary>A button that only other platforms have. Always null here.</summary>
    public Button? idfaButton;
    public SceneObject agreeButton = null!;

    /// <summary>Starts the consent flow.</summary>
    public SceneObject cmpButton = null!;
    public SceneObject closePopupButton = null!;
    public AddressableScriptableReference<RuntimePlayerConfigsScriptable> playerConfigsScriptable = new();
    public bool startedCMPFlow;
    public bool isOnFirstTimeFlow = true;

    readonly Listeners listeners = new();

    PlayerConfigs Configs => playerConfigsScriptable.Value.Data;

    protected override void OnEnabled() => listeners.Add<TriggerPrivacyPopup>(OpenPopup);

    protected override void OnDisabled() => listeners.RemoveAll();

    void OpenPopup(TriggerPrivacyPopup command)
    {
        // only other platforms have this button
        idfaButton?.Object.SetActive(false);

        // during the first start, the popup leads to the consent form; later, the player only agrees
        isOnFirstTimeFlow = command.isFirstTimePopup;
        cmpButton.SetActive(isOnFirstTimeFlow);
        agreeButton.SetActive(!isOnFirstTimeFlow);

        var canCloseWithoutAnswer = Configs.hasSawPrivacyPopup;
        closePopupButton.SetActive(canCloseWithoutAnswer);
        thisPopup.DoPageOpen();
    }

    /// <summary>Closes this popup and, one frame later, starts the consent flow. Does nothing if this popup has already started it.</summary>
    public void TryOpenCMPFlow()
    {
        if (startedCMPFlow)
            return;

        thisPopup.DoPageClose();
        startedCMPFlow = true;
        StartRoutine(HelperCore.WaitAtLeastOneFrame(() => Kicmp.RequestLaunchCompleteConsentInformation(this)));
    }

    public void KicmpConsentFinish() => StartRoutine(HelperCore.WaitAtLeastOneFrame(Agree));

    public void Agree()
    {
        Configs.hasAcceptedPrivacy = true;
        Configs.hasSawPrivacyPopup = true;
        ClosePopup();
    }

    public void ClosePopup()
    {
        Send(new OnChangedPrivacy());
        thisPopup.DoPageClose();
    }

    public void ShowIDFA() => CallLater(SecondsToCloseIDFA, ClosePopup);

    public void ShowTerms() => GameLinks.ShowTerms();

    public void ShowPrivacy() => GameLinks.ShowPrivacy();
}
