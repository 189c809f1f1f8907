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
        {
            var config = GameData.TaskSettings.FindTaskConfig(task.taskConfigId);
            if (config is not null)
                GoalErrorHandler.RunAndReportErrors(task.taskConfigId, () => tasks.Add(CreateTaskWithDescription(task, config)));
        }

        return tasks;
    }

    /// <summary>Creates a task. Throws an exception if it has no valid description, because it couldn't be shown.</summary>
    static TaskBase CreateTaskWithDescription(TaskSaveData taskSaveData, TaskConfigData config)
    {
        var task = CreateTask(taskSaveData, config);
        _ = task.GetTaskDescription();
        return task;
    }
}
