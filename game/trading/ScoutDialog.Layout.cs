namespace Vantor.UI;

partial class ScoutDialog
{
    const float Width = 620, Person = 300, PersonInside = 190;

    /// <summary>Builds the dialogue, hidden, with the speaking character beside it.</summary>
    public static (ScoutDialog Dialog, GroupTransition Transition, UICharacter Character) Build(SceneObject layer)
    {
        var home = layer.Child("question").Filling();
        var dialog = home.Add<ScoutDialog>();
        var window = home.Child("window").Filling();
        var veil = window.Child("veil").Filling();
        veil.Add<Shape>(static shape => shape.Style = Theme.Veil);
        var panel = window.Child("panel");
        panel.Rect!.At(new(0.5f), new(Width, 250), new(0, -20));
        panel.Add<Layer>();
        panel.Add<Shape>(static shape => shape.Style = Theme.Panel);
        var click = panel.Child("click area").Filling();
        var person = panel.Person(CharacterType.NONE, size: Person, framing: CharacterSize.HALF);
        person.onAwake = false;
        person.Object.Pinned(Vector2.Zero, new(Person), new((PersonInside - Person) / 2, 6));
        dialog.text = panel.Text("", Theme.Heading with { Size = 22 });
        dialog.text.Object.Filling();
        dialog.text.Rect.OffsetMin = new(PersonInside + Theme.Room, 150);
        dialog.text.Rect.OffsetMax = new(-Theme.Wide, -Theme.Wide);
        var arrow = panel.Icon("forward_dark", 32);
        arrow.Object.Pinned(new(1, 0), new(32), new(-Theme.Room, Theme.Room));
        var buttons = panel.Child("buttons").Filling();
        var column = buttons.Column(null, Theme.Space, name: "answers");
        column.Pinned(new(1, 0), new(Width - PersonInside - 2 * Theme.Room, 124), new(-Theme.Room, Theme.Wide));
        dialog.redirectButton = column.ActionButton(Style.Go, "", height: 56, name: "redirect");
        column.Row(row =>
        {
            dialog.continueButton = row.ActionButton(Style.Quiet, "", height: 56, name: "continue");
            dialog.cancelButton = row.ActionButton(Style.See, "", height: 56, name: "cancel");
        }).Get<RowGroup>()!.Spreads = true;
        dialog.arrow = arrow.Object.Fading();
        dialog.buttonsTransition = buttons.Fading();
        dialog.clickArea = click.Fading();
        Outside.Closes(veil, dialog.OnLightBoxClick);
        dialog.cancelButton.Object.Add<BackButtonUI>(back => back.button = dialog.cancelButton.button);
        return (dialog, home.Appearing(window, panel).Heard(), person);
    }
}
