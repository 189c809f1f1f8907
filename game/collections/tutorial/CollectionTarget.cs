namespace Vantor;

/// <summary>A target at which tutorials can point: a collection in the list, or the plus button of a slot.</summary>
public class CollectionTarget : TargetObject
{
    public TargetType targetType;
    public ItemTargetType itemTargetType;

    /// <summary>The id of the item that <see cref="ItemTargetType.LOCAL_ITEM"/> stands for.</summary>
    public string itemConfigId = "";

    CollectionsBuildingMenu? collectionController;

    /// <summary>The item whose collection or slot is the target. It stays the same until the target is released.</summary>
    SettingsItemScriptable? itemTarget;

    SettingsItemScriptable? GetItemSettings() => itemTargetType switch
    {
        ItemTargetType.ANY_ITEM => collectionController?.TryGetAnyItemPlacebleOnCollections(),
        ItemTargetType.LOCAL_ITEM => GameData.Items.GetItemById(itemConfigId),
        _ => GameData.Items.GetItemById(GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType)),
    };

    public override bool CanGetTarget()
    {
        var isMenuOpen = collectionController.NullIfDestroyed()?.Object.IsActiveInHierarchy == true;
        if (!isMenuOpen)
            collectionController = World.Current.Scenes.Find<CollectionsBuildingMenu>();
        return collectionController is { isInitialized: true } && GetTarget() is not null;
    }

    /// <summary>Returns the button at which the tutorial points: the plus button of the item's slot, or the item's collection in the list.</summary>
    public override SceneObject? GetTarget()
    {
        if (collectionController.NullIfDestroyed() is not { } menu)
            return null;

        itemTarget ??= GetItemSettings();
        if (itemTarget is null)
            return null;

        if (targetType == TargetType.SlotItem)
        {
            var plusButton = menu.GetPinCollection(itemTarget.Data.id);
            return plusButton?.GetAddItemObject();
        }

        return ScrollToCollection(menu, itemTarget);
    }

    /// <summary>Scrolls the list until the item's collection is visible. Returns the collection's button.</summary>
    static SceneObject? ScrollToCollection(CollectionsBuildingMenu menu, SettingsItemScriptable item)
    {
        menu.JumpTo(item);
        var collection = item.Data.GetCollection();
        return collection is null ? null : menu.GetCollectionView(collection.collectionId)?.collectionButton.Object;
    }

    public override void Release() => itemTarget = null;

    public enum TargetType
    {
        CollectionView = 0,
        SlotItem = 1,
    }
}
