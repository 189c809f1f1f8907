namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: a certain item, or any item in the storage, can be placed in a collection.</summary>
public class WatiRequirementCollection : WaitRequirementsBase
{
    public ItemTargetType itemTargetType;

    /// <summary>The id of the item that <see cref="ItemTargetType.LOCAL_ITEM"/> stands for.</summary>
    public string checkItemCollections = "";

    /// <summary>Counts only items of collections of this type. NONE counts all.</summary>
    public CollectionType collectionType = CollectionType.NONE;

    protected override bool CheckRequirementIsComplete()
    {
        if (itemTargetType == ItemTargetType.ANY_ITEM)
            return NotificationHelper.GetItemsPlaceableOnCollections().Exists(HasRequiredCollectionType);

        var itemId = GetRequiredItemId();
        var itemSettings = GameData.Items.GetItemById(itemId);
        if (itemSettings is null)
            return false;

        // asks whether the collections have room for a clean item of this kind, even if the player has none
        var cleanItem = new RuntimeItemData { itemConfigId = itemId, itemConfig = itemSettings, state = ItemState.NORMAL };
        return GameData.Collections.CanPlaceOnCollections(cleanItem);
    }

    string GetRequiredItemId() => itemTargetType == ItemTargetType.LOCAL_ITEM
        ? checkItemCollections
        : GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType);

    bool HasRequiredCollectionType(RuntimeItemData item) =>
        collectionType == CollectionType.NONE || item.Definition.GetCollection()?.collectionType == collectionType;
}
