namespace Vantor.DailyTasks;

/// <summary>Presents one daily task: in words, by what it pays, and by the way to where it is done.</summary>
public abstract class DailyTaskBase
{
    /// <summary>The server's record; it is only read here.</summary>
    public DailyTaskSaveData dailyTaskSaveData { get; private set; } = null!;

    /// <summary>Its points, then the rest.</summary>
    public List<RewardValueDataWithString> rewards { get; private set; } = [];

    public DailyTaskBase Fill(DailyTaskSaveData task)
    {
        dailyTaskSaveData = task;
        rewards = Containers.Get<SettingsDailyTasksScriptable>().Data.GetRewardsWithPointsById(task.points, task.rewardQualityId);
        return this;
    }

    /// <summary>The key of its text.</summary>
    protected virtual string Key => dailyTaskSaveData.type.ToString().ToLowerInvariant();

    public string GetDailyTaskDescription() => TextFormat.Fill(StringTables.Get(Texts.DailyTasks, Key), dailyTaskSaveData.goal);

    public virtual bool HasGoTo() => true;

    public abstract void GoTo();
}

/// <summary>Done by coming.</summary>
[Presents(DailyTaskType.DAILY_LOGIN)]
public sealed class LoginDailyTask : DailyTaskBase
{
    public override bool HasGoTo() => false;

    public override void GoTo() { }
}
