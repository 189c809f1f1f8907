namespace Vantor.UI;

/// <summary>The pictures of the boxes that finds earn.</summary>
static class CatalogBoxes
{
    const string Open = "-open";

    /// <summary>None for a milestone that pays nothing.</summary>
    public static Picture? Get(CatalogMilestoneData milestone, bool isOpen = false) =>
        milestone.rewardsData?.rewardSubType is { } box ? Icons.Portrait(RewardPictures.ModelOfBox(box) + (isOpen ? Open : "")) : null;
}
