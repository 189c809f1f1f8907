namespace Vantor.RuntimeData;

/// <summary>A player's tasks for the day or for the season.</summary>
public class TasksData
{
    public List<TaskSaveData> tasks = [];

    /// <summary>How many tasks the player has already completed for the next chest.</summary>
    public int amountCompleted;

    /// <summary>When the server replaces the tasks.</summary>
    public DateTime? validUntil;

    /// <summary>When the player last opened a chest. The player gets a chest for completing several tasks.</summary>
    public DateTime? lastCollectedDate;

    public bool HasCompletedTasks() => tasks.Exists(static task => task.IsCompleted());

    public bool CanCollectMysteryBox(TasksConfig tasksConfig) => amountCompleted >= tasksConfig.amountToChest;

    /// <summary>Checks whether the player has opened the chest since the last daily reset.</summary>
    public bool MysteryBoxCollected(DateTime nextReset)
    {
        var lastReset = nextReset.AddDays(-1);
        return lastCollectedDate > lastReset && lastCollectedDate < nextReset;
    }
}
