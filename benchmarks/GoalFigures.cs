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
            city.RunFrames();
            return tabs.Max(tab =>
            {
                city.World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab(tab.TabPageName)!.OnClick();
                return city.GetLongestFrameTime();
            });
        })),
        .. tabs.Select(static tab => new Figure("goals", $"bytes allocated in an idle frame of {tab.TabPageName}", "B", 0, () => MeasureInCity(city =>
        {
            MeasureOpening(city, tab);
            city.RunFrames(2 * Frames);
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
            CopyMission(serverPlayer.GetReadOnly<PlayerMissionData>(), GameData.Player.playerMission);
            CopyTasks(serverPlayer, GameData.Player);
            return measure(city);
        }));

    static void CopyMission(PlayerMissionData source, PlayerMissionData target)
    {
        target.chapterOrder = source.chapterOrder;
        target.missionOrder = source.missionOrder;
        target.type = source.type;
        target.@params = source.@params;
        target.goal = source.goal;
        target.status = source.status;
    }

    /// <summary>Copies the daily tasks, the season's tasks and the big tasks.</summary>
    static void CopyTasks(Player source, PlayerData target)
    {
        var dailyTasks = source.GetReadOnly<PlayerDailyTasksData>();
        target.playerDailyTasks.tasks = dailyTasks.tasks;
        target.playerDailyTasks.rewardTierBoxes = dailyTasks.rewardTierBoxes;
        target.playerDailyTasks.validUntil = dailyTasks.validUntil;

        var seasonTasks = source.GetReadOnly<PlayerTaskData>().season;
        target.playerTasks.season.tasks = seasonTasks.tasks;
        target.playerTasks.season.validUntil = seasonTasks.validUntil;

        target.playerAuctionsBigTasks.info = source.GetReadOnly<PlayerAuctionsBigTasksData>().info;
    }

    /// <summary>Measures with a player on the server who has made some progress and has goals of all types.</summary>
    static double MeasureWithPlayer(Func<Player, DateTime, double> measure)
    {
        using var database = new TemporaryDatabase();
        var player = database.CreatePlayer(seed: 7);
        var now = DateTime.UtcNow;
        new NewPlayerFactory(BenchmarkSettings.Settings, SamplePlayerProgress.Middle).CreatePlayerIfMissing(player, now);

        // the features create the goals after an operation, even if it does nothing
        EndpointPipeline.CreateEndpoints(BenchmarkSettings.Settings).RunOperationWithFeatureUpdates(player, now, () => player);
        return measure(player, now);
    }

    /// <summary>Opens a tab of the notice board, and returns the milliseconds of all frames until it is shown.</summary>
    static double MeasureOpening(CityMenuFigures.BenchmarkCity city, HubTasksPageDefinition tab)
    {
        HubTasksController.OpenBoard(tab.Tab);
        return city.MeasureUntil(() => city.World.Scenes.Find<HubTasksController>()?.tabGroup.selectedTab?.id == tab.TabPageName);
    }
}
