namespace Vantor.UI.Kit;

/// <summary>Creates buttons that switch between the parts of a menu.</summary>
public static class MenuButtons
{
    const float SideHeight = 54, SideNarrow = 60, SideWide = 210;

    /// <summary>Creates a row of icons, one of which is selected.</summary>
    public static SceneObject Switcher(this SceneObject parent, params ReadOnlySpan<(string Icon, Action Chosen)> choices)
    {
        var row = parent.Row(null, 4, new Edges(4), "switcher");
        row.Add<Shape>(static shape => shape.Style = Theme.Well);
        foreach (var (icon, chosen) in choices)
        {
            var tab = row.Child(icon).Sized(64, Theme.Finger);
            tab.Add<Shape>(static shape => shape.Style = Theme.Bare);
            var selected = tab.Child("selected").Filling();
            selected.Painted(Theme.TabOn);
            selected.ActiveSelf = false;
            var rest = tab.Child("rest").Filling();
            tab.Icon(icon).Object.Pinned(new(0.5f), new(28), new(0, 2));
            var one = tab.Add<TabButtonUI>(one =>
            {
                one.selected = selected;
                one.notSelected = rest;
            });
            tab.Add<Button>(button => button.Clicked.Add(one.SelectTab).Add(chosen)).Heard();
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
                var chip = row.Child(text).Sized(height: Theme.Finger, grow: 1);
                var back = chip.Add<Shape>(static shape => shape.Style = Theme.Chip);
                chip.Add<Button>().Heard();
                var touch = chip.Text(text, Theme.CardName with { Wraps = false });
                touch.Object.Filling(Theme.Gap);
                touch.RaycastTarget = true;
                chips.Add(chip.Add<ButtonSelect>(select =>
                {
                    select.buttonImage = back;
                    select.colors = [Colour.White, Theme.Selected];
                }));
                var index = chips.Count - 1;
                touch.Object.Add<MoreButtonCallbacks>(press => press.onPress.Add(() => Choose(index)));
            }
        }, Theme.Gap, name: "chips");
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
        var home = column.Child(text).Sized(SideWide, SideHeight);
        SceneObject selected = null!;
        var button = home.Pressable(Theme.ButtonOf(Style.Quiet).Box, null, "button", face =>
        {
            selected = face.Child("selected").Filling();
            selected.Painted(Theme.SideOn);
            selected.Add<Mask>();
            selected.Text(text, Theme.OnColour(17, Theme.TealEdge, TextAlign.Left) with { Wraps = false }).Object.Pinned(new(0, 0.5f), new(SideWide - 70, 30), new(SideNarrow - 4, 0));
            face.Icon(icon).Object.Pinned(new(0, 0.5f), new(34), new(13, 0));
        }).Heard();
        button.Object.Pinned(new(0, 0.5f), new(SideNarrow, SideHeight));
        return home.Add<T>(one =>
        {
            one.selectedTransition = selected.Fading();
            one.btRectTransform = button.Rect;
            one.rectSelected = SideWide;
            one.rectUnselected = SideNarrow;
            button.Clicked.Add(one.OnClick);
            fill?.Invoke(one);
        });
    }
}
