namespace Vantor.SettingsData;

/// <summary>The rewards for discovering more and more different items. They are sorted by the required number of items, starting with the lowest.</summary>
public class SettingsCatalogData : BaseData
{
    public CatalogMilestoneData[] milestones = [];

    public static bool CheckHasCollectedMilestone(string milestoneId, IReadOnlyCollection<string> collectedMilestones) =>
        collectedMilestones.Contains(milestoneId);

    /// <summary>Returns the last milestone up to which the player has collected all rewards. It is null if the first one isn't collected yet.</summary>
    public CatalogMilestoneData? GetCurrentMilestone(int currentAmountItems, IReadOnlyCollection<string> collectedMilestones)
    {
        CatalogMilestoneData? current = null;
        foreach (var milestone in milestones)
        {
            var isReached = milestone.collectedAmount <= currentAmountItems;
            var isCollected = CheckHasCollectedMilestone(milestone.id, collectedMilestones);
            if (!isReached || !isCollected)
                break;
            current = milestone;
        }

        return current;
    }

    public int GetCurrentMilestoneIndex(int currentAmountItems, IReadOnlyCollection<string> collectedMilestones) =>
        Math.Max(0, IndexOf(GetCurrentMilestone(currentAmountItems, collectedMilestones)));

    public CatalogMilestoneData? GetBeforeMilestone(CatalogMilestoneData? currentMilestone) => milestones.ElementAtOrDefault(IndexOf(currentMilestone) - 1);

    /// <summary>Returns the milestone that follows this one, or the first one if the argument is null.</summary>
    public CatalogMilestoneData? GetNextMilestone(CatalogMilestoneData? currentMilestone)
    {
        if (currentMilestone is null)
            return milestones.FirstOrDefault();

        var index = IndexOf(currentMilestone);
        return index < 0 ? null : milestones.ElementAtOrDefault(index + 1);
    }

    /// <summary>Returns the index of a milestone, or -1 if it is null or unknown.</summary>
    int IndexOf(CatalogMilestoneData? milestone) => Array.FindIndex(milestones, other => other.id == milestone?.id);

    public int GetAmountUncollectedMilestones(int currentAmountItems, IReadOnlyCollection<string> collectedMilestones) =>
        milestones.Count(milestone => milestone.collectedAmount <= currentAmountItems && !CheckHasCollectedMilestone(milestone.id, collectedMilestones));

    /// <summary>Counts the discovered items that still exist in the settings and appear in the catalog.</summary>
    public static int CountDiscoveredItems(IEnumerable<string> itemConfigIds, DatabaseItemsScriptable items) =>
        itemConfigIds.Count(id => items.GetItemById(id) is { Data.excludeFromCatalog: false });
}
