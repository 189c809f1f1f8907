namespace Vantor.SettingsData;

/// <summary>One level of a season, reached at a number of points.</summary>
public class SeasonPassMilestone
{
    public int level;
    public int points;
    public RewardValueDataWithString? reward;
    public RewardValueDataWithString? rewardPremium;

    /// <summary>The highest level; it counts with its premium reward only.</summary>
    [JsonIgnore] public bool isLast;
}
