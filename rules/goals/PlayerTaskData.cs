namespace Vantor.RuntimeData;

/// <summary>A player's tasks for the day and for the season.</summary>
[PlayerRecord("PlayerTaskData")]
public class PlayerTaskData
{
    /// <summary>The key under which this device remembers which tasks were last announced to the player.</summary>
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

    /// <summary>Returns the task with this id, and whether it is a task for the day or for the season.
    /// If there is no such task, returns NONE and null.</summary>
    public (TaskConfigType Scope, TaskSaveData? Task) GetTaskById(string taskId)
    {
        var dailyTask = daily.tasks.Find(task => task.id == taskId);
        if (dailyTask is not null)
            return (TaskConfigType.DAILY, dailyTask);

        var seasonTask = season.tasks.Find(task => task.id == taskId);
        return seasonTask is null ? (TaskConfigType.NONE, null) : (TaskConfigType.SEASON, seasonTask);
    }
}
