namespace Vantor.UI;

partial class ButtonCategory
{
    public static readonly PooledTemplate<ButtonCategory> Template = new("category", static parent =>
    {
        ButtonCategory result = null!;
        SceneObject selected = null!;
        Image icon = null!;
        Text name = null!, count = null!;
        var button = parent.PressableBox(Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { Radius = 14 }, () => result.OnClickButton(), "category", face =>
        {
            selected = face.Child("selected").FillParent(-3);
            selected.AddBackground(Theme.SelectionFrame with { Radius = 16, Border = 4 });
            icon = face.Picture(null, 37);
            icon.Object.PinAt(new(0, 0.5f), new(37), new(6, 0));
            name = face.Text("", Theme.CardName with { Size = 13, MinSize = 9, Align = TextAlign.Left, LineHeight = 1.02f });
            name.Object.PinAt(new(1, 1), new(82, 40), new(-3, -4));
            count = face.Text("", Theme.Note with { Size = 14 });
            count.Object.PinAt(new(1, 0), new(82, 20), new(-3, 4));
        }).AddClickSound();
        var notice = button.Object.Badge("!").Object.Parent!.PinAt(Vector2.One, new(24), new(13, 12));
        var done = button.Object.Icon("check_circle", 22).Object.PinAt(new(1, 0), new(22), new(-Theme.SpacingXS, Theme.SpacingXS));
        return result = button.Object.Add<ButtonCategory>(view =>
        {
            view.icon = icon;
            view.categoryName = name;
            view.fiilBarTxt = count;
            view.notifyObj = notice;
            view.completedObj = done;
            view.selectedObj = selected;
        });
    });
}
