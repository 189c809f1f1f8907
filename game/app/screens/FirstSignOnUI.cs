namespace Vantor.UI;

/// <summary>A popup in which a new player selects how to sign in.</summary>
public partial class FirstSignOnUI : Component
{
    const string PRE_LOGIN_GOOGLE_LOCALIZATION = "sign_in_google_prelogin";

    public PerPlatformButtons[] perPlataformButtons = [];
    public UIPage thisPopup = null!;

    /// <summary>The text of the button that signs in with an account. It can show the account's name.</summary>
    public Text? googleLoginText;

    readonly Listeners listeners = new();

    protected override void OnEnabled() => listeners.Add<TriggerSignInSelection>(ShowSignInMethods);

    protected override void OnDisabled() => listeners.RemoveAll();

    void ShowSignInMethods(TriggerSignInSelection selection)
    {
        if (!selection.isFirstSignOn)
            return;

        OpenPage(doEnable: true);

        // the desktop version has the same buttons as the version with the games service
        foreach (var button in perPlataformButtons)
            button.go.SetActive(button.showInGoogle);

        var accountName = selection.existingAccountName;
        var hasServiceRecognisedPlayer = accountName.Length > 0;
        if (hasServiceRecognisedPlayer)
            googleLoginText?.Localize(new(TextTables.Common, PRE_LOGIN_GOOGLE_LOCALIZATION), accountName);
    }

    public void OpenPage(bool doEnable)
    {
        if (doEnable)
            thisPopup.DoPageOpen();
        else
            thisPopup.DoPageClose();
    }

    public void StartLoginProcess(SignOnController.SignOnType signOnType)
    {
        OpenPage(doEnable: false);
        Send(new TriggerStartSignInProcess(signOnType, shouldTryLinkingAccount: false));
    }

    /// <summary>A sign-in button, and the platforms on which it is visible.</summary>
    public record PerPlatformButtons(SceneObject go, bool showInGoogle, bool showInApple);
}
