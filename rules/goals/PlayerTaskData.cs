namespace Vantor.RuntimeData;

/// <summary>A player's tasks.</summary>
[PlayerRecord("PlayerTaskData")]
public class PlayerTaskData
{
    /// <summary>The device keeps under it what was announced last.</summary>
    public const string LAST_SAVED_TASKS_KEY = "last_saved_tasks";

    public TasksData daily = new();
    public TasksData season = new();
}
