namespace Vantor.SettingsData;

/// <summary>The daily tasks, and the reward boxes that their points unlock.</summary>
public class SettingsDailyTasksData : BaseData
{
    public const string DEFAULT_REWARDS = "default";

    public DailyTasksConfigData configData = new();
    public DailyTasksRange[] dailyTasks = [];
    public RewardQuality[] rewardQuality = [];

    /// <summary>Returns the rewards with this id, or the default rewards if there are none.</summary>
    public RewardValueDataWithString[] GetRewardsById(string rewardQualityId) =>
        (Array.Find(rewardQuality, one => one.id == rewardQualityId) ?? Array.Find(rewardQuality, static one => one.id == DEFAULT_REWARDS))?.rewards ?? [];

    /// <summary>Returns the same rewards, with the points for the task as the first entry.</summary>
    public List<RewardValueDataWithString> GetRewardsWithPointsById(int points, string rewardQualityId) =>
        [new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.DAILY_TASK_POINTS), value = points }, .. GetRewardsById(rewardQualityId)];
}

public class DailyTasksConfigData
{
    public int unlockLevel;

    /// <summary>The points that unlock each reward box, in rising order.</summary>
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
