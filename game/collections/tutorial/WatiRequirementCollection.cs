namespace Vantor.Tutorial.Requirements;

/// <summary>A certain find, or any that the player has, could be placed in a set now.</summary>
public class WatiRequirementCollection : WaitRequirementsBase
{
    public ItemTargetType itemTargetType;

    /// <summary>The kind that is meant by LOCAL_ITEM.</summary>
    public string checkItemCollections = "";

    /// <summary>Only pieces of such sets; NONE for all.</summary>
    public CollectionType collectionType = CollectionType.NONE;

    protected override bool CheckRequirementIsComplete()
    {
        if (itemTargetType == ItemTargetType.ANY_ITEM)
            return NotificationHelper.GetItemsPlaceableOnCollections().Exists(item => collectionType == CollectionType.NONE || item.Kind.GetCollection()?.collectionType == collectionType);
        var kind = itemTargetType == ItemTargetType.LOCAL_ITEM ? checkItemCollections : Settings.tutorialValues.GetItem(itemTargetType);
        return Containers.Get<DatabaseItemsScriptable>().GetItemById(kind) is { } settings
            && Containers.Get<RuntimeCollectionsScriptable>().CurrentData.CanPlaceOnCollections(new() { itemConfigId = kind, itemConfig = settings, state = ItemState.NORMAL });
    }
}
