namespace Vantor;

/// <summary>Collects the reward of the player's mission.</summary>
public sealed class CollectMissionRequest
{
    public int chapterOrder;
    public int missionOrder;
    public bool watchedAd;
}

/// <summary>Names a task, to collect or to replace it.</summary>
public sealed class CollectTaskRequest
{
    public string taskId = "";
}

/// <summary>Opens the chest that completed tasks fill.</summary>
public sealed class CollectChestRequest
{
    /// <summary>The <see cref="TaskConfigType"/> in lower case.</summary>
    public string scope = "";
}

/// <summary>Opens a box on the trail of the daily tasks.</summary>
public sealed class CollectDailyBoxRequest
{
    /// <summary>The number of the box, from 1.</summary>
    public int tier;
}

public sealed class CompleteBigTaskRequest
{
    public string bigTaskId = "";
}

public sealed class ReplacePlayerTaskResponse : GameResponseBase
{
    /// <summary>Takes the place of the one that was replaced.</summary>
    public TaskSaveData? newTask;
}
