namespace Vantor.SettingsData;

/// <summary>The settings for big tasks: long-term goals that unlock the big-five auctions.</summary>
public class SettingsAuctionBigTasksData : BaseData
{
    public AuctionBigTasksConfigData[] bigTasks = [];
    public BigTasksReward[] rewards = [];

    public AuctionBigTasksConfigData? GetAuctionBigTasksConfig(string auctionBigTaskConfigId) => Array.Find(bigTasks, set => set.id == auctionBigTaskConfigId);

    public SettingsBigTasksData? GetBigTaskData(string auctionBigTaskConfigId, int order) =>
        GetAuctionBigTasksConfig(auctionBigTaskConfigId) is { } set ? Array.Find(set.bigTasks, task => task.order == order) : null;

    public RewardValueData[]? GetBigTaskReward(string rewardId) => Array.Find(rewards, one => one.id == rewardId)?.rewardsData;

    public RewardValueData[]? GetBigTaskDataReward(string auctionBigTaskConfigId, int order) =>
        GetBigTaskData(auctionBigTaskConfigId, order) is { } task ? GetBigTaskReward(task.rewardId) : null;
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
