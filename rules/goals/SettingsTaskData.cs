namespace Vantor.SettingsData;

/// <summary>The tasks that may be set, and what they give.</summary>
public class SettingsTaskData : BaseData
{
    Dictionary<string, TaskConfigData>? tasksById;

    public List<TasksConfig> configData = [];
    public List<TaskConfigData> tasksData = [];
    public List<TaskRewards> rewardQuality = [];

    /// <summary>What a task may be about, by the key that its record names.</summary>
    public Dictionary<string, List<string>> generation = [];

    public TasksConfig? GetTaskConfigByType(TaskConfigType taskConfigType) => configData.Find(config => config.id == taskConfigType);

    public TaskConfigData? GetTaskConfigDataById(string taskConfigId) =>
        (tasksById ??= Lookup.ById(tasksData, static task => task.id)).GetValueOrDefault(taskConfigId);
}

/// <summary>The tasks of the day or of the season.</summary>
public class TasksConfig
{
    public TaskConfigType id;
    public int unlockLevel;

    /// <summary>The price of another task in place of one.</summary>
    public CostData replaceCost = new();

    /// <summary>So many completed tasks open the chest.</summary>
    public int amountToChest;

    /// <summary>Empty when there is no chest.</summary>
    public string chestMysteryBoxId = "";
}

public class TaskRewards
{
    public string id = "";
    public TaskRewardData[] rewards = [];
}

public class TaskRewardData
{
    public EnumType rewardType;
    public string rewardSubType = "";

    /// <summary>One of these amounts is drawn.</summary>
    public int[] values = [];
}
