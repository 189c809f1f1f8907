namespace Vantor.UI;

partial class ButtonCategory
{
    public static readonly PooledTemplate<ButtonCategory> Template = new("category", static parent =>
    {
        ButtonCategory result = null!;
        SceneObject selected = null!;
        Image icon = null!;
        Text name = null!, count = null!;
        var button = parent.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = 14 },
            () => result.OnClickButton(), "category", face =>
            {
                selected = face.AddChild("selected").FillParent(-3);
                selected.AddBackground(Theme.SelectionFrame with { CornerRadius = 16, BorderWidth = 4 });
                icon = face.AddEmptyPicture(37);
                icon.PinAt(Anchor.Left, size: new(37), offset: new(6, 0));
                name = face.AddEmptyText(Theme.CardName with { FontSize = 13, MinFontSize = 9, Align = TextAlign.Left, LineHeightFactor = 1.02f });
                name.PinAt(Anchor.TopRight, size: new(82, 40), offset: new(-3, -4));
                count = face.AddEmptyText(Theme.Note with { FontSize = 14 });
                count.PinAt(Anchor.BottomRight, size: new(82, 20), offset: new(-3, 4));
            }).AddClickSound();
        var notice = button.Object.AddExclamationBadge().PinAt(Anchor.TopRight, size: new(24), offset: new(13, 12));
        var done = button.Object.AddIcon("check_circle", 22).Object.PinAt(Anchor.BottomRight, size: new(22), offset: new(-Theme.SpacingXS, Theme.SpacingXS));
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
