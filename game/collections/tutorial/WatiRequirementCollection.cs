namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: a certain item, or any item in the storage, can be placed in a collection.</summary>
public class WatiRequirementCollection : WaitRequirementsBase
{
    public ItemTargetType itemTargetType;

    /// <summary>The id of the item that <see cref="ItemTargetType.LOCAL_ITEM"/> stands for.</summary>
    public string checkItemCollections = "";

    /// <summary>Counts only items of collections of this type. NONE counts all.</summary>
    public CollectionType collectionType = CollectionType.NONE;

    protected override bool CheckRequirementIsComplete() =>
        itemTargetType == ItemTargetType.ANY_ITEM ? HasPlaceableItem() : HasEmptySlotFor(GetRequiredItemId());

    /// <summary>Returns whether the player's storage contains an item that can be placed in a collection of the required type.</summary>
    bool HasPlaceableItem() => NotificationHelper.GetItemsPlaceableOnCollections().Exists(HasRequiredCollectionType);

    /// <summary>Returns whether a collection has an empty slot for this kind of item, even if the player has no such item.</summary>
    static bool HasEmptySlotFor(string itemId)
    {
        var itemSettings = GameData.Items.GetItemById(itemId);
        if (itemSettings is null)
            return false;

        var cleanItem = new RuntimeItemData { itemConfigId = itemId, itemConfig = itemSettings, state = ItemState.NORMAL };
        return GameData.Collections.CanPlaceOnCollections(cleanItem);
    }

    string GetRequiredItemId() => itemTargetType == ItemTargetType.LOCAL_ITEM
        ? checkItemCollections
        : GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType);

    bool HasRequiredCollectionType(RuntimeItemData item) =>
        collectionType == CollectionType.NONE || item.Definition.GetCollection()?.collectionType == collectionType;
}
