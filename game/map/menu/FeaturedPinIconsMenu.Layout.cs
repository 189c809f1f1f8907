namespace Vantor;

partial class FeaturedPinIconsMenu
{
    const int Entries = 6;
    const float Size = 72;

    public static FeaturedPinIconsMenu Build(SceneObject page)
    {
        var row = page.Row(null, Theme.Space, new Edges(Theme.Room, 6), "featured").Pinned(new(0.5f, 0), new(0, 116), new(60, Theme.Gap));
        row.Get<RowGroup>()!.Stretches = false;
        row.Get<RowGroup>()!.Alignment = new(0.5f, 0);
        row.Add<FitSize>(static fit => fit.Width = true);
        // the background hides signs of the map that would show between the shortcuts
        row.Add<Shape>(static shape => shape.Style = Theme.Pill with { Radius = 26 });
        return row.Add<FeaturedPinIconsMenu>(menu => menu.pinEntries = [.. Enumerable.Range(0, Entries).Select(_ => BuildEntry(row))]);
    }

    static FeaturedPinIconEntry BuildEntry(SceneObject row)
    {
        var home = row.Child("entry").Sized(Size + 12, 100);
        FeaturedPinIconEntry entry = null!;
        var button = home.Pressable(Theme.ButtonOf(Style.Quiet).Box with { Radius = 20 }, () => entry.OnClick(), "face", static _ => { }).Heard();
        button.Object.Pinned(new(0.5f, 1), new(Size, Size + 2));
        var icon = button.Object.Find("face")!.Picture(null, Size - 12);
        icon.Object.Pinned(new(0.5f), new(Size - 10), new(0, 1));
        var name = home.Text("", Theme.OnPicture with { Size = 13, MinSize = 10, Wraps = true });
        name.Object.Pinned(new(0.5f, 0), new(Size + 34, 30), new(0, -4));
        var timer = home.Timer(108, onGlass: true);
        timer.Object.Pinned(new(0.5f, 1), new(108, 24), new(0, 16));
        // the timer keeps running while a panel hides the shortcuts
        timer.stopOnDisable = false;
        timer.Object.SetActive(false);
        home.SetActive(false);
        return entry = home.Add<FeaturedPinIconEntry>(one =>
        {
            one.bgImage = button.Object.Get<Shape>()!;
            one.iconImage = icon;
            one.pinNameText = name;
            one.groupTimer = timer.Object;
            one.timerUI = timer;
            one.typesSetup = Enum.GetValues<MapPinType>().Where(static type => type != MapPinType.NONE)
                .ToDictionary(static type => type, static type => new FeaturedPinIconEntry.VisualSetup(null, $"map_sign_{type.ToString().ToLowerInvariant()}"));
        });
    }
}
