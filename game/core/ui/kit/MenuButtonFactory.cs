namespace Vantor.UI.Kit;

/// <summary>Creates buttons that switch between the parts of a menu.</summary>
public static class MenuButtonFactory
{
    const float SideButtonHeight = 54, UnselectedSideButtonWidth = 60, SelectedSideButtonWidth = 210;

    /// <summary>Creates a row of icons, one of which is selected.</summary>
    public static SceneObject AddIconTabs(this SceneObject parent, params ReadOnlySpan<(string Icon, Action OnSelected)> choices)
    {
        var row = parent.AddRow(spacing: 4, padding: new Insets(4), name: "switcher");
        row.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        foreach (var (icon, onSelected) in choices)
            AddIconTab(row, icon, onSelected);
        return row;
    }

    static void AddIconTab(SceneObject row, string icon, Action onSelected)
    {
        var tab = row.AddChild(icon).SetSize(width: 64, height: Theme.MinTouchSize);
        tab.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        var selectedBackground = tab.AddChild("selected").FillParent();
        selectedBackground.AddBackground(Theme.SelectedTab);
        selectedBackground.IsActiveSelf = false;

        // a tab that isn't selected shows only its icon, but TabButtonUI needs an object for this state too
        var emptyBackground = tab.AddChild("rest").FillParent();

        tab.AddIcon(icon).PinAt(Anchor.Centre, size: new(28), offset: new(0, 2));
        var tabButton = tab.Add<TabButtonUI>(tabButton =>
        {
            tabButton.selected = selectedBackground;
            tabButton.notSelected = emptyBackground;
        });
        tab.Add<Button>(button => button.Clicked.Add(tabButton.SelectTab).Add(onSelected)).AddClickSound();
    }

    /// <summary>Creates a row of options, the first of which is selected. An option is selected as soon as it is touched.</summary>
    /// <param name="onSelected">Called with the index of the selected option, at once also for the first one.</param>
    public static void AddChoiceRow(this SceneObject parent, IReadOnlyList<string> choices, Action<int> onSelected)
    {
        var chips = new List<ButtonSelect>();
        parent.AddRow(row =>
        {
            for (var index = 0; index < choices.Count; index++)
            {
                var choice = index;
                chips.Add(AddChip(row, choices[index], onPress: () => Select(choice)));
            }
        }, Theme.SpacingXS, name: "chips");
        Select(0);

        void Select(int selectedIndex)
        {
            for (var index = 0; index < chips.Count; index++)
                chips[index].SelectButton(index == selectedIndex);
            onSelected(selectedIndex);
        }
    }

    static ButtonSelect AddChip(SceneObject row, string text, Action onPress)
    {
        var chip = row.AddChild(text).SetSize(height: Theme.MinTouchSize, grow: 1);
        var background = chip.Add<BoxGraphic>(static shape => shape.Style = Theme.Chip);

        // the button only plays the sound, which follows when the finger is lifted
        chip.Add<Button>().AddClickSound();

        // a touch of the label selects the option at once
        var label = chip.AddText(text, Theme.CardName with { Wraps = false });
        label.FillParent(Theme.SpacingXS);
        label.CatchesTouches = true;
        label.Object.Add<MoreButtonCallbacks>(press => press.onPress.Add(onPress));

        return chip.Add<ButtonSelect>(select =>
        {
            select.buttonImage = background;
            select.colors = [Colour.White, Theme.SelectedColour];
        });
    }

    /// <summary>Creates a button for the side of a menu. It is wider and shows its name while its part of the menu is open.</summary>
    /// <typeparam name="T">The component that opens the button's part of the menu.</typeparam>
    public static T AddSideButton<T>(this SceneObject column, string icon, string label, Action<T>? configure = null) where T : SideMainButtonAnimation, new()
    {
        SceneObject? selectedFace = null;
        var container = column.AddChild(label).SetSize(SelectedSideButtonWidth, SideButtonHeight);
        var button = container.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box, onClick: null, "button", face =>
        {
            selectedFace = AddSelectedFace(face, label);
            face.AddIcon(icon).PinAt(Anchor.Left, size: new(34), offset: new(13, 0));
        }).AddClickSound();

        // the button only fills the width of its container while it is selected
        button.PinAt(Anchor.Left, size: new(UnselectedSideButtonWidth, SideButtonHeight));
        return container.Add<T>(animation =>
        {
            animation.selectedTransition = selectedFace!.AddFadeTransition();
            animation.btRectTransform = button.Rect;
            animation.rectSelected = SelectedSideButtonWidth;
            animation.rectUnselected = UnselectedSideButtonWidth;
            button.Clicked.Add(animation.OnClick);
            configure?.Invoke(animation);
        });
    }

    /// <summary>Adds the background and the name that only the selected button shows. While the button is narrow, the name is cut off.</summary>
    static SceneObject AddSelectedFace(SceneObject face, string label)
    {
        var selectedFace = face.AddChild("selected").FillParent();
        selectedFace.AddBackground(Theme.SelectedSideButton);
        selectedFace.Add<ClipMask>();

        // the name begins beside the icon, which fills the narrow button
        const float distanceFromLeft = UnselectedSideButtonWidth - 4, distanceFromRight = 14;
        const float textWidth = SelectedSideButtonWidth - distanceFromLeft - distanceFromRight;
        var text = selectedFace.AddText(label, Theme.CreateTextOnColour(17, Theme.TealEdge, TextAlign.Left) with { Wraps = false });
        text.PinAt(Anchor.Left, size: new(textWidth, 30), offset: new(distanceFromLeft, 0));
        return selectedFace;
    }
}
