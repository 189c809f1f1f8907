using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events about the tasks and missions that players get and complete.</summary>
public sealed class GoalsReporter : AnalyticsReporter
{
    protected override void SubscribeToEvents()
    {
        AddEventReport<OnAddNewTask>(static added => Report(added.newTasks
            .Select(static task => TaskAvailable.GetAnalytics(GetTaskValues(task.taskConfigType, task.taskSaveData, task.taskConfigData)))));
        AddEventReport<OnCompleteTask>(static done => Report(
            TaskCompleted.GetAnalytics(GetTaskValues(done.taskConfigType, done.completedTask, done.taskConfigData), done.completedTask.startDate)));
        AddEventReport<OnAddNewDailyTasks>(static added => Report(added.newDailyTasks.Select(static task => TaskAvailable.GetAnalytics(GetTaskValues(task)))));
        AddEventReport<OnCompleteDailyTask>(static done => Report(TaskCompleted.GetAnalytics(GetTaskValues(done.completedTask))));
        AddEventReport<OnBigTaskAdvanceOrder>(static next => Report(next.auctionBigTasksData.bigTasks.OrderBy(static task => task.order)
            .Select(task => TaskAvailable.GetAnalytics(GetTaskValues(next.auctionBigTasksData.bigTasksId, task)))));
        AddEventReport<OnBigTaskCompleted>(static done => Report(TaskCompleted.GetAnalytics(GetTaskValues(done.bigTaskId, done.bigTaskData))));
        AddEventReport<OnMissionStarted>(static started => ReportMission(started.chapterOrder, started.missionOrder, MissionAvailable.GetAnalytics));
        AddEventReport<OnMissionCollected>(static done => ReportMission(done.chapterOrder, done.missionOrder,
            (chapter, mission, rewards) => MissionCompleted.GetAnalytics(chapter, mission, done.timeToComplete, rewards)));
        AddEventReport<OnUnlockSeasonPassMilestones>(static unlocked =>
            Report(unlocked.unlockedMilestones.Select(milestone => SeasonPassUnlockTier.GetAnalytics(unlocked.seasonPassData, milestone))));
    }

    static TaskAnalyticsValues GetTaskValues(TaskConfigType scope, TaskSaveData task, TaskConfigData config) =>
        new(scope == TaskConfigType.SEASON ? TypeOfTask.SEASON_TASK : TypeOfTask.DAILY_TASK, task.taskConfigId,
            config.type, task.goal, task.extra.Length > 0 ? [task.extra] : [], task.rewards);

    static TaskAnalyticsValues GetTaskValues(DailyTaskSaveData task) =>
        new(TypeOfTask.DAILY_TASK, task.dailyTaskConfigId, task.type, task.goal, task.@params,
            GameData.Get<SettingsDailyTasksScriptable>().Data.GetRewardsWithPointsById(task.points, task.rewardQualityId));

    static TaskAnalyticsValues GetTaskValues(string setId, BigTaskData task) =>
        new(TypeOfTask.BIG_TASK, setId, task.bigTaskType, task.goal, task.parameters, GameData.Get<SettingsAuctionBigTasksScriptable>().Data
            .GetBigTaskDataReward(setId, task.order)?.Select(static reward => reward.GetRewardValueDataWithString()));

    /// <summary>Sends an analytics event about a mission. Does nothing if the current settings no longer contain this mission.</summary>
    static void ReportMission(int chapterOrder, int missionOrder, Func<string, string, RewardValueDataWithString[], AnalyticsData> createEvent)
    {
        var settings = GameData.MissionSettings;
        if (settings.GetChapterByOrder(chapterOrder) is { } chapter && chapter.GetMissionData(missionOrder) is { } mission)
            Report(createEvent(chapter.id, mission.id, [.. settings.GetRewards(mission.rewardId) ?? []]));
    }
}
