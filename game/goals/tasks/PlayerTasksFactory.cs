namespace Vantor;

public static class PlayerTasksFactory
{
    public static TaskBase CreateTask(TaskSaveData taskSaveData, TaskConfigData configTaskData) =>
        GoalFactory<TaskBase>.CreateGoal(configTaskData.type)?.SetTask(taskSaveData, configTaskData)
        ?? throw new ArgumentException($"This type {configTaskData.type} not exists!");

    /// <summary>Creates an object for each task of one kind, such as the season tasks. Reports tasks that can't be created and leaves them out.</summary>
    public static List<TaskBase> CreateTasks(TasksData tasksData)
    {
        var tasks = new List<TaskBase>();
        foreach (var task in tasksData.tasks)
            if (GameData.Get<SettingsTaskScriptable>().Data.GetTaskConfigDataById(task.taskConfigId) is { } config)
                GoalErrorHandler.RunAndReportErrors(task.taskConfigId, () =>
                {
                    var taskObject = CreateTask(task, config);
                    _ = taskObject.GetTaskDescription();
                    tasks.Add(taskObject);
                });
        return tasks;
    }
}
