namespace Vantor.RuntimeData;

/// <summary>One daily task of a player.</summary>
public class DailyTaskSaveData : BaseData
{
    public const string KEY_PREFS_NEW_DAILY_TASKS_NOTIFICATION = "new_daily_tasks_notification";

    public string dailyTaskConfigId = "";
    public int progress;
    public int goal;
    public int order;
    public DailyTaskType type;

    /// <summary>Paid when it is collected.</summary>
    public int points;
    public string[] @params = [];
    public DailyTaskStatus status;
    public string rewardQualityId = "";

    /// <summary>Done, and not collected yet.</summary>
    public bool IsCompleted() => status == DailyTaskStatus.COMPLETED;
}
