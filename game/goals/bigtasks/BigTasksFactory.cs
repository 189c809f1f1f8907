namespace Vantor.BigTasks;

public static class BigTasksFactory
{
    /// <summary>Returns null if the type of the task is unknown.</summary>
    public static BigTaskBase? CreateBigTask(SettingsBigTasksData bigTaskData) => GoalKinds<BigTaskBase>.Make(bigTaskData.bigTaskType)?.Fill(bigTaskData);
}
