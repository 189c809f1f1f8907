namespace Vantor.UI;

/// <summary>Finds the pictures of the boxes that the album's milestones award.</summary>
static class CatalogBoxPictures
{
    const string Open = "-open";

    /// <summary>Returns the picture of a milestone's box, or null if the milestone has no reward.</summary>
    public static Picture? Get(CatalogMilestoneData milestone, bool isOpen = false) =>
        milestone.rewardsData?.rewardSubType is { } box ? Icons.Portrait(RewardPictures.GetBoxModel(box) + (isOpen ? Open : "")) : null;
}
