namespace Vantor.RuntimeData;

/// <summary>A long-term goal that unlocks a big-five auction.</summary>
public class BigTaskData
{
    /// <summary>The key under which this device remembers that the player has seen a big task. {0} is the task's id.</summary>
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
