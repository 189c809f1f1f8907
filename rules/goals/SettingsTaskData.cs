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

    public TaskRewards? GetRewardById(string rewardId) => rewardQuality.Find(one => one.id == rewardId);

    /// <summary>What a task of a kind may be about; one empty text when it is about nothing in particular.</summary>
    public IReadOnlyList<string> GetExtras(TaskConfigData task) => task.generate is "" or "NONE" ? [""] : generation[task.generate];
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

    public bool HasMysteryBox() => chestMysteryBoxId.Length > 0;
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
