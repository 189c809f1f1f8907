namespace Vantor.BigTasks;

public static class BigTasksFactory
{
    /// <summary>Returns null if the type of the task is unknown.</summary>
    public static BigTaskBase? CreateBigTask(SettingsBigTasksData bigTaskData) => GoalFactory<BigTaskBase>.Create(bigTaskData.bigTaskType)?.Fill(bigTaskData);
}
