namespace Vantor.RuntimeData;

/// <summary>A player's progress in one task.</summary>
public class TaskSaveData
{
    public const string KEY_PREFS_NEW_TASKS_NOTIFICATION = "new_taks";

    public string id = "";
    public string taskConfigId = "";
    public Difficult difficulty;
    public int goal;
    public int progress;
    public string extra = "";
    public DateTime startDate;
    public RewardValueDataWithString[] rewards = [];
    public bool changed;

    public bool IsCompleted() => progress == goal;
}
