namespace Vantor.NetworthViews;

partial class PopupCustomizePlayer
{
    public const string PageName = "IN_CUSTOMIZE_PLAYER";

    const float PictureSize = 190, RingWidth = 4;

    public static PopupCustomizePlayer Build(SceneObject layer)
    {
        var popupObject = layer.AddChild("customize_player").FillParent();
        return popupObject.Add<PopupCustomizePlayer>(popup =>
        {
            var page = popup.page = popupObject.AddDialog(new(TextTables.Common, "profile"), popup.BuildContent, 500, popup.ClosePopup).ConvertToPage(PageName);
            popup.interactableCanvas = popupObject.Find("body")!.Add<CanvasGroup>();
            page.onEnterPage.Add(popup.OnEnterPopup);
            page.onExitPage.Add(popup.OnExitPopup);
        });
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            row.AddIconButton(ButtonStyle.Navigation, "left", () => EditCharacterIndex(next: false), 56, "previous");
            var disc = row.AddChild("picture").SetSize(PictureSize, PictureSize);
            disc.Add<BoxGraphic>(static shape => shape.Style =
                Theme.Disc with { CornerRadius = PictureSize, BorderWidth = RingWidth, BorderColour = Theme.Teal });
            characterImage = disc.AddEmptyPicture(PictureSize);
            characterImage.FillParent(RingWidth);
            characterImage.Style = CharacterFactory.GetRoundPortraitStyle(PictureSize);
            row.AddIconButton(ButtonStyle.Navigation, "right", () => EditCharacterIndex(next: true), 56, "next");
        }, Theme.SpacingL, name: "avatar").AlignChildren(Anchor.Centre);
        SceneObject invalidText = null!;
        TextField field = null!;
        panel.AddColumn(column =>
        {
            column.AddRow(line =>
            {
                line.AddText(new LocalizedText(TextTables.Common, "your_name"), Theme.Label);
                invalidText = line.AddText(new LocalizedText(TextTables.Common, "invalid_name"),
                    Theme.Label with { Colour = Theme.RedEdge, Align = TextAlign.Right, Wraps = false }).Object.SetSize(grow: 1);
            });
            field = column.AddTextField("", maxLength: PlayerInfoData.MaxNameLength, name: "name");
            field.HintGraphic!.Localize(new(TextTables.Common, "name_hint"));

            // keeps the typed name when the player presses Escape, because this popup keeps all other changes, too
            field.EscapeKeepsText = true;
        }, Theme.SpacingXS, new Insets(0, Theme.SpacingXS), "your name");
        var outline = field.Object.AddChild("outline").FillParent(-2);
        outline.AddBackground(Theme.SelectionFrame with { CornerRadius = 16, BorderWidth = 3, BorderColour = Theme.Red });
        namePlayer = field.Object.Add<InputFieldName>(nameField =>
        {
            nameField.inputField = field;
            nameField.outlineInputField = outline;
            nameField.invalidText = invalidText;
            nameField.invalidTextColor = Theme.Red;
        });
        namePlayer.OnEndEditNameWithSuccessEvent.Add(_ => OnEndEditName());
        namePlayer.OnEndEditNameWithNotSuccessEvent.Add(_ => OnEndEditName());
        namePlayer.OnEndNotEditNameEvent.Add(OnEndEditName);
        var censor = new InputValidatorController.CensorVaidateIsMacth();
        censor.onValidateCensorIsMacth.Add(namePlayer.OnValidateCensorIsMacth);
        censor.onValidateCensorIsNotMacth.Add(namePlayer.OnValidateCensorIsNotMacth);
        field.Object.Add<InputValidatorController>(validator =>
        {
            validator.inputField = field;
            validator.validatorBase = censor;
        });
        panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "done"), CloseIfNameIsValid, name: "done").PressOnEnterKey();
    }
}
