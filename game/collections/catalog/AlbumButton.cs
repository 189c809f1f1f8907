namespace Vantor.UI;

/// <summary>Opens the album from the city's page, and counts the boxes that wait in it.</summary>
public sealed class AlbumButton : Component
{
    const float Size = 76;

    readonly Listeners listeners = new();
    Text count = null!;

    protected override void OnCreated() => listeners.Add<OnLoadedEndpoints>(_ => Show()).Add<OnCollectCatalogReward>(_ => Show());

    protected override void OnEnabled() => Show();

    protected override void OnDestroyed() => listeners.RemoveAll();

    void Show()
    {
        var catalog = Containers.Get<RuntimeCatalogScriptable>().Data;
        var waiting = Containers.Get<SettingsCatalogScriptable>().Data.GetAmountUncollectedMilestones(catalog.GetTotalAmount(), catalog.collectedMilestones);
        count.Content = HelperConvertAndFormat.FormatNumberMax9(waiting);
        count.Object.Parent!.SetActive(waiting > 0);
    }

    public static void Build(SceneObject column)
    {
        var button = column.Pressable(Theme.ButtonOf(Style.Dark).Box with { Radius = 20 }, static () => Send(new TriggerChangePage(CollectionPages.Catalog)), "album", static face =>
        {
            face.Icon("book").Object.Pinned(new(0.5f, 1), new(42), new(0, -5));
            face.Text(new LocalizedText(Texts.Catalog, "album"), Theme.OnGlass with { Size = 13 }).Object.Pinned(new(0.5f, 0), new(Size - 6, 20), new(0, 3));
        }).Heard();
        button.Object.Sized(Size, Size);
        var badge = button.Object.Badge("");
        button.Object.Add<AlbumButton>(one => one.count = badge);
    }
}
