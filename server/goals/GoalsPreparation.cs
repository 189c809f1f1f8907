namespace Vantor.Server;

/// <summary>Gives prepared players goals in every state, and a great find whose last task waits to be collected.</summary>
public sealed class GoalsPreparation : IPreparation
{
    public void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        var isFull = progress == SampleProgress.Full;
        SetMission(player, settings, isFull, now);
        new DailyTaskFamily(settings).End(player, now);
        new TaskFamily(settings).End(player, now);
        var finds = new BigTaskFamily(settings);
        finds.Open(player, _ => isFull ? 3 : 2);

        var today = player.Get<PlayerDailyTasksData>();
        foreach (var task in today.tasks.Take(4))
            (task.progress, task.status) = (task.goal, DailyTaskStatus.COMPLETED);
        foreach (var task in today.tasks.Take(2))
        {
            task.status = DailyTaskStatus.COLLECTED;
            today.points += task.points;
        }

        var season = player.Get<PlayerTaskData>().season;
        season.tasks.RemoveAt(0);
        season.amountCompleted = isFull ? 5 : 1;
        season.tasks[0].progress = season.tasks[0].goal;

        foreach (var set in player.Get<PlayerAuctionsBigTasksData>().info.Take(1))
            foreach (var task in set.bigTasks)
                (task.progress, task.collected) = (task.goal, task != set.bigTasks[^1]);
    }

    /// <summary>The last but one of the chapter that his level has opened is halfway, or waits to be collected.</summary>
    static void SetMission(Player player, Settings settings, bool isDone, DateTime now)
    {
        var missions = settings.Get<SettingsMissionsScriptable>().Data;
        var chapter = missions.chapters.Last(chapter => chapter.minimumLevel <= player.Status.level);
        var mission = player.Get<PlayerMissionData>();
        (mission.chapterOrder, mission.missionOrder, mission.status) = (chapter.order, chapter.missions.Count - 2, MissionStatus.NONE);
        new MissionFamily(settings).End(player, now);
        if (isDone)
            (mission.progress, mission.status) = (mission.goal, MissionStatus.COLLECT_REWARD);
    }
}
