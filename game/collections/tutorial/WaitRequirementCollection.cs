namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player owns a clean, undamaged item that belongs to a collection.</summary>
public class WaitRequirementCollection : WaitRequirementsBase
{
    HashSet<string>? collectionItemIds;

    protected override bool CheckRequirementIsComplete()
    {
        collectionItemIds ??= [.. GameData.CollectionSettings.GetAllCollectionItems()];
        foreach (var item in GameData.Inventory.itemsData)
            if (item.state == ItemState.NORMAL && collectionItemIds.Contains(item.itemConfigId))
                return true;
        return false;
    }
}
