using Vantor.App;

namespace Vantor;

/// <summary>Opens the notice board and the pages about chapters in different states, for tests and screenshots.</summary>
public sealed class GoalsPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        CreateBoardRoute("board_today", HubTasksTab.TASKS),
        CreateBoardRoute("board_finds", HubTasksTab.BIG_TASKS),
        CreateBoardRoute("board_season", HubTasksTab.SEASON_TASKS),
        CreateMissionRoute("board_missions", 3, 2, MissionStatus.ONGOING, static () => HubTasksController.OpenBoard(HubTasksTab.MISSIONS)),
        CreateMissionRoute("board_collect", 2, 5, MissionStatus.COLLECT_REWARD, static () => HubTasksController.OpenBoard(HubTasksTab.MISSIONS)),
        CreateMissionRoute("board_waiting", 5, 1, MissionStatus.WAITING_LEVEL, static () => HubTasksController.OpenBoard(HubTasksTab.MISSIONS)),
        CreateMissionRoute("chapter_end", 4, 6, MissionStatus.COLLECT_REWARD, static () => MissionChapterCompletedMenu.OpenPage(watchedAd: false)),
        CreateMissionRoute("chapter_new", 5, 1, MissionStatus.ONGOING, static () => Send(new TriggerOpenPopup(MissionChapterUnlockedMenu.PageName))),
        CreateCompletedRoute("board_missions_done", HubTasksTab.MISSIONS),
        CreateCompletedRoute("board_today_done", HubTasksTab.TASKS),
        CreateCompletedRoute("board_season_done", HubTasksTab.SEASON_TASKS),
    ];

    static PageRoute CreateCompletedRoute(string name, HubTasksTab tab) => CreateBoardRoute(name, tab) with
    {
        PrepareTestPlayer = static player =>
        {
            player.playerMission.chapterOrder = 14;
            player.playerMission.missionOrder = 6;
            player.playerMission.status = MissionStatus.ENDED;
            player.playerDailyTasks.tasks.ForEach(static task => (task.progress, task.status) = (task.goal, DailyTaskStatus.COLLECTED));
            player.playerDailyTasks.points = 110;
            player.playerDailyTasks.tierCollected = [1, 2, 3];
            player.playerTasks.season.tasks = [];
            player.playerTasks.season.amountCompleted = 0;
        },
    };

    static PageRoute CreateBoardRoute(string name, HubTasksTab tab) => new(name, () => RunAction(() => HubTasksController.OpenBoard(tab)));

    static PageRoute CreateMissionRoute(string name, int chapter, int order, MissionStatus status, Action openPage) => new(name, () => RunAction(openPage))
    {
        PrepareTestPlayer = player =>
        {
            var mission = GameData.MissionSettings.GetMissionByOrder(chapter, order)!;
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

    static Task RunAction(Action openPage)
    {
        openPage();
        return Task.CompletedTask;
    }
}
