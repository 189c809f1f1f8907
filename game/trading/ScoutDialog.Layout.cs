namespace Vantor.UI;

partial class ScoutDialog
{
    const float Width = 620, Person = 300, PersonInside = 190;

    /// <summary>Builds the dialog, hidden at first, with the speaking character beside its text.</summary>
    public static (ScoutDialog Dialog, GroupTransition Transition, UICharacter Character) Build(SceneObject parent)
    {
        var root = parent.Child("question").FillParent();
        var dialog = root.Add<ScoutDialog>();
        var window = root.Child("window").FillParent();
        var veil = window.Child("veil").FillParent();
        veil.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        var panel = window.Child("panel");
        panel.Rect!.PlaceAt(new(0.5f), new(Width, 250), new(0, -20));
        panel.Add<TextureLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        var click = panel.Child("click area").FillParent();
        var person = panel.Person(CharacterType.NONE, size: Person, framing: CharacterSize.HALF);
        person.onAwake = false;
        person.Object.PinAt(Vector2.Zero, new(Person), new((PersonInside - Person) / 2, 6));
        dialog.text = panel.Text("", Theme.Heading with { Size = 22 });
        dialog.text.Object.FillParent();
        dialog.text.Rect.OffsetMin = new(PersonInside + Theme.SpacingM, 150);
        dialog.text.Rect.OffsetMax = new(-Theme.SpacingL, -Theme.SpacingL);
        var arrow = panel.Icon("forward_dark", 32);
        arrow.Object.PinAt(new(1, 0), new(32), new(-Theme.SpacingM, Theme.SpacingM));
        var buttons = panel.Child("buttons").FillParent();
        var column = buttons.Column(null, Theme.SpacingS, name: "answers");
        column.PinAt(new(1, 0), new(Width - PersonInside - 2 * Theme.SpacingM, 124), new(-Theme.SpacingM, Theme.SpacingL));
        dialog.redirectButton = column.ActionButton(ButtonStyle.Go, "", height: 56, name: "redirect");
        column.Row(row =>
        {
            dialog.continueButton = row.ActionButton(ButtonStyle.Secondary, "", height: 56, name: "continue");
            dialog.cancelButton = row.ActionButton(ButtonStyle.See, "", height: 56, name: "cancel");
        }).Get<RowLayout>()!.DistributesSpace = true;
        dialog.arrow = arrow.Object.AddFadeTransition();
        dialog.buttonsTransition = buttons.AddFadeTransition();
        dialog.clickArea = click.AddFadeTransition();
        OutsideTapCloser.AddTo(veil, dialog.OnLightBoxClick);
        dialog.cancelButton.Object.Add<BackButtonUI>(back => back.button = dialog.cancelButton.button);
        return (dialog, root.AddWindowTransition(window, panel).AddSounds(), person);
    }
}
