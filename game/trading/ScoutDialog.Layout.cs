namespace Vantor.UI;

partial class ScoutDialog
{
    const float PanelWidth = 620, PortraitSize = 300, PortraitWidthInside = 190;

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
        panel.Rect!.PlaceAtAnchor(new(0.5f), new(PanelWidth, 250), new(0, -20));
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        dialog.clickArea = panel.AddChild("click area").FillParent().AddFadeTransition();

        var character = panel.AddCharacter(CharacterType.NONE, size: PortraitSize, framing: CharacterSize.HALF);
        character.onAwake = false;
        character.PinAt(Anchor.BottomLeft, size: new(PortraitSize), offset: new((PortraitWidthInside - PortraitSize) / 2, 6));
        dialog.BuildText(panel);
        dialog.BuildButtons(panel);
        return (dialog, root.AddWindowTransition(window, panel).AddWindowSounds(), character);
    }

    void BuildText(SceneObject panel)
    {
        text = panel.AddEmptyText(Theme.Heading with { FontSize = 22 });
        text.FillParent();
        text.Rect.OffsetMin = new(PortraitWidthInside + Theme.SpacingM, 150);
        text.Rect.OffsetMax = new(-Theme.SpacingL, -Theme.SpacingL);

        var arrowIcon = panel.AddIcon("forward_dark", 32);
        arrowIcon.PinAt(Anchor.BottomRight, size: new(32), offset: new(-Theme.SpacingM, Theme.SpacingM));
        arrow = arrowIcon.Object.AddFadeTransition();
    }

    /// <summary>Builds the answers: one wide button, and two smaller ones below it.</summary>
    void BuildButtons(SceneObject panel)
    {
        const float buttonHeight = 56;
        var buttons = panel.AddChild("buttons").FillParent();
        var column = buttons.AddColumn(spacing: Theme.SpacingS, name: "answers");
        column.PinAt(Anchor.BottomRight, size: new(PanelWidth - PortraitWidthInside - 2 * Theme.SpacingM, 124), offset: new(-Theme.SpacingM, Theme.SpacingL));
        redirectButton = column.AddActionButton(ButtonStyle.Accent, "", height: buttonHeight, name: "redirect");

        var row = column.AddRow();
        continueButton = row.AddActionButton(ButtonStyle.Secondary, "", height: buttonHeight, name: "continue");
        cancelButton = row.AddActionButton(ButtonStyle.Navigation, "", height: buttonHeight, name: "cancel");
        row.ShareWidthAmongChildren();

        buttonsTransition = buttons.AddFadeTransition();
        cancelButton.Object.Add<BackButtonUI>(back => back.button = cancelButton.button);
    }
}
