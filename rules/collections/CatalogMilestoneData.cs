namespace Vantor.SettingsData;

/// <summary>The reward for discovering a certain number of different items.</summary>
public class CatalogMilestoneData
{
    public string id = "";
    public int collectedAmount;

    /// <summary>The reward: a kind of mystery box, and how many of them the player gets.</summary>
    public RewardValueDataWithString? rewardsData;

    /// <summary>The index of this milestone among all milestones of the item catalog.</summary>
    [JsonIgnore]
    public int milestoneIndex;
}
