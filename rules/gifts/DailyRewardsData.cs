namespace Vantor.SettingsData;

/// <summary>The gifts for players who return every day.</summary>
public class DailyRewardsData : BaseData
{
    /// <summary>The factor by which the gift of the day is multiplied if the player watches an ad.</summary>
    public float adRewardMultiplier = 1;
    public List<DailyRewardWeekTemplate> weeklyRewards = [];

    /// <summary>Returns the gift that the player gets after watching an ad. Energy isn't multiplied, because there are other ads for energy.</summary>
    public RewardValueDataWithString GetRewardAfterAd(RewardValueDataWithString reward) =>
        reward.rewardSubType == nameof(CurrencyType.ENERGY) ? reward : reward.Multiply(adRewardMultiplier);
}

public class DailyRewardWeekTemplate
{
    public string id = "";
    public int order;
    public List<DailyRewardEntry> dailyRewards = [];
}

public class DailyRewardEntry
{
    /// <summary>The number of the day within a week of daily gifts, starting at 1.</summary>
    public int id;
    public RewardValueDataWithString reward = new();
}
