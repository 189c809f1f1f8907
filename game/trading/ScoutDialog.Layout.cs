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
        var veil = window.AddChild("veil").FillParent();
        veil.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        var panel = window.AddChild("panel");
        panel.Rect!.PlaceAtAnchor(new(0.5f), new(PanelWidth, 250), new(0, -20));
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        var click = panel.AddChild("click area").FillParent();
        var person = panel.AddCharacter(CharacterType.NONE, size: PortraitSize, framing: CharacterSize.HALF);
        person.onAwake = false;
        person.PinAt(Anchor.BottomLeft, size: new(PortraitSize), offset: new((PortraitWidthInside - PortraitSize) / 2, 6));
        dialog.text = panel.AddEmptyText(Theme.Heading with { FontSize = 22 });
        dialog.text.FillParent();
        dialog.text.Rect.OffsetMin = new(PortraitWidthInside + Theme.SpacingM, 150);
        dialog.text.Rect.OffsetMax = new(-Theme.SpacingL, -Theme.SpacingL);
        var arrow = panel.AddIcon("forward_dark", 32);
        arrow.PinAt(Anchor.BottomRight, size: new(32), offset: new(-Theme.SpacingM, Theme.SpacingM));
        var buttons = panel.AddChild("buttons").FillParent();
        var column = buttons.AddColumn(spacing: Theme.SpacingS, name: "answers");
        column.PinAt(Anchor.BottomRight, size: new(PanelWidth - PortraitWidthInside - 2 * Theme.SpacingM, 124), offset: new(-Theme.SpacingM, Theme.SpacingL));
        dialog.redirectButton = column.AddActionButton(ButtonStyle.Accent, "", height: 56, name: "redirect");
        column.AddRow(row =>
        {
            dialog.continueButton = row.AddActionButton(ButtonStyle.Secondary, "", height: 56, name: "continue");
            dialog.cancelButton = row.AddActionButton(ButtonStyle.Navigation, "", height: 56, name: "cancel");
        }).ShareWidthAmongChildren();
        dialog.arrow = arrow.Object.AddFadeTransition();
        dialog.buttonsTransition = buttons.AddFadeTransition();
        dialog.clickArea = click.AddFadeTransition();
        OutsideTapCloser.AddTo(veil, dialog.OnLightBoxClick);
        dialog.cancelButton.Object.Add<BackButtonUI>(back => back.button = dialog.cancelButton.button);
        return (dialog, root.AddWindowTransition(window, panel).AddWindowSounds(), person);
    }
}
