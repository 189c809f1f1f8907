using Vantor.App;

namespace Vantor;

/// <summary>Opens the notice board in different states, for tests and screenshots.</summary>
public sealed class GoalWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        Board("board_today", HubTasksTab.TASKS),
        Board("board_finds", HubTasksTab.BIG_TASKS),
        Board("board_season", HubTasksTab.SEASON_TASKS),
        Mission("board_missions", 3, 2, MissionStatus.ONGOING, static () => HubTasksController.Open(HubTasksTab.MISSIONS)),
        Mission("board_collect", 2, 5, MissionStatus.COLLECT_REWARD, static () => HubTasksController.Open(HubTasksTab.MISSIONS)),
        Mission("board_waiting", 5, 1, MissionStatus.WAITING_LEVEL, static () => HubTasksController.Open(HubTasksTab.MISSIONS)),
        Mission("chapter_end", 4, 6, MissionStatus.COLLECT_REWARD, static () => Send(new TriggerOpenPopup(MissionChapterCompletedMenu.PageName))),
        Mission("chapter_new", 5, 1, MissionStatus.ONGOING, static () => Send(new TriggerOpenPopup(MissionChapterUnlockedMenu.PageName))),
        Done("board_missions_done", HubTasksTab.MISSIONS),
        Done("board_today_done", HubTasksTab.TASKS),
        Done("board_season_done", HubTasksTab.SEASON_TASKS),
    ];

    static PageWay Done(string name, HubTasksTab tab) => Board(name, tab) with
    {
        Prepare = static player =>
        {
            (player.playerMission.chapterOrder, player.playerMission.missionOrder, player.playerMission.status) = (14, 6, MissionStatus.ENDED);
            player.playerDailyTasks.tasks.ForEach(static task => (task.progress, task.status) = (task.goal, DailyTaskStatus.COLLECTED));
            (player.playerDailyTasks.points, player.playerDailyTasks.tierCollected) = (110, [1, 2, 3]);
            (player.playerTasks.season.tasks, player.playerTasks.season.amountCompleted) = ([], 0);
        },
    };

    static PageWay Board(string name, HubTasksTab tab) => new(name, () => Now(() => HubTasksController.Open(tab)));

    static PageWay Mission(string name, int chapter, int order, MissionStatus status, Action open) => new(name, () => Now(open))
    {
        Prepare = player =>
        {
            var mission = Containers.Get<SettingsMissionsScriptable>().Data.GetMissionByOrder(chapter, order)!;
            player.playerMission = new()
            {
                chapterOrder = chapter,
                missionOrder = order,
                progress = status == MissionStatus.COLLECT_REWARD ? mission.goal : 0,
                goal = mission.goal,
                @params = mission.@params,
                status = status,
                type = mission.type,
                contextLocalization = mission.contextLocalization,
            };
        },
    };

    static Task Now(Action open)
    {
        open();
        return Task.CompletedTask;
    }
}
