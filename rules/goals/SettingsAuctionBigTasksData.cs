namespace Vantor.SettingsData;

/// <summary>The settings for big tasks: long-term goals that unlock the big-five auctions.</summary>
public class SettingsAuctionBigTasksData : BaseData
{
    public AuctionBigTasksConfigData[] bigTasks = [];
    public BigTasksReward[] rewards = [];

    public AuctionBigTasksConfigData? GetAuctionBigTasksConfig(string auctionBigTaskConfigId) => Array.Find(bigTasks, set => set.id == auctionBigTaskConfigId);

    public SettingsBigTasksData? GetBigTaskData(string auctionBigTaskConfigId, int order)
    {
        var tasks = GetAuctionBigTasksConfig(auctionBigTaskConfigId)?.bigTasks ?? [];
        return Array.Find(tasks, task => task.order == order);
    }

    public RewardValueData[]? GetBigTaskReward(string rewardId) => Array.Find(rewards, reward => reward.id == rewardId)?.rewardsData;

    public RewardValueData[]? GetBigTaskDataReward(string auctionBigTaskConfigId, int order)
    {
        var task = GetBigTaskData(auctionBigTaskConfigId, order);
        return task is null ? null : GetBigTaskReward(task.rewardId);
    }
}

/// <summary>The settings of the big tasks that unlock one auction.</summary>
public class AuctionBigTasksConfigData
{
    public string id = "";
    public SettingsBigTasksData[] bigTasks = [];
}

public class SettingsBigTasksData
{
    public int order;
    public BigTaskType bigTaskType;
    public string[] parameters = [];
    public int goal;
    public string rewardId = "";
}

public class BigTasksReward
{
    public string id = "";
    public RewardValueData[] rewardsData = [];
}
