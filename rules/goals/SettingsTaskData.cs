namespace Vantor.SettingsData;

/// <summary>The tasks that the server can give to a player, and their rewards.</summary>
public class SettingsTaskData : BaseData
{
    Dictionary<string, TaskConfigData>? tasksById;

    public List<TasksConfig> configData = [];
    public List<TaskConfigData> tasksData = [];
    public List<TaskRewards> rewardQuality = [];

    /// <summary>Lists of possible subjects for tasks, such as item categories. Each task refers to one of these lists by its key.</summary>
    public Dictionary<string, List<string>> generation = [];

    public TasksConfig? GetTaskConfigByType(TaskConfigType taskConfigType) => configData.Find(config => config.id == taskConfigType);

    public TaskConfigData? FindTaskConfig(string taskConfigId)
    {
        tasksById ??= DictionaryFactory.CreateDictionaryById(tasksData, static task => task.id);
        return tasksById.GetValueOrDefault(taskConfigId);
    }

    public TaskRewards? GetRewardById(string rewardId) => rewardQuality.Find(quality => quality.id == rewardId);

    /// <summary>Returns the possible subjects of a task, such as item categories. For a task without a subject, the result is a single empty string.</summary>
    public IReadOnlyList<string> GetPossibleSubjects(TaskConfigData task)
    {
        var hasSubject = task.generate is not ("" or "NONE");
        return hasSubject ? generation[task.generate] : [""];
    }
}

/// <summary>The settings for the tasks of a day or a season.</summary>
public class TasksConfig
{
    public TaskConfigType id;
    public int unlockLevel;

    /// <summary>The price for replacing a task with another one.</summary>
    public CostData replaceCost = new();

    /// <summary>The number of completed tasks that unlocks the chest.</summary>
    public int amountToChest;

    /// <summary>The id of the mystery box that the player finds in the chest. It is empty if there is no chest.</summary>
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

    /// <summary>The possible amounts of this reward. One of them is chosen at random.</summary>
    public int[] values = [];
}
