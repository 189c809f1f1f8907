namespace Vantor.RuntimeData;

/// <summary>A player's progress in one daily task.</summary>
public class DailyTaskSaveData : BaseData
{
    public const string KEY_PREFS_NEW_DAILY_TASKS_NOTIFICATION = "new_daily_tasks_notification";

    public string dailyTaskConfigId = "";
    public int progress;
    public int goal;
    public int order;
    public DailyTaskType type;

    /// <summary>The points that the player gets for this task.</summary>
    public int points;
    public string[] @params = [];
    public DailyTaskStatus status;
    public string rewardQualityId = "";

    /// <summary>Returns true if the task is completed, but the player hasn't collected its reward yet.</summary>
    public bool IsCompleted() => status == DailyTaskStatus.COMPLETED;
}
