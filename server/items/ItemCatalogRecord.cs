namespace Vantor.Server;

/// <summary>The player's catalog: all item types that the player has ever owned.</summary>
[PlayerRecord("Catalogue")]
public sealed class ItemCatalogRecord
{
    /// <summary>True when the items that the player owned at the first use of the catalog were added to it.</summary>
    public bool hasBegun;

    /// <summary>The discovered item types, by their ids in the settings.</summary>
    public Dictionary<string, CatalogSaveData> kinds = [];

    /// <summary>The ids of the milestones whose rewards were collected.</summary>
    public List<string> collectedMilestones = [];

    /// <summary>Adds an item to the catalog. Each item of a type unlocks the type's next story, except items that have to be appraised first.</summary>
    public void AddItem(RuntimeItemData item, DateTime now)
    {
        if (!kinds.TryGetValue(item.itemConfigId, out var entry))
        {
            entry = new() { itemConfigId = item.itemConfigId, addedDate = now };
            kinds.Add(item.itemConfigId, entry);
        }

        var needsNoAppraisal = item.appraisalStatus == AppraisalStatus.UNAPPRAISABLE;
        if (needsNoAppraisal)
            entry.numLore++;
    }
}
