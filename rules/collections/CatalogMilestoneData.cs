namespace Vantor.SettingsData;

/// <summary>A reward for a number of discovered kinds of items.</summary>
public class CatalogMilestoneData
{
    public string id = "";
    public int collectedAmount;

    /// <summary>A mystery box and how many of it.</summary>
    public RewardValueDataWithString? rewardsData;

    /// <summary>The place among all milestones, from 0.</summary>
    [JsonIgnore] public int milestoneIndex;
}
