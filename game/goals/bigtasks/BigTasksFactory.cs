namespace Vantor.BigTasks;

public static class BigTasksFactory
{
    /// <summary>Creates the object that describes a Big 5 task and leads the player to it. Returns null if the task's type is unknown.</summary>
    public static BigTaskBase? CreateBigTask(SettingsBigTasksData bigTaskData) =>
        GoalFactory<BigTaskBase>.CreateGoal(bigTaskData.bigTaskType)?.SetTask(bigTaskData);
}
