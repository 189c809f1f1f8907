namespace Vantor.UI;

/// <summary>The settings popup: sounds, notifications, language, privacy and account.</summary>
public partial class PopupSettings : Component
{
    /// <summary>The name under which the popup is opened.</summary>
    public const string PageName = CityPages.Settings;

    const float COOLDOWN_LOCALIZATION = 0.3f;

    public AddressableScriptableReference<RuntimePlayerConfigsScriptable> playerConfigs = new();
    public SceneObject soundOff = null!;
    public SceneObject musicOff = null!;
    public SceneObject ambienceOff = null!;
    public SceneObject pushNotificationsOff = null!;
    public Button buttonPushNotification = null!;
    public Button localizationPreviousButton = null!;
    public Button localizationNextButton = null!;
    public Text userIdText = null!;
    public SceneObject googlePlayButton = null!;

    /// <summary>A button that only other platforms have. Always null here.</summary>
    public SceneObject? appleButton;

    public IReadOnlyList<string> languagesLocales = StringTables.Languages;

    readonly Listeners listeners = new();

    PlayerConfigs playerConfigsData => playerConfigs.Value.Data;

    protected override void OnCreated() => listeners
        .Add<OnChangedPrivacy>(_ => UpdateScreen())
        .Add<OnSignOnProcessCompleted>(_ => UpdateScreen());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => UpdateScreen();

    public void UpdateScreen()
    {
        soundOff.SetActive(!playerConfigsData.enabledSound);
        musicOff.SetActive(!playerConfigsData.enabledMusic);
        ambienceOff.SetActive(!playerConfigsData.enabledAmbience);
        pushNotificationsOff.SetActive(!NotificationPermission.AreNotificationsEnabled);
        userIdText.Localize(StartUpScreenFactory.GetStartUpText("settings_player_id"), SaveGameController.UserID);

        // only a player without an account can link one
        var hasNoAccount = SignOnController.GetLoginStatusObject()?.currentSignOnType == SignOnController.SignOnType.ANONYMOUS;
        googlePlayButton.SetActive(hasNoAccount);
        appleButton?.SetActive(false);
    }

    public void ChangeSound() => ToggleSetting(ref playerConfigsData.enabledSound);

    public void ChangeMusic() => ToggleSetting(ref playerConfigsData.enabledMusic);

    public void ChangeAmbience() => ToggleSetting(ref playerConfigsData.enabledAmbience);

    public void ChangePushNotifications()
    {
        NotificationPermission.SetNotificationsEnabled(!NotificationPermission.AreNotificationsEnabled);
        UpdateScreen();
    }

    void ToggleSetting(ref bool setting)
    {
        setting = !setting;
        UpdateScreen();
    }

    public void ChangeToPreviousLanguage()
    {
        if (localizationPreviousButton.IsInteractable)
            ChangeLanguage(-1);
    }

    public void ChangeToNextLanguage()
    {
        if (localizationNextButton.IsInteractable)
            ChangeLanguage(1);
    }

    /// <param name="increment">1 for the next language, -1 for the previous one.</param>
    void ChangeLanguage(int increment)
    {
        DisableLanguageButtonsForMoment();

        // the first language follows the last one
        var count = languagesLocales.Count;
        var newIndex = (FindCurrentLanguageIndex() + increment + count) % count;
        playerConfigsData.languageCode = languagesLocales[newIndex];
        StringTables.Language = playerConfigsData.languageCode;
    }

    /// <summary>Returns the position of the current language in the list, or 0 if the list doesn't contain it.</summary>
    int FindCurrentLanguageIndex()
    {
        for (var index = 0; index < languagesLocales.Count; index++)
            if (languagesLocales[index] == playerConfigsData.languageCode)
                return index;
        return 0;
    }

    void DisableLanguageButtonsForMoment()
    {
        SetLanguageButtons(interactable: false);
        CallLater(COOLDOWN_LOCALIZATION, () => SetLanguageButtons(interactable: true));
    }

    void SetLanguageButtons(bool interactable)
    {
        localizationPreviousButton.IsInteractable = interactable;
        localizationNextButton.IsInteractable = interactable;
    }

    public void StartLinkAccounts(SignOnController.SignOnType signOnProvider) =>
        Send(new TriggerStartSignInProcess(signOnProvider, shouldTryLinkingAccount: true));

    public void OpenPrivacy() => Send(new TriggerPrivacyPopup(isFirstTimePopup: false));

    public void ClosePopup() => Send(new TriggerClosePopup());

    public void ShowTerms() => GameLinks.ShowTerms();

    public void ShowPrivacy() => GameLinks.ShowPrivacy();
}
