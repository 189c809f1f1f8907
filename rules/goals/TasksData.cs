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
}
