namespace Vantor.UI;

/// <summary>Finds the pictures of the boxes that the album's milestones award.</summary>
static class CatalogBoxPictures
{
    const string OpenSuffix = "-open";

    /// <summary>Returns the picture of a milestone's box, or null if the milestone has no reward.</summary>
    public static Picture? GetBoxPicture(CatalogMilestoneData milestone, bool isOpen = false)
    {
        if (milestone.rewardsData?.rewardSubType is not { } boxId)
            return null;

        var modelName = RewardPictures.GetBoxModelName(boxId);
        return Icons.GetModelPicture(isOpen ? modelName + OpenSuffix : modelName);
    }
}
