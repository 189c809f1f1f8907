namespace Vantor;

partial class FeaturedPinIconsMenu
{
    const int EntryCount = 6;
    const float ButtonSize = 72;

    public static FeaturedPinIconsMenu Build(SceneObject parent)
    {
        var row = parent.AddRow(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM, 6), name: "featured")
            .PinAt(Anchor.Bottom, size: new(0, 116), offset: new(60, Theme.SpacingXS));
        row.AlignChildren(Anchor.Bottom);
        row.Add<AutoSize>(static autoSize => autoSize.FitsWidthToContent = true);

        // adds a background, so that signs on the map don't show between the shortcuts
        row.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 26 });
        return row.Add<FeaturedPinIconsMenu>(menu => menu.pinEntries = [.. Enumerable.Range(0, EntryCount).Select(_ => BuildEntry(row))]);
    }

    /// <summary>Builds a shortcut: a square button with an icon, the countdown above it and the name below it. It is hidden at first.</summary>
    static FeaturedPinIconEntry BuildEntry(SceneObject row)
    {
        var root = row.AddChild("entry").SetSize(ButtonSize + 12, 100);
        var entry = root.Add<FeaturedPinIconEntry>();
        entry.typesSetup = CreateTypesSetup();
        BuildButton(root, entry);

        entry.pinNameText = root.AddEmptyText(Theme.TextOnPicture with { FontSize = 13, MinFontSize = 10, Wraps = true });
        entry.pinNameText.PinAt(Anchor.Bottom, size: new(ButtonSize + 34, 30), offset: new(0, -4));
        entry.timerUI = BuildTimer(root);
        entry.groupTimer = entry.timerUI.Object;

        root.SetActive(false);
        return entry;
    }

    static void BuildButton(SceneObject root, FeaturedPinIconEntry entry)
    {
        var buttonStyle = Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = 20 };
        var button = root.AddBoxButton(buttonStyle, entry.OnClick, "face", BuildIcon).AddClickSound();
        button.PinAt(Anchor.Top, size: new(ButtonSize, ButtonSize + 2));
        entry.bgImage = button.Object.Get<BoxGraphic>()!;

        void BuildIcon(SceneObject face)
        {
            entry.iconImage = face.AddEmptyPicture(ButtonSize - 12);
            entry.iconImage.PinAt(Anchor.Centre, size: new(ButtonSize - 10), offset: new(0, 1));
        }
    }

    static TimerUI BuildTimer(SceneObject parent)
    {
        var timer = parent.AddTimer(width: 108, isOnDarkBackground: true);
        timer.PinAt(Anchor.Top, size: new(108, 24), offset: new(0, 16));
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
