namespace Vantor.Server;

/// <summary>All item types that a player has ever owned.</summary>
[PlayerRecord("Catalogue")]
public sealed class CatalogueRecord
{
    public bool hasBegun;
    public Dictionary<string, CatalogSaveData> kinds = [];

    /// <summary>The ids of the milestones whose rewards were collected.</summary>
    public List<string> collectedMilestones = [];

    /// <summary>Adds an item to the catalogue. Each item of a type unlocks the type's next story, except items that have to be appraised first.</summary>
    public void AddItem(RuntimeItemData item, DateTime now)
    {
        if (!kinds.TryGetValue(item.itemConfigId, out var kind))
            kinds[item.itemConfigId] = kind = new() { itemConfigId = item.itemConfigId, addedDate = now };
        if (item.appraisalStatus == AppraisalStatus.UNAPPRAISABLE)
            kind.numLore++;
    }
}
