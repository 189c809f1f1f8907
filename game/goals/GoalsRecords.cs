namespace Vantor.Analytics.List;

/// <summary>Values that describe a task in analytics events. All kinds of tasks use them.</summary>
public record TaskAnalyticsValues(TypeOfTask Category, string TaskId, Enum TaskType, int RequiredAmount,
    string[]? TaskParameters, IEnumerable<RewardValueDataWithString>? Rewards);

public enum TypeOfTask
{
    NONE = -1,
    DAILY_TASK = 0,
    BIG_TASK = 1,
    SEASON_TASK = 2,
}

public static class TaskAvailable
{
    public const string ANALYTIC_NAME = "task_available";

    public static AnalyticsData GetAnalytics(TaskAnalyticsValues task) =>
        new(ANALYTIC_NAME, CreateTaskParameters(task).With("parameters", AnalyticsHelper.FormatList(task.TaskParameters)).AddRewardsToDictionary(task.Rewards));

    public static AnalyticsParameters CreateTaskParameters(TaskAnalyticsValues task) => new AnalyticsParameters()
        .AddEventTime()
        .With("type", task.Category)
        .With("task_id", task.TaskId)
        .With("task_type", task.TaskType)
        .With("goal", task.RequiredAmount);
}

public static class TaskCompleted
{
    public const string ANALYTIC_NAME = "task_completed";

    public static AnalyticsData GetAnalytics(TaskAnalyticsValues task, DateTime? startDate = null)
    {
        var parameters = TaskAvailable.CreateTaskParameters(task).With("parameters", AnalyticsHelper.FormatList(task.TaskParameters ?? []));
        if (startDate is { } start && task.Category != TypeOfTask.BIG_TASK)
            parameters.With("time_to_complete", (GameTimeController.GetServerCurrentTime() - start).TotalSeconds);
        return new(ANALYTIC_NAME, parameters.AddRewardsToDictionary(task.Rewards));
    }
}

public static class MissionAvailable
{
    public const string ANALYTIC_NAME = "mission_available";

    public static AnalyticsData GetAnalytics(string chapterId, string missionId, IEnumerable<RewardValueDataWithString> rewards) =>
        new(ANALYTIC_NAME, CreateMissionParameters(chapterId, missionId).AddCurrencies(rewards, "reward"));

    public static AnalyticsParameters CreateMissionParameters(string chapterId, string missionId) => new AnalyticsParameters()
        .AddEventTime()
        .With("chapter_id", chapterId)
        .With("mission_id", missionId);
}

public static class MissionCompleted
{
    public const string ANALYTIC_NAME = "mission_completed";

    public static AnalyticsData GetAnalytics(string chapterId, string missionId, TimeSpan timeToComplete, IEnumerable<RewardValueDataWithString> rewards) =>
        new(ANALYTIC_NAME,
            MissionAvailable.CreateMissionParameters(chapterId, missionId)
                .With("time_to_complete", (long)timeToComplete.TotalSeconds).AddCurrencies(rewards, "reward"));
}

public static class SeasonPassUnlockTier
{
    public const string ANALYTIC_NAME = "season_pass_tier_index";

    public static AnalyticsData GetAnalytics(SeasonPassData season, SeasonPassMilestone milestone) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("season_pass_id", season.id)
        .With("tier_index", milestone.level)
        .With("tier_unlocked", true)
        .With("season_pass_day", (long)(GameTimeController.GetServerCurrentTime() - season.startDate).TotalDays));
}
