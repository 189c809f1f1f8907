namespace Vantor;

/// <summary>Counts the boxes that wait in the album.</summary>
public class CatalogNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<OnCollectCatalogReward>(_ => UpdateNotificationState());
    }

    protected override int GetNotificationAmount() => NotificationHelper.GetBoxToOpenOnCatalog();

    /// <summary>Until then the album has nothing to say.</summary>
    public static bool HasHadBox(SceneObject button) => button.Get<CatalogNotificationTrigger>() is { isActive: true } || Containers.Get<RuntimeCatalogScriptable>().Data.collectedMilestones.Count > 0;

    public static void Build(SceneObject column) =>
        AddTo<CatalogNotificationTrigger>(column.EdgeButton("book", new(Texts.Catalog, "album"), static () => Send(new TriggerChangePage(CollectionPages.Catalog))));
}
