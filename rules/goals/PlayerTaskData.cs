namespace Vantor.RuntimeData;

/// <summary>A player's tasks.</summary>
[PlayerRecord("PlayerTaskData")]
public class PlayerTaskData
{
    /// <summary>The device keeps under it what was announced last.</summary>
    public const string LAST_SAVED_TASKS_KEY = "last_saved_tasks";

    public TasksData daily = new();
    public TasksData season = new();

    public TasksData GetTasksDataByType(TaskConfigType taskConfigType) => taskConfigType switch
    {
        TaskConfigType.DAILY => daily,
        TaskConfigType.SEASON => season,
        _ => throw new ArgumentOutOfRangeException(nameof(taskConfigType), taskConfigType, null),
    };

    public List<TaskSaveData> GetAllTasks() => [.. daily.tasks, .. season.tasks];

    /// <summary>The task with its scope; NONE and no task when there is none.</summary>
    public (TaskConfigType Scope, TaskSaveData? Task) GetTaskById(string taskId)
    {
        foreach (var scope in (ReadOnlySpan<TaskConfigType>)[TaskConfigType.DAILY, TaskConfigType.SEASON])
            if (GetTasksDataByType(scope).tasks.Find(task => task.id == taskId) is { } found)
                return (scope, found);
        return (TaskConfigType.NONE, null);
    }
}
