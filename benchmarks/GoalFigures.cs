using Vantor.UI;

namespace Bench;

/// <summary>How soon the notice board stands.</summary>
static class GoalFigures
{
    public static IEnumerable<Figure> All =>
    [
        .. HubSheet.All.Select(static sheet => new Figure("goals", $"until the board stands, open at {sheet.Page}", "ms", 500, () => Run(town => Open(town, sheet)))),
    ];

    /// <summary>A city whose player has goals of all kinds, as the server sets them.</summary>
    static double Run(Func<CityMenuFigures.Town, double> measure) => CityMenuFigures.Run(town => WithPlayer((from, _) =>
    {
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        var (mission, asked) = (player.playerMission, from.Look<PlayerMissionData>());
        (mission.chapterOrder, mission.missionOrder, mission.type, mission.@params, mission.goal, mission.status) =
            (asked.chapterOrder, asked.missionOrder, asked.type, asked.@params, asked.goal, asked.status);
        var (today, set) = (player.playerDailyTasks, from.Look<PlayerDailyTasksData>());
        (today.tasks, today.rewardTierBoxes, today.validUntil) = (set.tasks, set.rewardTierBoxes, set.validUntil);
        var (season, tags) = (player.playerTasks.season, from.Look<PlayerTaskData>().season);
        (season.tasks, season.validUntil) = (tags.tasks, tags.validUntil);
        player.playerAuctionsBigTasks.info = from.Look<PlayerAuctionsBigTasksData>().info;
        return measure(town);
    }));

    static double WithPlayer(Func<Player, DateTime, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("goals-");
        try
        {
            using var store = new Store(Path.Combine(folder.FullName, "players.db"));
            var (player, now) = (new Player("ada", store, new Random(7)), DateTime.UtcNow);
            new NewPlayers(Shared.Settings, SampleProgress.Full).Begin(player, now);
            Families.Create(Shared.Settings).Around(player, now, () => player);
            return measure(player, now);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static double Open(CityMenuFigures.Town town, HubSheet sheet)
    {
        HubTasksController.Open(sheet.Tab);
        var sum = 0.0;
        do
            sum += town.Time();
        while (town.World.Scenes.Find<HubTasksController>()?.tabGroup.selectedTab?.id != sheet.Page);
        return sum;
    }
}
