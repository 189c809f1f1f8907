namespace Vantor.SettingsData;

/// <summary>The rewards for discovering kinds of items, in their order.</summary>
public class SettingsCatalogData : BaseData
{
    public CatalogMilestoneData[] milestones = [];

    public static bool CheckHasCollectedMilestone(string milestoneId, IReadOnlyCollection<string> collectedMilestones) => collectedMilestones.Contains(milestoneId);

    /// <summary>The last of those that were reached and collected without a gap; none when the first wasn't.</summary>
    public CatalogMilestoneData? GetCurrentMilestone(int currentAmountItems, IReadOnlyCollection<string> collectedMilestones)
    {
        CatalogMilestoneData? current = null;
        foreach (var milestone in milestones)
        {
            if (milestone.collectedAmount > currentAmountItems || !CheckHasCollectedMilestone(milestone.id, collectedMilestones))
                break;
            current = milestone;
        }
        return current;
    }

    public int GetCurrentMilestoneIndex(int currentAmountItems, IReadOnlyCollection<string> collectedMilestones) =>
        Math.Max(0, IndexOf(GetCurrentMilestone(currentAmountItems, collectedMilestones)));

    public CatalogMilestoneData? GetBeforeMilestone(CatalogMilestoneData? currentMilestone) => milestones.ElementAtOrDefault(IndexOf(currentMilestone) - 1);

    /// <summary>The first one after none.</summary>
    public CatalogMilestoneData? GetNextMilestone(CatalogMilestoneData? currentMilestone) =>
        currentMilestone is null ? milestones.FirstOrDefault() : IndexOf(currentMilestone) is >= 0 and var index ? milestones.ElementAtOrDefault(index + 1) : null;

    int IndexOf(CatalogMilestoneData? one) => Array.FindIndex(milestones, milestone => milestone.id == one?.id);

    public int GetAmountUncollectedMilestones(int currentAmountItems, IReadOnlyCollection<string> collectedMilestones) =>
        milestones.Count(milestone => milestone.collectedAmount <= currentAmountItems && !CheckHasCollectedMilestone(milestone.id, collectedMilestones));

    /// <summary>How many discovered kinds count: those that the game knows and that the catalog lists.</summary>
    public static int CountDiscovered(IEnumerable<string> itemConfigIds, DatabaseItemsScriptable items) =>
        itemConfigIds.Count(id => items.GetItemById(id) is { Data.excludeFromCatalog: false });
}
