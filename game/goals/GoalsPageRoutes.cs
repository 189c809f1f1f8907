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
        CreateMissionRoute("board_missions", chapter: 3, mission: 2, MissionStatus.ONGOING, OpenMissions),
        CreateMissionRoute("board_collect", chapter: 2, mission: 5, MissionStatus.COLLECT_REWARD, OpenMissions),
        CreateMissionRoute("board_waiting", chapter: 5, mission: 1, MissionStatus.WAITING_LEVEL, OpenMissions),
        CreateMissionRoute("chapter_end", chapter: 4, mission: 6, MissionStatus.COLLECT_REWARD,
            static () => MissionChapterCompletedMenu.OpenPage(watchedAd: false)),
        CreateMissionRoute("chapter_new", chapter: 5, mission: 1, MissionStatus.ONGOING,
            static () => Send(new TriggerOpenPopup(MissionChapterUnlockedMenu.PageName))),
        CreateCompletedRoute("board_missions_done", HubTasksTab.MISSIONS),
        CreateCompletedRoute("board_today_done", HubTasksTab.TASKS),
        CreateCompletedRoute("board_season_done", HubTasksTab.SEASON_TASKS),
    ];

    static void OpenMissions() => HubTasksController.OpenBoard(HubTasksTab.MISSIONS);

    static PageRoute CreateBoardRoute(string name, HubTasksTab tab) =>
        new(name, () => PageRoute.OpenPageWithAction(() => HubTasksController.OpenBoard(tab)));

    /// <summary>Creates a route that opens the notice board for a player who has completed all goals.</summary>
    static PageRoute CreateCompletedRoute(string name, HubTasksTab tab) => CreateBoardRoute(name, tab) with { PrepareTestPlayer = CompleteAllGoals };

    /// <summary>Changes the record of a test player as if the player had completed all missions and tasks, and collected their rewards.</summary>
    static void CompleteAllGoals(PlayerData player)
    {
        const int LastChapter = 14, LastMissionOfChapter = 6;
        player.playerMission.chapterOrder = LastChapter;
        player.playerMission.missionOrder = LastMissionOfChapter;
        player.playerMission.status = MissionStatus.ENDED;

        foreach (var task in player.playerDailyTasks.tasks)
        {
            task.progress = task.goal;
            task.status = DailyTaskStatus.COLLECTED;
        }

        const int PointsForAllBoxes = 110;
        player.playerDailyTasks.points = PointsForAllBoxes;
        player.playerDailyTasks.tierCollected = [1, 2, 3];

        // season tasks disappear when their reward is collected
        player.playerTasks.season.tasks = [];
        player.playerTasks.season.amountCompleted = 0;
    }

    /// <summary>Creates a route that opens a page for a player with the given mission.</summary>
    static PageRoute CreateMissionRoute(string name, int chapter, int mission, MissionStatus status, Action openPage) =>
        new(name, () => PageRoute.OpenPageWithAction(openPage))
        {
            PrepareTestPlayer = player => player.playerMission = CreateMission(chapter, mission, status),
        };

    /// <summary>Creates the record of a test player's current mission. The mission has no progress, or is complete if its reward can be collected.</summary>
    static PlayerMissionData CreateMission(int chapterOrder, int missionOrder, MissionStatus status)
    {
        var settings = GameData.MissionSettings.GetMissionByOrder(chapterOrder, missionOrder)!;
        var isComplete = status == MissionStatus.COLLECT_REWARD;
        return new()
        {
            chapterOrder = chapterOrder,
            missionOrder = missionOrder,
            progress = isComplete ? settings.goal : 0,
            goal = settings.goal,
            @params = settings.@params,
            status = status,
            type = settings.type,
            contextLocalization = settings.contextLocalization,
        };
    }
}
