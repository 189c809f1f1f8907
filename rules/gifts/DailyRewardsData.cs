namespace Vantor.SettingsData;

/// <summary>What a player gets for coming back each day.</summary>
public class DailyRewardsData : BaseData
{
    /// <summary>An ad multiplies the day's reward by it.</summary>
    public float adRewardMultiplier = 1;
    public List<DailyRewardWeekTemplate> weeklyRewards = [];
}

public class DailyRewardWeekTemplate
{
    public string id = "";
    public int order;
    public List<DailyRewardEntry> dailyRewards = [];
}

public class DailyRewardEntry
{
    /// <summary>The number of the day, from 1.</summary>
    public int id;
    public RewardValueDataWithString reward = new();
}
