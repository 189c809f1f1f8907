namespace Vantor.RuntimeData;

/// <summary>One long goal of a big-five pin.</summary>
public class BigTaskData
{
    /// <summary>The device marks under it what the player has looked at.</summary>
    public const string BIG_TASK_IS_NEW = "new_big_tasks_{0}";

    public string id = "";
    public int order;
    public BigTaskType bigTaskType;
    public string[] parameters = [];
    public int progress;
    public int goal;
    public bool collected;

    public bool IsCompleted() => progress >= goal;

    public bool CanCollect() => IsCompleted() && !collected;
}
