namespace Vantor;

partial class FeaturedPinIconsMenu
{
    const int EntryCount = 6;
    const float ButtonSize = 72;

    /// <summary>Builds the shortcut bar at the lower edge of the screen, slightly to the right of the middle.</summary>
    public static FeaturedPinIconsMenu Build(SceneObject parent)
    {
        const float height = 116, distanceFromMiddle = 60;
        var bar = parent.AddRow(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM, 6), name: "featured").AlignChildren(Anchor.Bottom);

        // AutoSize makes the bar as wide as its shortcuts
        bar.PinAt(Anchor.Bottom, size: new(0, height), offset: new(distanceFromMiddle, Theme.SpacingXS));

        // in a tall window, the bar is in the middle, above the larger buttons
        bar.Add<TallWindowShift>(static shift => (shift.Way, shift.Enlargement) = (new(-distanceFromMiddle, 120), 1.7f));
        bar.Add<AutoSize>(static autoSize => autoSize.FitsWidthToContent = true);

        // the background hides the signs on the map that are between the shortcuts
        bar.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 26 });
        return bar.Add<FeaturedPinIconsMenu>(menu => menu.pinEntries = [.. Enumerable.Range(0, EntryCount).Select(_ => BuildEntry(bar))]);
    }

    /// <summary>Builds a shortcut: a square button with an icon, the countdown above it and the name below it. It is hidden at first.</summary>
    static FeaturedPinIconEntry BuildEntry(SceneObject row)
    {
        const float width = ButtonSize + 12, height = 100;
        var root = row.AddChild("entry").SetSize(width, height);
        var entry = root.Add<FeaturedPinIconEntry>();
        entry.typesSetup = CreateTypesSetup();
        BuildButton(root, entry);

        // the name may be a little wider than the shortcut
        const float nameWidth = width + 22, nameHeight = 30;
        entry.pinNameText = root.AddEmptyText(Theme.TextOnPicture with { FontSize = 13, MinFontSize = 10, Wraps = true });
        entry.pinNameText.PinAt(Anchor.Bottom, size: new(nameWidth, nameHeight), offset: new(0, -4));

        entry.timerUI = BuildTimer(root);
        entry.groupTimer = entry.timerUI.Object;
        root.SetActive(false);
        return entry;
    }

    /// <summary>Adds the button that opens the map pin. The pin's icon is on it.</summary>
    static void BuildButton(SceneObject root, FeaturedPinIconEntry entry)
    {
        var buttonStyle = Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = 20 };
        var button = root.AddBoxButton(buttonStyle, onClick: entry.OnClick, name: "face", buildContent: AddPinIcon).AddClickSound();
        const float buttonHeight = ButtonSize + 2;
        button.PinAt(Anchor.Top, size: new(ButtonSize, buttonHeight));
        entry.bgImage = button.Object.Get<BoxGraphic>()!;

        void AddPinIcon(SceneObject face)
        {
            const float iconSize = ButtonSize - 10;
            entry.iconImage = face.AddEmptyPicture(iconSize);
            entry.iconImage.PinAt(Anchor.Centre, size: new(iconSize), offset: new(0, 1));
        }
    }

    static TimerUI BuildTimer(SceneObject parent)
    {
        // the upper part of the countdown is above the shortcut
        const float width = 108, height = 24, upperPartHeight = 16;
        var timer = parent.AddTimer(width, isOnDarkBackground: true);
        timer.PinAt(Anchor.Top, size: new(width, height), offset: new(0, upperPartHeight));
        timer.Object.SetActive(false);

        // keeps the countdown running while a panel hides the shortcuts
        timer.stopOnDisable = false;
        return timer;
    }

    /// <summary>Returns the look of the shortcuts: for each type of map pin, a picture of its sign on the default background.</summary>
    static Dictionary<MapPinType, FeaturedPinIconEntry.VisualSetup> CreateTypesSetup()
    {
        Dictionary<MapPinType, FeaturedPinIconEntry.VisualSetup> setups = [];
        foreach (var type in Enum.GetValues<MapPinType>())
            if (type != MapPinType.NONE)
                setups.Add(type, new(bgStyle: null, icon: $"map_sign_{type.ToString().ToLowerInvariant()}"));
        return setups;
    }
}
