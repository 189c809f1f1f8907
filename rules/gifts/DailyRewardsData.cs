namespace Vantor.SettingsData;

/// <summary>What a player gets for coming back each day.</summary>
public class DailyRewardsData : BaseData
{
    /// <summary>An ad multiplies the day's reward by it.</summary>
    public float adRewardMultiplier = 1;
    public List<DailyRewardWeekTemplate> weeklyRewards = [];

    /// <summary>What a gift is after an ad. Of energy there is no more: other ads bring it.</summary>
    public RewardValueDataWithString GetAfterAd(RewardValueDataWithString reward) =>
        reward.rewardSubType == nameof(CurrencyType.ENERGY) ? reward : reward.Times(adRewardMultiplier);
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
