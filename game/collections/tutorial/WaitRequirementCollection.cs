namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player owns an undamaged item that belongs to a collection.</summary>
public class WaitRequirementCollection : WaitRequirementsBase
{
    HashSet<string>? pieces;

    protected override bool CheckRequirementIsComplete()
    {
        pieces ??= [.. DataContainers.Get<SettingsCollectionsScriptable>().Data.GetAllCollectionItems()];
        foreach (var item in Player.playerInventory.itemsData)
            if (item.state == ItemState.NORMAL && pieces.Contains(item.itemConfigId))
                return true;
        return false;
    }
}
