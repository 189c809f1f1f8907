namespace Vantor.UI;

/// <summary>Opens the album from the city's page, and counts the boxes that wait in it.</summary>
public sealed class AlbumButton : Component
{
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
        var button = column.EdgeButton("book", new(Texts.Catalog, "album"), static () => Send(new TriggerChangePage(CollectionPages.Catalog)));
        var badge = button.Object.Badge("");
        button.Object.Add<AlbumButton>(one => one.count = badge);
    }
}
