namespace Vantor;

/// <summary>A target at which tutorials can point: a collection in the list, or the plus button of a slot.</summary>
public class CollectionTarget : TargetObject
{
    CollectionsBuildingMenu? collectionController;
    SettingsItemScriptable? itemTarget;

    public TargetType targetType;
    public ItemTargetType itemTargetType;
    public string itemConfigId = "";

    SettingsItemScriptable? GetItemSettings() => itemTargetType switch
    {
        ItemTargetType.ANY_ITEM => collectionController?.TryGetAnyItemPlacebleOnCollections(),
        ItemTargetType.LOCAL_ITEM => GameData.Items.GetItemById(itemConfigId),
        _ => GameData.Items
            .GetItemById(GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType)),
    };

    public override bool CanGetTarget()
    {
        if (collectionController.NullIfDestroyed() is not { Object.IsActiveInHierarchy: true })
            collectionController = World.Current.Scenes.Find<CollectionsBuildingMenu>();
        return collectionController is { isInitialized: true } && GetTarget() is not null;
    }

    public override SceneObject? GetTarget()
    {
        if (collectionController.NullIfDestroyed() is not { } menu || (itemTarget ??= GetItemSettings()) is not { } item)
            return null;
        if (targetType == TargetType.SlotItem)
            return menu.GetPinCollection(item.Data.id)?.GetAddItemObject();

        menu.JumpTo(item);
        return item.Data.GetCollection() is { } collection ? menu.GetCollectionView(collection.collectionId)?.collectionButton.Object : null;
    }

    public override void Release() => itemTarget = null;

    public enum TargetType
    {
        CollectionView = 0,
        SlotItem = 1,
    }
}
