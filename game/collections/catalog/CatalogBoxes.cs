namespace Vantor.UI;

/// <summary>The pictures of the boxes that finds earn.</summary>
static class CatalogBoxes
{
    /// <summary>None for a reward that is no known box.</summary>
    public static Picture? Get(CatalogMilestoneData milestone) =>
        Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(milestone.rewardsData?.rewardSubType ?? "") is { } box ? Icons.Get(box.id) : null;
}
