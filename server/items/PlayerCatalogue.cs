namespace Vantor.Server;

/// <summary>Every kind of item that a player ever owned.</summary>
[PlayerRecord("Catalogue")]
public sealed class PlayerCatalogue
{
    public bool hasBegun;
    public Dictionary<string, CatalogSaveData> kinds = [];

    /// <summary>The numbers of kinds for which a box was opened.</summary>
    public List<string> collectedMilestones = [];

    /// <summary>The first find of a kind opens its first story, each further one the next. One that has to be appraised first tells none before.</summary>
    public void Note(RuntimeItemData item, DateTime now)
    {
        if (!kinds.TryGetValue(item.itemConfigId, out var kind))
            kinds[item.itemConfigId] = kind = new() { itemConfigId = item.itemConfigId, addedDate = now };
        if (item.appraisalStatus == AppraisalStatus.UNAPPRAISABLE)
            kind.numLore++;
    }
}
