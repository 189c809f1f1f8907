namespace Vantor.UI;

partial class ButtonCategory
{
    public static readonly PooledTemplate<ButtonCategory> Template = new("category", Build);

    static ButtonCategory Build(SceneObject parent)
    {
        // created first, because the button calls its methods
        var view = new ButtonCategory();
        var style = Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = 14 };
        var button = parent.AddBoxButton(style, onClick: view.OnClickButton, "category", buildContent: view.BuildFace).AddClickSound();

        // at the upper and the lower right corner
        view.notifyObj = button.Object.AddExclamationBadge().PinAt(Anchor.TopRight, size: new(24), offset: new(13, 12));
        view.completedObj = button.Object.AddIcon("check_circle", 22).Object
            .PinAt(Anchor.BottomRight, size: new(22), offset: new(-Theme.SpacingXS, Theme.SpacingXS));

        button.Object.AddExisting(view);
        return view;
    }

    /// <summary>Adds the category's icon, its name and the number of found items, and a frame that is shown while the category is selected.</summary>
    void BuildFace(SceneObject face)
    {
        selectedObj = face.AddChild("selected").FillParent(-3);
        selectedObj.AddBackground(Theme.SelectionFrame with { CornerRadius = 16, BorderWidth = 4 });

        icon = face.AddEmptyPicture(37);
        icon.PinAt(Anchor.Left, size: new(37), offset: new(6, 0));

        categoryName = face.AddEmptyText(Theme.CardName with { FontSize = 13, MinFontSize = 9, Align = TextAlign.Left, LineHeightFactor = 1.02f });
        categoryName.PinAt(Anchor.TopRight, size: new(82, 40), offset: new(-3, -4));

        FoundCountText = face.AddEmptyText(Theme.Note with { FontSize = 14 });
        FoundCountText.PinAt(Anchor.BottomRight, size: new(82, 20), offset: new(-3, 4));
    }
}
