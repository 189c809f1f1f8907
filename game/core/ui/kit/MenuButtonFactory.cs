namespace Vantor.UI.Kit;

/// <summary>Creates buttons that switch between the parts of a menu.</summary>
public static class MenuButtonFactory
{
    const float SideHeight = 54, SideNarrow = 60, SideWide = 210;

    /// <summary>Creates a row of icons, one of which is selected.</summary>
    public static SceneObject Switcher(this SceneObject parent, params ReadOnlySpan<(string Icon, Action Chosen)> choices)
    {
        var row = parent.Row(null, 4, new Insets(4), "switcher");
        row.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        foreach (var (icon, chosen) in choices)
        {
            var tab = row.Child(icon).SetSize(64, Theme.MinTouchSize);
            tab.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            var selected = tab.Child("selected").FillParent();
            selected.AddBackground(Theme.TabOn);
            selected.ActiveSelf = false;
            var rest = tab.Child("rest").FillParent();
            tab.Icon(icon).Object.PinAt(new(0.5f), new(28), new(0, 2));
            var one = tab.Add<TabButtonUI>(one =>
            {
                one.selected = selected;
                one.notSelected = rest;
            });
            tab.Add<Button>(button => button.Clicked.Add(one.SelectTab).Add(chosen)).AddClickSound();
        }
        return row;
    }

    /// <summary>Creates a row of options. An option is selected as soon as it is touched.</summary>
    public static void Chips(this SceneObject parent, IReadOnlyList<string> choices, Action<int> chosen)
    {
        var chips = new List<ButtonSelect>();
        parent.Row(row =>
        {
            foreach (var text in choices)
            {
                var chip = row.Child(text).SetSize(height: Theme.MinTouchSize, grow: 1);
                var back = chip.Add<BoxGraphic>(static shape => shape.Style = Theme.Chip);
                chip.Add<Button>().AddClickSound();
                var touch = chip.Text(text, Theme.CardName with { Wraps = false });
                touch.Object.FillParent(Theme.SpacingXS);
                touch.CatchesTouches = true;
                chips.Add(chip.Add<ButtonSelect>(select =>
                {
                    select.buttonImage = back;
                    select.colors = [Colour.White, Theme.Selected];
                }));
                var index = chips.Count - 1;
                touch.Object.Add<MoreButtonCallbacks>(press => press.onPress.Add(() => Choose(index)));
            }
        }, Theme.SpacingXS, name: "chips");
        Choose(0);

        void Choose(int index)
        {
            for (var other = 0; other < chips.Count; other++)
                chips[other].SelectButton(other == index);
            chosen(index);
        }
    }

    /// <summary>Creates a button for the side of a menu. It is wider and shows its name while its part of the menu is open.</summary>
    public static T SideButton<T>(this SceneObject column, string icon, string text, Action<T>? fill = null) where T : SideMainButtonAnimation, new()
    {
        var home = column.Child(text).SetSize(SideWide, SideHeight);
        SceneObject selected = null!;
        var button = home.PressableBox(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, null, "button", face =>
        {
            selected = face.Child("selected").FillParent();
            selected.AddBackground(Theme.SideOn);
            selected.Add<Mask>();
            selected.Text(text, Theme.TextOnColour(17, Theme.TealEdge, TextAlign.Left) with { Wraps = false }).Object
                .PinAt(new(0, 0.5f), new(SideWide - 70, 30), new(SideNarrow - 4, 0));
            face.Icon(icon).Object.PinAt(new(0, 0.5f), new(34), new(13, 0));
        }).AddClickSound();
        button.Object.PinAt(new(0, 0.5f), new(SideNarrow, SideHeight));
        return home.Add<T>(one =>
        {
            one.selectedTransition = selected.AddFadeTransition();
            one.btRectTransform = button.Rect;
            one.rectSelected = SideWide;
            one.rectUnselected = SideNarrow;
            button.Clicked.Add(one.OnClick);
            fill?.Invoke(one);
        });
    }
}
