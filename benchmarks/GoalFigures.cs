using Vantor.UI;

namespace Bench;

/// <summary>Measures the notice board, and the time that the server takes to count progress towards goals.</summary>
static class GoalFigures
{
    const int Frames = 200;

    /// <summary>The tabs of the board that this player can open. The relics' tab is locked without a season.</summary>
    static readonly HubPageDefinition[] sheets = [.. HubPageDefinition.All.Where(static sheet => sheet.Tab != HubTasksTab.NONE)];

    public static IEnumerable<Figure> All =>
    [
        .. sheets.Select(static sheet => new Figure("goals",
            $"until the board stands, open at {sheet.SubPageName}", "ms", 500, () => Run(town => Open(town, sheet)))),
        new("goals", "the longest frame while a tab of the board changes", "ms", 33, static () => Run(static town =>
        {
            Open(town, sheets[0]);
            town.Longest();
            return sheets.Max(sheet =>
            {
                town.World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab(sheet.SubPageName)!.OnClick();
                return town.Longest();
            });
        })),
        .. sheets.Select(static sheet => new Figure("goals", $"bytes allocated in a quiet frame of {sheet.SubPageName}", "B", 0, () => Run(town =>
        {
            Open(town, sheet);
            town.Longest();
            town.Longest();
            return FigureTable.MeasureMedian(Frames, town.Allocated);
        }))),
        new("goals", "what counting for all goals adds to a request", "ms", 0.05, static () => WithPlayer(static (player, now) =>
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

    /// <summary>Runs a city whose player has goals of all types, created by the server's code.</summary>
    static double Run(Func<CityMenuFigures.Town, double> measure) => CityMenuFigures.Run(town => WithPlayer((from, _) =>
    {
        var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
        var (mission, asked) = (player.playerMission, from.GetReadOnly<PlayerMissionData>());
        (mission.chapterOrder, mission.missionOrder, mission.type, mission.@params, mission.goal, mission.status) =
            (asked.chapterOrder, asked.missionOrder, asked.type, asked.@params, asked.goal, asked.status);
        var (today, set) = (player.playerDailyTasks, from.GetReadOnly<PlayerDailyTasksData>());
        (today.tasks, today.rewardTierBoxes, today.validUntil) = (set.tasks, set.rewardTierBoxes, set.validUntil);
        var (season, tags) = (player.playerTasks.season, from.GetReadOnly<PlayerTaskData>().season);
        (season.tasks, season.validUntil) = (tags.tasks, tags.validUntil);
        player.playerAuctionsBigTasks.info = from.GetReadOnly<PlayerAuctionsBigTasksData>().info;
        return measure(town);
    }));

    static double WithPlayer(Func<Player, DateTime, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("goals-");
        try
        {
            using var store = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
            var (player, now) = (new Player("ada", store, 7), DateTime.UtcNow);
            new NewPlayerFactory(BenchmarkSettings.Settings, SampleProgress.Middle).EnsureCreated(player, now);
            EndpointPipeline.CreateEndpoints(BenchmarkSettings.Settings).Run(player, now, () => player);
            return measure(player, now);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static double Open(CityMenuFigures.Town town, HubPageDefinition sheet)
    {
        HubTasksController.Open(sheet.Tab);
        var sum = 0.0;
        do
            sum += town.Time();
        while (town.World.Scenes.Find<HubTasksController>()?.tabGroup.selectedTab?.id != sheet.SubPageName);
        return sum;
    }
}
