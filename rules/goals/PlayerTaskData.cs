namespace Vantor.RuntimeData;

/// <summary>A player's tasks for the day and for the season.</summary>
[PlayerRecord("PlayerTaskData")]
public class PlayerTaskData
{
    /// <summary>The key under which the device stores the tasks that were last announced to the player.</summary>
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

    /// <summary>Returns the task, and whether it is for the day or the season. Returns NONE and null if there is no such task.</summary>
    public (TaskConfigType Scope, TaskSaveData? Task) GetTaskById(string taskId)
    {
        foreach (var scope in (ReadOnlySpan<TaskConfigType>)[TaskConfigType.DAILY, TaskConfigType.SEASON])
            if (GetTasksDataByType(scope).tasks.Find(task => task.id == taskId) is { } found)
                return (scope, found);
        return (TaskConfigType.NONE, null);
    }
}
