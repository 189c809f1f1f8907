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

    /// <summary>The page to come back to from the store.</summary>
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

    /// <summary>A tap beside the message closes it.</summary>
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
}
