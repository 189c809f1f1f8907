using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Reports which tasks and missions players get, and how long they take.</summary>
public sealed class GoalsReporter : AnalyticsReporter
{
    protected override void Subscribe()
    {
        On<OnAddNewTask>(static added => Report(added.newTasks
            .Select(static task => TaskAvailable.GetAnalytics(GetTaskValues(task.taskConfigType, task.taskSaveData, task.taskConfigData)))));
        On<OnCompleteTask>(static done => Report(
            TaskCompleted.GetAnalytics(GetTaskValues(done.taskConfigType, done.completedTask, done.taskConfigData), done.completedTask.startDate)));
        On<OnAddNewDailyTasks>(static added => Report(added.newDailyTasks.Select(static task => TaskAvailable.GetAnalytics(GetTaskValues(task)))));
        On<OnCompleteDailyTask>(static done => Report(TaskCompleted.GetAnalytics(GetTaskValues(done.completedTask))));
        On<OnBigTaskAdvanceOrder>(static next => Report(next.auctionBigTasksData.bigTasks.OrderBy(static task => task.order)
            .Select(task => TaskAvailable.GetAnalytics(GetTaskValues(next.auctionBigTasksData.bigTasksId, task)))));
        On<OnBigTaskCompleted>(static done => Report(TaskCompleted.GetAnalytics(GetTaskValues(done.bigTaskId, done.bigTaskData))));
        On<OnMissionStarted>(static started => ReportMission(started.chapterOrder, started.missionOrder, MissionAvailable.GetAnalytics));
        On<OnMissionCollected>(static done => ReportMission(done.chapterOrder, done.missionOrder,
            (chapter, mission, rewards) => MissionCompleted.GetAnalytics(chapter, mission, done.timeToComplete, rewards)));
        On<OnUnlockSeasonPassMilestones>(static risen =>
            Report(risen.unlockedMilestones.Select(milestone => SeasonPassUnlockTier.GetAnalytics(risen.seasonPassData, milestone))));
    }

    static TaskAnalyticsValues GetTaskValues(TaskConfigType scope, TaskSaveData task, TaskConfigData config) =>
        new(scope == TaskConfigType.SEASON ? TypeOfTask.SEASON_TASK : TypeOfTask.DAILY_TASK, task.taskConfigId,
            config.type, task.goal, task.extra.Length > 0 ? [task.extra] : [], task.rewards);

    static TaskAnalyticsValues GetTaskValues(DailyTaskSaveData task) =>
        new(TypeOfTask.DAILY_TASK, task.dailyTaskConfigId, task.type, task.goal, task.@params,
            DataContainers.Get<SettingsDailyTasksScriptable>().Data.GetRewardsWithPointsById(task.points, task.rewardQualityId));

    static TaskAnalyticsValues GetTaskValues(string set, BigTaskData task) =>
        new(TypeOfTask.BIG_TASK, set, task.bigTaskType, task.goal, task.parameters, DataContainers.Get<SettingsAuctionBigTasksScriptable>().Data
            .GetBigTaskDataReward(set, task.order)?.Select(static reward => reward.GetRewardValueDataWithString()));

    /// <summary>Reports nothing if the current settings no longer contain the mission.</summary>
    static void ReportMission(int chapterOrder, int missionOrder, Func<string, string, RewardValueDataWithString[], AnalyticsData> describe)
    {
        var settings = DataContainers.Get<SettingsMissionsScriptable>().Data;
        if (settings.GetChapterByOrder(chapterOrder) is { } chapter && chapter.GetMissionData(missionOrder) is { } mission)
            Report(describe(chapter.id, mission.id, [.. settings.GetRewards(mission.rewardId) ?? []]));
    }
}
