using Vantor.UI;

namespace Bench;

/// <summary>Measures the speed and memory of the notice board, and the time that the server takes to count progress towards goals.</summary>
static class GoalFigures
{
    const int Frames = 200;

    /// <summary>The tabs of the notice board that this player can open. The relics' tab is locked without a season.</summary>
    static readonly HubPageDefinition[] tabs = [.. HubPageDefinition.All.Where(static tab => tab.Tab != HubTasksTab.NONE)];

    public static IEnumerable<Figure> All =>
    [
        .. tabs.Select(static tab => new Figure("goals",
            $"opening the notice board at {tab.SubPageName}", "ms", 500, () => Run(city => Open(city, tab)))),
        new("goals", "longest frame while a tab of the notice board changes", "ms", 33, static () => Run(static city =>
        {
            Open(city, tabs[0]);
            city.Longest();
            return tabs.Max(tab =>
            {
                city.World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab(tab.SubPageName)!.OnClick();
                return city.Longest();
            });
        })),
        .. tabs.Select(static tab => new Figure("goals", $"bytes allocated in an idle frame of {tab.SubPageName}", "B", 0, () => Run(city =>
        {
            Open(city, tab);
            city.Longest();
            city.Longest();
            return FigureTable.MeasureMedian(Frames, city.Allocated);
        }))),
        new("goals", "time that counting for all goals adds to a request", "ms", 0.05, static () => WithPlayer(static (player, now) =>
        {
            FeatureEndpoints[] families = [.. EndpointPipeline.CreateEndpoints(BenchmarkSettings.Settings)
                .Where(static family => family is MissionEndpoints or DailyTaskEndpoints or TaskEndpoints or BigTaskEndpoints)];
            return FigureTable.MeasureNanoseconds(1000, calls =>
            {
                for (var call = 0; call < calls; call++)
                    families.Run(player, now, () =>
                    {
                        player.Report(new AuctionFinishedEvent("", "", 1, [], 0));
                        return player;
                    });
            }) / 1_000_000;
        })),
    ];

    /// <summary>Runs a city whose player has goals of all types, which the server's code has created.</summary>
    static double Run(Func<CityMenuFigures.Town, double> measure) => CityMenuFigures.Run(city => WithPlayer((serverPlayer, _) =>
    {
        var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
        var (mission, serverMission) = (player.playerMission, serverPlayer.GetReadOnly<PlayerMissionData>());
        (mission.chapterOrder, mission.missionOrder, mission.type, mission.@params, mission.goal, mission.status) =
            (serverMission.chapterOrder, serverMission.missionOrder, serverMission.type, serverMission.@params, serverMission.goal, serverMission.status);
        var (today, serverTasks) = (player.playerDailyTasks, serverPlayer.GetReadOnly<PlayerDailyTasksData>());
        (today.tasks, today.rewardTierBoxes, today.validUntil) = (serverTasks.tasks, serverTasks.rewardTierBoxes, serverTasks.validUntil);
        var (season, serverSeason) = (player.playerTasks.season, serverPlayer.GetReadOnly<PlayerTaskData>().season);
        (season.tasks, season.validUntil) = (serverSeason.tasks, serverSeason.validUntil);
        player.playerAuctionsBigTasks.info = serverPlayer.GetReadOnly<PlayerAuctionsBigTasksData>().info;
        return measure(city);
    }));

    static double WithPlayer(Func<Player, DateTime, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("goals-");
        try
        {
            using var database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
            var (player, now) = (new Player("ada", database, 7), DateTime.UtcNow);
            new NewPlayerFactory(BenchmarkSettings.Settings, SampleProgress.Middle).EnsureCreated(player, now);
            EndpointPipeline.CreateEndpoints(BenchmarkSettings.Settings).Run(player, now, () => player);
            return measure(player, now);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static double Open(CityMenuFigures.Town city, HubPageDefinition tab)
    {
        HubTasksController.Open(tab.Tab);
        var sum = 0.0;
        do
            sum += city.Time();
        while (city.World.Scenes.Find<HubTasksController>()?.tabGroup.selectedTab?.id != tab.SubPageName);
        return sum;
    }
}
