namespace Vantor.SettingsData;

/// <summary>The settings of the daily tasks, and of the reward boxes that the player gets for points from these tasks.</summary>
public class SettingsDailyTasksData : BaseData
{
    public const string DEFAULT_REWARDS = "default";

    public DailyTasksConfigData configData = new();
    public DailyTasksRange[] dailyTasks = [];
    public RewardQuality[] rewardQuality = [];

    /// <summary>Returns the rewards of a daily task by their id, or the default rewards if there are none with this id.</summary>
    public RewardValueDataWithString[] GetRewardsById(string rewardQualityId)
    {
        var quality = Array.Find(rewardQuality, quality => quality.id == rewardQualityId)
            ?? Array.Find(rewardQuality, static quality => quality.id == DEFAULT_REWARDS);
        return quality?.rewards ?? [];
    }

    /// <summary>Returns the rewards of a daily task by their id. The first entry is the number of points that the player gets for the task.</summary>
    public List<RewardValueDataWithString> GetRewardsWithPointsById(int points, string rewardQualityId)
    {
        var pointsReward = new RewardValueDataWithString
        {
            rewardType = EnumType.CURRENCY,
            rewardSubType = nameof(CurrencyType.DAILY_TASK_POINTS),
            value = points,
        };
        return [pointsReward, .. GetRewardsById(rewardQualityId)];
    }
}

public class DailyTasksConfigData
{
    public int unlockLevel;

    /// <summary>The number of points that unlocks each reward box, starting with the lowest.</summary>
    public int[] rewardTierPoints = [];
    public DailyTaskBoxType[] rewardTierBoxType = [];
}

/// <summary>The daily tasks and reward boxes for players in a certain range of levels.</summary>
public class DailyTasksRange : BaseData
{
    public int[] range = [];
    public string[] rewardTierBoxes = [];
    public SettingsDailyTask[] tasksData = [];
}

public class SettingsDailyTask : BaseData
{
    public bool enabled;
    public DailyTaskType type;
    public int order;
    public int goal;
    public int points;
    public string[] @params = [];
}

public class RewardQuality
{
    public string id = "";
    public RewardValueDataWithString[] rewards = [];
}
