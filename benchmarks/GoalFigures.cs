using Vantor.UI;

namespace Bench;

/// <summary>Measures the speed and memory of the notice board, and the time that the server takes to count progress towards goals.</summary>
static class GoalFigures
{
    const int Frames = 200;

    /// <summary>The tabs of the notice board that this player can open. The relics' tab is locked without a season.</summary>
    static readonly HubTasksPageDefinition[] tabs = [.. HubTasksPageDefinition.AllPages.Where(static tab => tab.Tab != HubTasksTab.NONE)];

    public static IEnumerable<Figure> All =>
    [
        .. tabs.Select(static tab => new Figure("goals",
            $"opening the notice board at {tab.TabPageName}", "ms", 500, () => MeasureInCity(city => MeasureOpening(city, tab)))),
        new("goals", "longest frame while a tab of the notice board changes", "ms", 33, static () => MeasureInCity(static city =>
        {
            MeasureOpening(city, tabs[0]);
            city.GetLongestFrameTime();
            return tabs.Max(tab =>
            {
                city.World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab(tab.TabPageName)!.OnClick();
                return city.GetLongestFrameTime();
            });
        })),
        .. tabs.Select(static tab => new Figure("goals", $"bytes allocated in an idle frame of {tab.TabPageName}", "B", 0, () => MeasureInCity(city =>
        {
            MeasureOpening(city, tab);
            city.GetLongestFrameTime();
            city.GetLongestFrameTime();
            return FigureRunner.MeasureMedian(Frames, city.MeasureFrameAllocation);
        }))),
        new("goals", "time that counting for all goals adds to a request", "ms", 0.05, static () => MeasureWithPlayer(static (player, now) =>
        {
            FeatureEndpoints[] endpoints = [.. EndpointPipeline.CreateEndpoints(BenchmarkSettings.Settings)
                .Where(static feature => feature is MissionEndpoints or DailyTaskEndpoints or SeasonTaskEndpoints or BigTaskEndpoints)];
            return FigureRunner.MeasureNanoseconds(1000, calls =>
            {
                for (var call = 0; call < calls; call++)
                    endpoints.RunOperationWithFeatureUpdates(player, now, () =>
                    {
                        player.ReportEvent(new AuctionFinishedEvent("", "", 1, [], 0));
                        return player;
                    });
            }) / 1_000_000;
        })),
    ];

    /// <summary>Runs a city whose player has goals of all types, which the server's code has created.</summary>
    static double MeasureInCity(Func<CityMenuFigures.BenchmarkCity, double> measure) =>
        CityMenuFigures.MeasureInCity(city => MeasureWithPlayer((serverPlayer, _) =>
        {
            var player = GameData.Player;
            var mission = player.playerMission;
            var serverMission = serverPlayer.GetReadOnly<PlayerMissionData>();
            mission.chapterOrder = serverMission.chapterOrder;
            mission.missionOrder = serverMission.missionOrder;
            mission.type = serverMission.type;
            mission.@params = serverMission.@params;
            mission.goal = serverMission.goal;
            mission.status = serverMission.status;
            var today = player.playerDailyTasks;
            var serverTasks = serverPlayer.GetReadOnly<PlayerDailyTasksData>();
            today.tasks = serverTasks.tasks;
            today.rewardTierBoxes = serverTasks.rewardTierBoxes;
            today.validUntil = serverTasks.validUntil;
            var season = player.playerTasks.season;
            var serverSeason = serverPlayer.GetReadOnly<PlayerTaskData>().season;
            season.tasks = serverSeason.tasks;
            season.validUntil = serverSeason.validUntil;
            player.playerAuctionsBigTasks.info = serverPlayer.GetReadOnly<PlayerAuctionsBigTasksData>().info;
            return measure(city);
        }));

    static double MeasureWithPlayer(Func<Player, DateTime, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("goals-");
        try
        {
            using var database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
            var player = new Player("ada", database, 7);
            var now = DateTime.UtcNow;
            new NewPlayerFactory(BenchmarkSettings.Settings, SamplePlayerProgress.Middle).CreatePlayerIfMissing(player, now);
            EndpointPipeline.CreateEndpoints(BenchmarkSettings.Settings).RunOperationWithFeatureUpdates(player, now, () => player);
            return measure(player, now);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static double MeasureOpening(CityMenuFigures.BenchmarkCity city, HubTasksPageDefinition tab)
    {
        HubTasksController.OpenBoard(tab.Tab);
        var sum = 0.0;
        do
            sum += city.MeasureFrameTime();
        while (city.World.Scenes.Find<HubTasksController>()?.tabGroup.selectedTab?.id != tab.TabPageName);
        return sum;
    }
}
