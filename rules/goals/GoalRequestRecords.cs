namespace Vantor;

/// <summary>Collects the reward of the player's mission.</summary>
public sealed class CollectMissionRewardRequest
{
    public int chapterOrder;
    public int missionOrder;
    public bool watchedAd;
}

/// <summary>Asks to collect the reward of a task, or to replace the task with another one.</summary>
public sealed class CollectOrReplaceTaskRequest
{
    public string taskId = "";
}

/// <summary>Opens the chest that the player gets for a certain number of completed tasks.</summary>
public sealed class OpenTaskChestRequest
{
    /// <summary>The name of a <see cref="TaskConfigType" /> in lower case.</summary>
    public string scope = "";
}

/// <summary>Opens a reward box, which the player gets for the points from daily tasks.</summary>
public sealed class OpenDailyTaskBoxRequest
{
    /// <summary>The number of the reward box, starting at 1.</summary>
    public int tier;
}

public sealed class CompleteBigTaskRequest
{
    public string bigTaskId = "";
}

public sealed class ReplacePlayerTaskResponse : GameResponseBase
{
    /// <summary>The task that replaces the old one.</summary>
    public TaskSaveData? newTask;
}
