namespace Vantor.SettingsData;

/// <summary>The rewards for one level of a statue.</summary>
public class RewardStatue
{
    public StatuesLevel statueLevel;
    public RewardValueData[] rewardsData = [];
}
