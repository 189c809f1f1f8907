namespace Vantor.UI.Kit;

/// <summary>Creates buttons that switch between the parts of a menu.</summary>
public static class MenuButtonFactory
{
    const float SideHeight = 54, SideNarrow = 60, SideWide = 210;

    /// <summary>Creates a row of icons, one of which is selected.</summary>
    public static SceneObject AddIconTabs(this SceneObject parent, params ReadOnlySpan<(string Icon, Action OnSelected)> choices)
    {
        var row = parent.AddRow(null, 4, new Insets(4), "switcher");
        row.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        foreach (var (icon, onSelected) in choices)
        {
            var tab = row.AddChild(icon).SetSize(64, Theme.MinTouchSize);
            tab.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            var selected = tab.AddChild("selected").FillParent();
            selected.AddBackground(Theme.SelectedTab);
            selected.IsActiveSelf = false;
            var notSelected = tab.AddChild("rest").FillParent();
            tab.AddIcon(icon).PinAt(Anchor.Centre, size: new(28), offset: new(0, 2));
            var tabButton = tab.Add<TabButtonUI>(tabButton =>
            {
                tabButton.selected = selected;
                tabButton.notSelected = notSelected;
            });
            tab.Add<Button>(button => button.Clicked.Add(tabButton.SelectTab).Add(onSelected)).AddClickSound();
        }
        return row;
    }

    /// <summary>Creates a row of options. An option is selected as soon as it is touched.</summary>
    public static void AddChoiceRow(this SceneObject parent, IReadOnlyList<string> choices, Action<int> onSelected)
    {
        var chips = new List<ButtonSelect>();
        parent.AddRow(row =>
        {
            foreach (var text in choices)
            {
                var chip = row.AddChild(text).SetSize(height: Theme.MinTouchSize, grow: 1);
                var background = chip.Add<BoxGraphic>(static shape => shape.Style = Theme.Chip);
                chip.Add<Button>().AddClickSound();
                var label = chip.AddText(text, Theme.CardName with { Wraps = false });
                label.FillParent(Theme.SpacingXS);
                label.CatchesTouches = true;
                chips.Add(chip.Add<ButtonSelect>(select =>
                {
                    select.buttonImage = background;
                    select.colors = [Colour.White, Theme.SelectedColour];
                }));
                var index = chips.Count - 1;
                label.Object.Add<MoreButtonCallbacks>(press => press.onPress.Add(() => Choose(index)));
            }
        }, Theme.SpacingXS, name: "chips");
        Choose(0);

        void Choose(int index)
        {
            for (var other = 0; other < chips.Count; other++)
                chips[other].SelectButton(other == index);
            onSelected(index);
        }
    }

    /// <summary>Creates a button for the side of a menu. It is wider and shows its name while its part of the menu is open.</summary>
    public static T AddSideButton<T>(this SceneObject column, string icon, string label, Action<T>? configure = null) where T : SideMainButtonAnimation, new()
    {
        var container = column.AddChild(label).SetSize(SideWide, SideHeight);
        SceneObject selected = null!;
        var button = container.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, null, "button", face =>
        {
            selected = face.AddChild("selected").FillParent();
            selected.AddBackground(Theme.SelectedSideButton);
            selected.Add<ClipMask>();
            selected.AddText(label, Theme.CreateTextOnColour(17, Theme.TealEdge, TextAlign.Left) with { Wraps = false })
                .PinAt(Anchor.Left, size: new(SideWide - 70, 30), offset: new(SideNarrow - 4, 0));
            face.AddIcon(icon).PinAt(Anchor.Left, size: new(34), offset: new(13, 0));
        }).AddClickSound();
        button.PinAt(Anchor.Left, size: new(SideNarrow, SideHeight));
        return container.Add<T>(animation =>
        {
            animation.selectedTransition = selected.AddFadeTransition();
            animation.btRectTransform = button.Rect;
            animation.rectSelected = SideWide;
            animation.rectUnselected = SideNarrow;
            button.Clicked.Add(animation.OnClick);
            configure?.Invoke(animation);
        });
    }
}
