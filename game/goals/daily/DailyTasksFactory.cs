namespace Vantor.DailyTasks;

public static class DailyTasksFactory
{
    public static DailyTaskBase CreateDailyTaskBase(DailyTaskSaveData dailyTaskSaveData) =>
        GoalFactory<DailyTaskBase>.CreateGoal(dailyTaskSaveData.type)?.SetTask(dailyTaskSaveData)
        ?? throw new ArgumentException($"Unknown daily task type: {dailyTaskSaveData.type}");
}
