namespace Vantor.SettingsData;

/// <summary>The big tasks that stand before the auctions of the big five.</summary>
public class SettingsAuctionBigTasksData : BaseData
{
    public AuctionBigTasksConfigData[] bigTasks = [];
    public BigTasksReward[] rewards = [];
}

/// <summary>The tasks before one auction.</summary>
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
