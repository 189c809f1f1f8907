namespace Vantor.UI;

partial class ScoutDialog
{
    const float PanelWidth = 620, PanelHeight = 250, PortraitSize = 300, AnswerButtonHeight = 56;

    /// <summary>The width of the panel's left part, in which the portrait is centred. The portrait is wider.</summary>
    const float PortraitWidthInside = 190;

    /// <summary>Builds the dialog, hidden at first, with the speaking character beside its text.</summary>
    public static (ScoutDialog Dialog, GroupTransition Transition, UICharacter Character) Build(SceneObject parent)
    {
        var root = parent.AddChild("question").FillParent();
        var dialog = root.Add<ScoutDialog>();
        var window = root.AddChild("window").FillParent();
        var darkBackground = window.AddChild("veil").FillParent();
        darkBackground.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        OutsideTapCloser.AddTo(darkBackground, dialog.OnLightBoxClick);

        var panel = window.AddChild("panel");
        panel.Rect!.PlaceAtAnchor(Anchor.Centre, size: new(PanelWidth, PanelHeight), offset: new(0, -20));
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);

        // covers the panel while the dialog shows no buttons
        dialog.clickArea = panel.AddChild("click area").FillParent().AddFadeTransition();

        var character = AddSpeaker(panel);
        dialog.BuildText(panel);
        dialog.BuildButtons(panel);
        var transition = root.AddWindowTransition(window, panel, isPanelOpaque: true).AddWindowSounds();
        return (dialog, transition, character);
    }

    /// <summary>Adds the portrait of the speaking character. It is empty until the caller of the dialog chooses a character.</summary>
    static UICharacter AddSpeaker(SceneObject panel)
    {
        var character = panel.AddCharacter(CharacterType.NONE, size: PortraitSize, framing: CharacterSize.HALF);
        character.onAwake = false;
        character.PinAt(Anchor.BottomLeft, size: new(PortraitSize), offset: new((PortraitWidthInside - PortraitSize) / 2, 6));
        return character;
    }

    /// <summary>Builds the text to the right of the character. Also builds an arrow, which the caller of the dialog can show or hide.</summary>
    void BuildText(SceneObject panel)
    {
        // the text ends above the buttons
        const float heightOfButtonArea = 150;
        text = panel.AddEmptyText(Theme.Heading with { FontSize = 22 });
        text.FillParent();
        text.Rect.OffsetMin = new(PortraitWidthInside + Theme.SpacingM, heightOfButtonArea);
        text.Rect.OffsetMax = new(-Theme.SpacingL, -Theme.SpacingL);

        var arrowIcon = panel.AddIcon("forward_dark", 32);
        arrowIcon.PinAt(Anchor.BottomRight, size: new(32), offset: new(-Theme.SpacingM, Theme.SpacingM));
        arrow = arrowIcon.Object.AddFadeTransition();
    }

    /// <summary>
    /// Builds the buttons for the player's answer: a wide one that leads to another page, and below it two smaller ones to continue and to cancel. The caller
    /// of the dialog sets their texts and actions.
    /// </summary>
    void BuildButtons(SceneObject panel)
    {
        const float width = PanelWidth - PortraitWidthInside - 2 * Theme.SpacingM, height = 2 * AnswerButtonHeight + Theme.SpacingS;
        var buttons = panel.AddChild("buttons").FillParent();
        var column = buttons.AddColumn(spacing: Theme.SpacingS, name: "answers");
        column.PinAt(Anchor.BottomRight, size: new(width, height), offset: new(-Theme.SpacingM, Theme.SpacingL));
        redirectButton = column.AddActionButton(ButtonStyle.Accent, "", height: AnswerButtonHeight, name: "redirect");

        var row = column.AddRow();
        continueButton = row.AddActionButton(ButtonStyle.Secondary, "", height: AnswerButtonHeight, name: "continue");
        cancelButton = row.AddActionButton(ButtonStyle.Navigation, "", height: AnswerButtonHeight, name: "cancel");
        row.ShareWidthAmongChildren();

        buttonsTransition = buttons.AddFadeTransition();
        cancelButton.Object.Add<BackButtonUI>(back => back.button = cancelButton.button);
    }
}
