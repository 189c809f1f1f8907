namespace Vantor.UI;

/// <summary>One message of a character, with the buttons and pictures below it.</summary>
public class DialogSettings
{
    public CharacterDialogType characterDialogType;
    public CharacterType characterType;
    public ExpressionType expressionType = ExpressionType.NONE;
    public string textMessage;
    public bool hasMessage = true;

    public bool hasDismissButton;
    public bool dimissCloseDialog;
    public string? dismissButtonText;
    public Action? dismissButtonAction;

    public bool hasPriceButton;
    public string? priceButtonText;
    public CostData? priceButtonCostData;
    public Action? priceButtonAction;

    /// <summary>The page to which the player returns from the store. The store opens if the player can't pay the price.</summary>
    public string? priceButtonSourcePage;

    public bool hasAdButton;
    public string? adButtonText;
    public Action? adButtonAction;
    public string? adButtonAdLocation;

    public bool hasAcceptButton;
    public string? acceptButtonText;
    public Action? acceptButtonAction;

    public bool hasIcon;
    public string? iconPath;
    public bool hasIcon2;
    public string? iconPath2;

    public bool hasFade;

    /// <summary>True if a tap outside the message closes it.</summary>
    public bool fadeCloseDialog;

    public DialogSettings(
        CharacterType characterType,
        ExpressionType expressionType,
        string textMessage,
        CharacterDialogType characterDialogType = CharacterDialogType.NONE)
    {
        this.characterType = characterType;
        this.expressionType = expressionType;
        this.textMessage = textMessage;
        this.characterDialogType = characterDialogType;
    }

    public DialogSettings(
        CharacterType characterType, string textMessage, CharacterDialogType characterDialogType = CharacterDialogType.NONE)
        : this(characterType, ExpressionType.NONE, textMessage, characterDialogType) { }

    /// <summary>Adds a button with which the player refuses or closes the message.</summary>
    public DialogSettings AddDismissButton(string text, bool closeDialog = true, Action? action = null)
    {
        hasDismissButton = true;
        dimissCloseDialog = closeDialog;
        dismissButtonText = text;
        dismissButtonAction = action;
        return this;
    }

    /// <summary>Hides the text, so that only the character, the pictures and the buttons are shown.</summary>
    public DialogSettings RemoveMessage()
    {
        hasMessage = false;
        return this;
    }

    /// <summary>Adds a button with a price. If the price is watching an ad, it adds an ad button instead.</summary>
    public DialogSettings AddPriceButton(string text, CostData costData, Action? action = null, string? sourcePage = null, string? adLocation = null)
    {
        if (costData.currencySubType == CurrencyType.AD_WATCH)
            return AddAdButton(text, action, adLocation);

        hasPriceButton = true;
        priceButtonText = text;
        priceButtonCostData = costData;
        priceButtonAction = action;
        priceButtonSourcePage = sourcePage;
        return this;
    }

    /// <summary>Adds a button that shows an ad. The action runs when the player has watched the whole ad.</summary>
    /// <param name="adLocation">The id that names the ad's place in the game, in the form "feature~benefit".</param>
    public DialogSettings AddAdButton(string text, Action? action = null, string? adLocation = null)
    {
        hasAdButton = true;
        adButtonText = text;
        adButtonAction = action;
        adButtonAdLocation = adLocation;
        return this;
    }

    /// <summary>Adds a picture below the text.</summary>
    public DialogSettings AddIcon(string iconPath)
    {
        hasIcon = true;
        this.iconPath = iconPath;
        return this;
    }

    /// <summary>Adds a second picture, beside the first one.</summary>
    public DialogSettings AddIcon2(string iconPath2)
    {
        hasIcon2 = true;
        this.iconPath2 = iconPath2;
        return this;
    }

    /// <summary>Darkens the screen behind the message.</summary>
    /// <param name="fadeCloseDialog">True if a tap on the dark area closes the message.</param>
    public DialogSettings AddFade(bool fadeCloseDialog = false)
    {
        hasFade = true;
        this.fadeCloseDialog = fadeCloseDialog;
        return this;
    }

    /// <summary>Adds a button that runs the action. It doesn't close the message.</summary>
    public DialogSettings AddAcceptButton(string text, Action? action = null)
    {
        hasAcceptButton = true;
        acceptButtonText = text;
        acceptButtonAction = action;
        return this;
    }
}
