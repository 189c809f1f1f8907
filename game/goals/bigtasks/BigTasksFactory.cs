namespace Vantor.BigTasks;

public static class BigTasksFactory
{
    /// <summary>None for a kind that nobody knows.</summary>
    public static BigTaskBase? CreateBigTask(SettingsBigTasksData bigTaskData) => GoalKinds<BigTaskBase>.Make(bigTaskData.bigTaskType)?.Fill(bigTaskData);
}
