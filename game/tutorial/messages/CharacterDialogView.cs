namespace Vantor.UI;

/// <summary>The view of a character's message: the character, the speech balloon and the answer buttons.</summary>
public class CharacterDialogView : Component
{
    public UIPage uiPage = null!;
    public UICharacter characterUI = null!;
    public SceneObject messageBallon = null!;
    public Text textMessage = null!;
    public TypewriterTextUI textTypewriter = null!;
    public SceneObject iconParent = null!, iconParent2 = null!;
    public Image iconImage = null!, iconImage2 = null!;
    public ButtonUI dismissButton = null!, acceptButton = null!;
    public CostButtonUI priceButton = null!;
    public AdButton adButton = null!;

    /// <summary>The dark area that covers the page behind the message. A tap on it can close the message.</summary>
    public Button fadeButton = null!;

    /// <summary>Lets the back key close the message, if a tap outside the message closes it, too.</summary>
    public BackButtonUI fadeBack = null!;

    /// <summary>Lets the back key press the accept button.
    /// This works only if the message has no other button, and if a dark area covers the page behind the message.</summary>
    public BackButtonUI acceptBack = null!;

    /// <summary>The icons of the message. They are released when the view closes or shows another message.</summary>
    readonly List<IDisposable> disposableList = [];
    GenericCharacterDialog genericCharacterDialog = null!;
    DialogSettings dialogSettings = null!;

    /// <summary>Fills the view with a message and its buttons. The task ends when the pictures are loaded.</summary>
    public async Task Fill(GenericCharacterDialog owner, DialogSettings settings)
    {
        ReleaseIcons();
        genericCharacterDialog = owner;
        dialogSettings = settings;
        messageBallon.SetActive(settings.hasMessage);
        textMessage.Content = settings.textMessage;

        FillAnswerButtons(settings);
        ChooseBackKeyAction(settings);
        FillPriceButton(settings);
        FillAdButton(settings);
        fadeButton.Object.SetActive(settings.hasFade);

        // loads all pictures at the same time
        var portraitLoading = characterUI.FillCharacter(settings.characterType, settings.expressionType);
        var firstIconLoading = ShowIcon(iconParent, iconImage, settings.hasIcon, settings.iconPath);
        var secondIconLoading = ShowIcon(iconParent2, iconImage2, settings.hasIcon2, settings.iconPath2);
        await Task.WhenAll(portraitLoading, firstIconLoading, secondIconLoading);
    }

    /// <summary>Fills the buttons that accept or dismiss the message.</summary>
    void FillAnswerButtons(DialogSettings settings)
    {
        if (CanOnlyDismiss(settings))
        {
            // uses the accept button to dismiss the message, because the dismiss button looks like a refusal
            FillButton(dismissButton, isShown: false, settings.dismissButtonText, OnDimissButton);
            FillButton(acceptButton, isShown: true, settings.dismissButtonText, OnDimissButton);
        }
        else
        {
            FillButton(dismissButton, isShown: settings.hasDismissButton, settings.dismissButtonText, OnDimissButton);
            FillButton(acceptButton, isShown: settings.hasAcceptButton, settings.acceptButtonText, settings.acceptButtonAction);
        }
    }

    /// <summary>Lets the back key do the same as a tap outside the message, or press the accept button if there is no other button.</summary>
    void ChooseBackKeyAction(DialogSettings settings)
    {
        fadeBack.Enabled = settings.fadeCloseDialog;
        var hasNoOtherButton = CanOnlyDismiss(settings) || (!settings.hasDismissButton && !HasPaidAnswer(settings));
        acceptBack.Enabled = settings.hasFade && hasNoOtherButton;
    }

    static bool CanOnlyDismiss(DialogSettings settings) => settings.hasDismissButton && !settings.hasAcceptButton && !HasPaidAnswer(settings);

    static bool HasPaidAnswer(DialogSettings settings) => settings.hasPriceButton || settings.hasAdButton;

    static void FillButton(ButtonUI button, bool isShown, string? text, Action? action)
    {
        button.Object.SetActive(isShown);
        button.FillButton(action, text);
    }

    /// <summary>Fills the button for an answer that has a price, or hides it.</summary>
    void FillPriceButton(DialogSettings settings)
    {
        priceButton.Object.SetActive(settings.hasPriceButton);
        if (!settings.hasPriceButton)
            return;

        // if the player can't pay, the button opens the store. From there, the player returns to the source page
        priceButton.SetSourcePage(canGoToStore: true, settings.priceButtonSourcePage ?? "");
        priceButton.FillCheckCostButton(OnPriceButtonPaid, settings.priceButtonText, settings.priceButtonCostData);
    }

    void FillAdButton(DialogSettings settings)
    {
        if (settings.hasAdButton)
            adButton.FillAdButton(OnAdFullyWatched, settings.adButtonAdLocation, settings.adButtonText);
        else
            adButton.Object.SetActive(false);
    }

    /// <summary>Loads an icon and shows it. The icon stays hidden if its picture doesn't exist.</summary>
    async Task ShowIcon(SceneObject container, Image image, bool isShown, string? path)
    {
        container.SetActive(false);
        if (!isShown || path is null)
            return;

        // this list loses the icon when the view closes or shows another message
        var icon = new AddressableAsset<Picture>(path);
        disposableList.Add(icon);
        var picture = await icon.Load();
        var isStillNeeded = disposableList.Contains(icon);
        if (picture is null || !isStillNeeded)
            return;

        image.Picture = picture;
        container.SetActive(true);
    }

    /// <summary>Plays the opening animation, and shows the text letter by letter.</summary>
    public void Open()
    {
        uiPage.DoPageOpen();
        fadeButton.Object.SetActive(dialogSettings.hasFade);
        if (textTypewriter.Object.IsActiveInHierarchy)
            textTypewriter.ShowText(dialogSettings.textMessage, withAnimation: true);
    }

    public void Close() => uiPage.DoPageClose();

    protected override void OnDisabled() => ReleaseIcons();

    void ReleaseIcons()
    {
        disposableList.ForEach(static icon => icon.Dispose());
        disposableList.Clear();
    }

    /// <summary>Shows the whole text immediately, if it is still appearing letter by letter.</summary>
    public void OnBalloonClicked()
    {
        if (textTypewriter.IsTyping)
            textTypewriter.ShowText(dialogSettings.textMessage, withAnimation: false);
    }

    public void OnFadeClicked()
    {
        if (dialogSettings.fadeCloseDialog)
            CloseDialog();
    }

    public void CloseDialog() => genericCharacterDialog.CloseDialog();

    void OnDimissButton() => CloseAndRun(dialogSettings.dismissButtonAction);

    void OnPriceButtonPaid() => CloseAndRun(dialogSettings.priceButtonAction);

    void OnAdFullyWatched(OnShowAdEnd _) => CloseAndRun(dialogSettings.adButtonAction);

    void CloseAndRun(Action? action)
    {
        CloseDialog();
        action?.Invoke();
    }
}
