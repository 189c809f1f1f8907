using ForbiddenWordCheck = Vantor.InputValidatorController.CensorVaidateIsMacth;

namespace Vantor.NetworthViews;

partial class PopupCustomizePlayer
{
    public const string PageName = "IN_CUSTOMIZE_PLAYER";

    const float PictureSize = 190, RingWidth = 4, ArrowButtonSize = 56;

    public static PopupCustomizePlayer Build(SceneObject layer)
    {
        var popupObject = layer.AddChild("customize_player").FillParent();
        return popupObject.Add<PopupCustomizePlayer>(popup =>
        {
            var dialog = popupObject.AddDialog(new(TextTables.Common, "profile"), popup.BuildContent, width: 500, close: popup.ClosePopup);
            popup.page = dialog.ConvertToPage(PageName);
            popup.page.onEnterPage.Add(popup.OnEnterPopup);
            popup.page.onExitPage.Add(popup.OnExitPopup);

            // this part of the popup ignores taps while a picture loads
            popup.interactableCanvas = popupObject.Find("body")!.Add<CanvasGroup>();
        });
    }

    void BuildContent(SceneObject panel)
    {
        BuildPictureRow(panel);
        BuildNameColumn(panel);
        panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "done"), CloseIfNameIsValid, name: "done").PressOnEnterKey();
    }

    /// <summary>Adds the player's picture, between two buttons that switch to the previous and the next one.</summary>
    void BuildPictureRow(SceneObject panel)
    {
        var row = panel.AddRow(spacing: Theme.SpacingL, name: "avatar").AlignChildren(Anchor.Centre);
        row.AddIconButton(ButtonStyle.Navigation, "left", () => EditCharacterIndex(next: false), ArrowButtonSize, "previous");

        var disc = row.AddChild("picture").SetSize(PictureSize, PictureSize);
        disc.Add<BoxGraphic>(static shape => shape.Style =
            Theme.Disc with { CornerRadius = PictureSize, BorderWidth = RingWidth, BorderColour = Theme.Teal });
        characterImage = disc.AddEmptyPicture(PictureSize);
        characterImage.FillParent(RingWidth);
        characterImage.Style = CharacterFactory.GetRoundPortraitStyle(PictureSize);

        row.AddIconButton(ButtonStyle.Navigation, "right", () => EditCharacterIndex(next: true), ArrowButtonSize, "next");
    }

    /// <summary>Adds the field for the player's name, with a label above it.</summary>
    void BuildNameColumn(SceneObject panel)
    {
        var column = panel.AddColumn(spacing: Theme.SpacingXS, padding: new Insets(0, Theme.SpacingXS), name: "your name");
        var invalidNameText = AddLabelRow(column);
        var field = column.AddTextField("", maxLength: PlayerInfoData.MaxNameLength, name: "name");
        field.HintGraphic!.Localize(new(TextTables.Common, "name_hint"));

        // the Escape key ends the input, but keeps the typed name, because the popup keeps all other changes, too
        field.EscapeKeepsText = true;

        AddNameHandler(field, invalidNameText);
        AddForbiddenWordCheck(field);
    }

    /// <summary>Adds the label of the name field, and to its right the warning for an invalid name. Returns the warning.</summary>
    static SceneObject AddLabelRow(SceneObject column)
    {
        var row = column.AddRow();
        row.AddText(new LocalizedText(TextTables.Common, "your_name"), Theme.Label);
        var warningStyle = Theme.Label with { Colour = Theme.RedEdge, Align = TextAlign.Right, Wraps = false };
        return row.AddText(new LocalizedText(TextTables.Common, "invalid_name"), warningStyle).Object.SetSize(grow: 1);
    }

    /// <summary>Saves the typed name, or shows a red outline and a warning if it is invalid.</summary>
    void AddNameHandler(TextField field, SceneObject invalidNameText)
    {
        var outline = field.Object.AddChild("outline").FillParent(-2);
        outline.AddBackground(Theme.SelectionFrame with { CornerRadius = 16, BorderWidth = 3, BorderColour = Theme.Red });

        namePlayer = field.Object.Add<InputFieldName>(nameField =>
        {
            nameField.inputField = field;
            nameField.outlineInputField = outline;
            nameField.invalidText = invalidNameText;
            nameField.invalidTextColor = Theme.Red;
        });

        // the popup accepts taps again after each of these events
        var nameSaved = namePlayer.OnEndEditNameWithSuccessEvent;
        var nameRejected = namePlayer.OnEndEditNameWithNotSuccessEvent;
        var nameUnchanged = namePlayer.OnEndNotEditNameEvent;
        nameSaved.Add(_ => OnEndEditName());
        nameRejected.Add(_ => OnEndEditName());
        nameUnchanged.Add(OnEndEditName);
    }

    /// <summary>Checks the name for forbidden words when the player has finished typing.</summary>
    void AddForbiddenWordCheck(TextField field)
    {
        var check = new ForbiddenWordCheck();
        var wordFound = check.onValidateCensorIsMacth;
        var noWordFound = check.onValidateCensorIsNotMacth;
        wordFound.Add(namePlayer.RejectName);
        noWordFound.Add(namePlayer.SaveNameIfValid);

        field.Object.Add<InputValidatorController>(validator =>
        {
            validator.inputField = field;
            validator.validatorBase = check;
        });
    }
}
