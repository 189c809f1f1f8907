namespace Vantor.RuntimeData;

/// <summary>The tasks of one scope.</summary>
public class TasksData
{
    public List<TaskSaveData> tasks = [];

    /// <summary>Counts towards the scope's chest.</summary>
    public int amountCompleted;

    /// <summary>When the server replaces the tasks.</summary>
    public DateTime? validUntil;

    /// <summary>When the chest was collected last.</summary>
    public DateTime? lastCollectedDate;

    public bool HasCompletedTasks() => tasks.Exists(static task => task.IsCompleted());

    public bool CanCollectMysteryBox(TasksConfig tasksConfig) => amountCompleted >= tasksConfig.amountToChest;

    /// <summary>Whether the chest was collected on the day that ends at the next reset.</summary>
    public bool MysteryBoxCollected(DateTime nextReset) => nextReset.AddDays(-1) < lastCollectedDate && lastCollectedDate < nextReset;
}
