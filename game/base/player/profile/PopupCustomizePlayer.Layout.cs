namespace Vantor.NetworthViews;

partial class PopupCustomizePlayer
{
    public const string PageName = "IN_CUSTOMIZE_PLAYER";

    const float PictureSize = 190, Ring = 4;

    public static PopupCustomizePlayer Build(SceneObject layer)
    {
        var popupObject = layer.Child("customize_player").FillParent();
        return popupObject.Add<PopupCustomizePlayer>(popup =>
        {
            var page = popup.page = popupObject.Dialog(new(Texts.Base, "profile"), popup.Fill, 500, popup.ClosePopup).AsPage(PageName);
            popup.interactableCanvas = popupObject.Find("body")!.Add<CanvasGroup>();
            page.onEnterPage.Add(popup.OnEnterPopup);
            page.onExitPage.Add(popup.OnExitPopup);
        });
    }

    void Fill(SceneObject panel)
    {
        var row = panel.Row(row =>
        {
            row.IconButton(ButtonStyle.See, "left", () => EditCharacterIndex(next: false), 56, "previous");
            var disc = row.Child("picture").SetSize(PictureSize, PictureSize);
            disc.Add<BoxGraphic>(static shape => shape.Style = Theme.Disc with { Radius = PictureSize, Border = Ring, BorderColour = Theme.Teal });
            characterImage = disc.Picture(null, PictureSize);
            characterImage.Object.FillParent(Ring);
            characterImage.Style = CharacterFactory.GetDiscStyle(PictureSize);
            row.IconButton(ButtonStyle.See, "right", () => EditCharacterIndex(next: true), 56, "next");
        }, Theme.SpacingL, name: "avatar").Get<RowLayout>()!;
        row.StretchesChildren = false;
        row.Alignment = new(0.5f);
        SceneObject invalidText = null!;
        TextField field = null!;
        panel.Column(column =>
        {
            column.Row(line =>
            {
                line.Text(new LocalizedText(Texts.Base, "your_name"), Theme.Label);
                invalidText = line.Text(new LocalizedText(Texts.Base, "invalid_name"),
                    Theme.Label with { Colour = Theme.RedEdge, Align = TextAlign.Right, Wraps = false }).Object.SetSize(grow: 1);
            });
            field = column.TextField("", maxLength: PlayerInfoData.MaxNameLength, name: "name");
            field.Hint!.Localized(new(Texts.Base, "name_hint"));
            // keeps the typed name when the player presses Escape, because the new picture is kept, too
            field.EscapeKeepsText = true;
        }, Theme.SpacingXS, new Insets(0, Theme.SpacingXS), "your name");
        var outline = field.Object.Child("outline").FillParent(-2);
        outline.AddBackground(Theme.SelectionFrame with { Radius = 16, Border = 3, BorderColour = Theme.Red });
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
        panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "done"), Done, name: "done").PressOnEnter();
    }
}
