namespace Vantor;

public static class PlayerTasksFactory
{
    public static TaskBase CreateTask(TaskSaveData taskSaveData, TaskConfigData configTaskData) =>
        GoalFactory<TaskBase>.Create(configTaskData.type)?.Fill(taskSaveData, configTaskData)
        ?? throw new ArgumentException($"This type {configTaskData.type} not exists!");

    /// <summary>Creates the tasks of a scope. A task that can't be created is reported and left out.</summary>
    public static List<TaskBase> CreateTasks(TasksData scope)
    {
        var tasks = new List<TaskBase>();
        foreach (var task in scope.tasks)
            if (DataContainers.Get<SettingsTaskScriptable>().Data.GetTaskConfigDataById(task.taskConfigId) is { } config)
                GoalErrorHandler.RunAndReport(task.taskConfigId, () =>
                {
                    var one = CreateTask(task, config);
                    _ = one.GetTaskDescription();
                    tasks.Add(one);
                });
        return tasks;
    }
}
