namespace Vantor.SettingsData;

/// <summary>What one level of a statue gives.</summary>
public class RewardStatue
{
    public StatuesLevel statueLevel;
    public RewardValueData[] rewardsData = [];
}
