namespace Vantor.DailyTasks;

/// <summary>Describes a daily task and its rewards, and takes the player to the place where it is done.</summary>
public abstract class DailyTaskBase
{
    /// <summary>The task's record from the server. This class doesn't change it.</summary>
    public DailyTaskSaveData dailyTaskSaveData { get; private set; } = null!;

    /// <summary>The points of the task, followed by its other rewards.</summary>
    public List<RewardValueDataWithString> rewards { get; private set; } = [];

    public DailyTaskBase SetTask(DailyTaskSaveData task)
    {
        dailyTaskSaveData = task;
        rewards = GameData.Get<SettingsDailyTasksScriptable>().Data.GetRewardsWithPointsById(task.points, task.rewardQualityId);
        return this;
    }

    /// <summary>The key of the text that tells the player what to do. An override is needed if a type of task has several texts.</summary>
    protected virtual string TextKey => dailyTaskSaveData.type.ToString().ToLowerInvariant();

    public string GetDailyTaskDescription() => TextFormat.FillPlaceholders(StringTables.Get(TextTables.DailyTasks, TextKey), dailyTaskSaveData.goal);

    /// <summary>Returns whether the task has a button that leads to the place where it is done. Called when the task is shown.</summary>
    public virtual bool HasGoTo() => true;

    /// <summary>Takes the player to the place where the task is done. Called when the player taps the task's button.</summary>
    public abstract void GoTo();
}

/// <summary>A task that is completed by opening the game on its day.</summary>
[GoalType(DailyTaskType.DAILY_LOGIN)]
public sealed class LoginDailyTask : DailyTaskBase
{
    public override bool HasGoTo() => false;

    public override void GoTo() { }
}
