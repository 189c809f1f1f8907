using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Reports which tasks and missions players get, and how long they take.</summary>
public sealed class GoalsReporter : AnalyticsReporter
{
    protected override void Subscribe()
    {
        On<OnAddNewTask>(static added => Tell(added.newTasks.Select(static task => TaskAvailable.GetAnalytics(FactsOf(task.taskConfigType, task.taskSaveData, task.taskConfigData)))));
        On<OnCompleteTask>(static done => Tell(TaskCompleted.GetAnalytics(FactsOf(done.taskConfigType, done.completedTask, done.taskConfigData), done.completedTask.startDate)));
        On<OnAddNewDailyTasks>(static added => Tell(added.newDailyTasks.Select(static task => TaskAvailable.GetAnalytics(FactsOf(task)))));
        On<OnCompleteDailyTask>(static done => Tell(TaskCompleted.GetAnalytics(FactsOf(done.completedTask))));
        On<OnBigTaskAdvanceOrder>(static next => Tell(next.auctionBigTasksData.bigTasks.OrderBy(static task => task.order).Select(task => TaskAvailable.GetAnalytics(FactsOf(next.auctionBigTasksData.bigTasksId, task)))));
        On<OnBigTaskCompleted>(static done => Tell(TaskCompleted.GetAnalytics(FactsOf(done.bigTaskId, done.bigTaskData))));
        On<OnMissionStarted>(static started => TellMission(started.chapterOrder, started.missionOrder, MissionAvailable.GetAnalytics));
        On<OnMissionCollected>(static done => TellMission(done.chapterOrder, done.missionOrder, (chapter, mission, rewards) => MissionCompleted.GetAnalytics(chapter, mission, done.timeToComplete, rewards)));
        On<OnUnlockSeasonPassMilestones>(static risen => Tell(risen.unlockedMilestones.Select(milestone => SeasonPassUnlockTier.GetAnalytics(risen.seasonPassData, milestone))));
    }

    static TaskFacts FactsOf(TaskConfigType scope, TaskSaveData task, TaskConfigData config) =>
        new(scope == TaskConfigType.SEASON ? TypeOfTask.SEASON_TASK : TypeOfTask.DAILY_TASK, task.taskConfigId, config.type, task.goal, task.extra.Length > 0 ? [task.extra] : [], task.rewards);

    static TaskFacts FactsOf(DailyTaskSaveData task) =>
        new(TypeOfTask.DAILY_TASK, task.dailyTaskConfigId, task.type, task.goal, task.@params, Containers.Get<SettingsDailyTasksScriptable>().Data.GetRewardsWithPointsById(task.points, task.rewardQualityId));

    static TaskFacts FactsOf(string set, BigTaskData task) =>
        new(TypeOfTask.BIG_TASK, set, task.bigTaskType, task.goal, task.parameters, Containers.Get<SettingsAuctionBigTasksScriptable>().Data.GetBigTaskDataReward(set, task.order)?.Select(static reward => reward.GetRewardValueDataWithString()));

    /// <summary>Reports nothing if the current settings no longer contain the mission.</summary>
    static void TellMission(int chapterOrder, int missionOrder, Func<string, string, RewardValueDataWithString[], AnalyticsData> describe)
    {
        var settings = Containers.Get<SettingsMissionsScriptable>().Data;
        if (settings.GetChapterByOrder(chapterOrder) is { } chapter && chapter.GetMissionData(missionOrder) is { } mission)
            Tell(describe(chapter.id, mission.id, [.. settings.GetRewards(mission.rewardId) ?? []]));
    }
}
