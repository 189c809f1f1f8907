using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events about the tasks and missions that players get and complete.</summary>
public sealed class GoalsReporter : AnalyticsReporter
{
    protected override void SubscribeToEvents()
    {
        AddEventReport<OnAddNewTask>(ReportNewTasks);
        AddEventReport<OnCompleteTask>(ReportCompletedTask);
        AddEventReport<OnAddNewDailyTasks>(ReportNewDailyTasks);
        AddEventReport<OnCompleteDailyTask>(ReportCompletedDailyTask);
        AddEventReport<OnBigTaskAdvanceOrder>(ReportNewBigTasks);
        AddEventReport<OnBigTaskCompleted>(ReportCompletedBigTask);
        AddEventReport<OnMissionStarted>(ReportNewMission);
        AddEventReport<OnMissionCollected>(ReportCompletedMission);
        AddEventReport<OnUnlockSeasonPassMilestones>(ReportSeasonPassMilestones);
    }

    static void ReportNewTasks(OnAddNewTask added)
    {
        foreach (var task in added.newTasks)
            Report(TaskAvailable.GetAnalytics(GetTaskValues(task.taskConfigType, task.taskSaveData, task.taskConfigData)));
    }

    static void ReportCompletedTask(OnCompleteTask completed)
    {
        var task = completed.completedTask;
        var values = GetTaskValues(completed.taskConfigType, task, completed.taskConfigData);
        Report(TaskCompleted.GetAnalytics(values, task.startDate));
    }

    static void ReportNewDailyTasks(OnAddNewDailyTasks added)
    {
        foreach (var task in added.newDailyTasks)
            Report(TaskAvailable.GetAnalytics(GetTaskValues(task)));
    }

    static void ReportCompletedDailyTask(OnCompleteDailyTask completed) =>
        Report(TaskCompleted.GetAnalytics(GetTaskValues(completed.completedTask)));

    static void ReportCompletedBigTask(OnBigTaskCompleted completed) =>
        Report(TaskCompleted.GetAnalytics(GetTaskValues(completed.bigTaskId, completed.bigTaskData)));

    static void ReportNewBigTasks(OnBigTaskAdvanceOrder next)
    {
        var set = next.auctionBigTasksData;
        foreach (var task in set.bigTasks.OrderBy(static task => task.order))
            Report(TaskAvailable.GetAnalytics(GetTaskValues(set.bigTasksId, task)));
    }

    static void ReportNewMission(OnMissionStarted started) =>
        ReportMission(started.chapterOrder, started.missionOrder, MissionAvailable.GetAnalytics);

    static void ReportCompletedMission(OnMissionCollected completed) => ReportMission(completed.chapterOrder, completed.missionOrder,
        (chapterId, missionId, rewards) => MissionCompleted.GetAnalytics(chapterId, missionId, completed.timeToComplete, rewards));

    static void ReportSeasonPassMilestones(OnUnlockSeasonPassMilestones unlocked)
    {
        foreach (var milestone in unlocked.unlockedMilestones)
            Report(SeasonPassUnlockTier.GetAnalytics(unlocked.seasonPassData, milestone));
    }

    static TaskAnalyticsValues GetTaskValues(TaskConfigType scope, TaskSaveData task, TaskConfigData config)
    {
        var category = scope == TaskConfigType.SEASON ? TypeOfTask.SEASON_TASK : TypeOfTask.DAILY_TASK;
        string[] parameters = task.extra.Length > 0 ? [task.extra] : [];
        return new(category, task.taskConfigId, config.type, task.goal, parameters, task.rewards);
    }

    static TaskAnalyticsValues GetTaskValues(DailyTaskSaveData task) =>
        new(TypeOfTask.DAILY_TASK, task.dailyTaskConfigId, task.type, task.goal, task.@params,
            GameData.DailyTaskSettings.GetRewardsWithPointsById(task.points, task.rewardQualityId));

    static TaskAnalyticsValues GetTaskValues(string setId, BigTaskData task)
    {
        var rewards = GameData.Get<SettingsAuctionBigTasksScriptable>().Data.GetBigTaskDataReward(setId, task.order)
            ?.Select(static reward => reward.GetRewardValueDataWithString());
        return new(TypeOfTask.BIG_TASK, setId, task.bigTaskType, task.goal, task.parameters, rewards);
    }

    /// <summary>Creates an analytics event about a mission.</summary>
    delegate AnalyticsData MissionEventFactory(string chapterId, string missionId, RewardValueDataWithString[] rewards);

    /// <summary>Sends an analytics event about a mission. Does nothing if the current settings no longer contain this mission.</summary>
    static void ReportMission(int chapterOrder, int missionOrder, MissionEventFactory createEvent)
    {
        var settings = GameData.MissionSettings;
        var chapter = settings.GetChapterByOrder(chapterOrder);
        var mission = chapter?.GetMissionData(missionOrder);
        if (chapter is null || mission is null)
            return;

        var rewards = settings.GetRewards(mission.rewardId) ?? [];
        Report(createEvent(chapter.id, mission.id, [.. rewards]));
    }
}
