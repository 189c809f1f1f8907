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
            return NotificationHelper.GetItemsPlaceableOnCollections().Exists(item => collectionType == CollectionType.NONE
                || item.Definition.GetCollection()?.collectionType == collectionType);

        var itemId = itemTargetType == ItemTargetType.LOCAL_ITEM ? checkItemCollections : GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType);
        return GameData.Items.GetItemById(itemId) is { } settings
            && GameData.Collections
                .CanPlaceOnCollections(new() { itemConfigId = itemId, itemConfig = settings, state = ItemState.NORMAL });
    }
}
