namespace Vantor;

partial class FeaturedPinIconsMenu
{
    const int EntryCount = 6;
    const float ButtonSize = 72;

    public static FeaturedPinIconsMenu Build(SceneObject parent)
    {
        var row = parent.AddRow(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM, 6), name: "featured")
            .PinAt(Anchor.Bottom, new(0, 116), new(60, Theme.SpacingXS));
        row.AlignChildren(Anchor.Bottom);
        row.Add<AutoSize>(static autoSize => autoSize.FitsWidthToContent = true);

        // adds a background, so that signs on the map don't show between the shortcuts
        row.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = 26 });
        return row.Add<FeaturedPinIconsMenu>(menu => menu.pinEntries = [.. Enumerable.Range(0, EntryCount).Select(_ => BuildEntry(row))]);
    }

    static FeaturedPinIconEntry BuildEntry(SceneObject row)
    {
        var root = row.AddChild("entry").SetSize(ButtonSize + 12, 100);
        FeaturedPinIconEntry entry = null!;
        var button = root.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Secondary).Box with { CornerRadius = 20 },
            () => entry.OnClick(), "face", static _ => { }).AddClickSound();
        button.PinAt(Anchor.Top, size: new(ButtonSize, ButtonSize + 2));
        var icon = button.Object.Find("face")!.AddEmptyPicture(ButtonSize - 12);
        icon.PinAt(Anchor.Centre, size: new(ButtonSize - 10), offset: new(0, 1));
        var name = root.AddEmptyText(Theme.TextOnPicture with { FontSize = 13, MinFontSize = 10, Wraps = true });
        name.PinAt(Anchor.Bottom, size: new(ButtonSize + 34, 30), offset: new(0, -4));
        var timer = root.AddTimer(width: 108, isOnDarkBackground: true);
        timer.PinAt(Anchor.Top, size: new(108, 24), offset: new(0, 16));

        // keeps the countdown running while a panel hides the shortcuts
        timer.stopOnDisable = false;
        timer.Object.SetActive(false);
        root.SetActive(false);
        return entry = root.Add<FeaturedPinIconEntry>(view =>
        {
            view.bgImage = button.Object.Get<BoxGraphic>()!;
            view.iconImage = icon;
            view.pinNameText = name;
            view.groupTimer = timer.Object;
            view.timerUI = timer;
            view.typesSetup = Enum.GetValues<MapPinType>().Where(static type => type != MapPinType.NONE)
                .ToDictionary(static type => type, static type => new FeaturedPinIconEntry.VisualSetup(null, $"map_sign_{type.ToString().ToLowerInvariant()}"));
        });
    }
}
