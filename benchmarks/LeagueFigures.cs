using System.Diagnostics;
using Vantor.League;
using Vantor.NetworthViews;
using Vantor.UI;

namespace Bench;

/// <summary>Measures the league and the ranking at low quality for a player who owns everything, and the time that the server takes for them.</summary>
static class LeagueFigures
{
    const int Frames = 90;

    public static IEnumerable<Figure> All =>
    [
        new("league", "from a tap on the plate to the table, gates aside", "ms", 500, static () => BenchmarkGame.MeasureOnPage(CityPages.Main, static game =>
        {
            RuntimeLeagueData.Local.showedLeaguePresentation = true;
            return game.MeasureOpening(static () => EventManager.Instance.DispatchEvent(new TriggerChangePage(LeaguePages.League)),
                static () => LeagueMenuController.Current is { currentMenu: LeagueMenu.RANKING_MENU });
        })),
        new("league", "from a tap on the head to the hundred richest", "ms", 500, static () => BenchmarkGame.MeasureOnPage(CityPages.Main, static game =>
            game.MeasureOpening(static () => NetworthMenu.Open(NetworthMenu.MenuType.RANKING), static () => World.Current.Scenes
                .FindAll<PlayerRankingItemView>().Exists(static row => row is { Object.ActiveInHierarchy: true, playerRankingData.rankingPosition: 4 })))),
        new("league", "a frame while a find is dragged", "ms", 33, static () => BenchmarkGame.MeasureOnPage("league finds",
            static game => game.MeasureDragging<DraggableItem>(new(0, 160), BenchmarkGame.MeasureFrameTime))),
        new("league", "processor time of such a frame, all cores", "ms", 133, static () => BenchmarkGame.MeasureOnPage("league finds",
            static game => game.MeasureDragging<DraggableItem>(new(0, 160), FigureTable.MeasureProcessorTime))),
        new("league", "a frame while the hundred richest scroll", "ms", 33, static () => BenchmarkGame.MeasureOnPage("net worth ranking",
            static game => game.MeasureDragging<PlayerRankingItemView>(new(0, 200), BenchmarkGame.MeasureFrameTime))),
        // 133 ms is four cores for a thirtieth of a second. Unlike the duration, processor time hardly depends on other programs.
        new("league", "processor time of such a frame over the town, all cores", "ms", 133, static () => BenchmarkGame.MeasureOnPage("net worth ranking",
            static game => game.MeasureDragging<PlayerRankingItemView>(new(0, 200), FigureTable.MeasureProcessorTime))),
        new("league", "bytes allocated in a quiet frame of the table", "B", 0,
            static () => BenchmarkGame.MeasureOnPage("league table", static game => game.MeasureAllocation())),
        new("league", "bytes allocated in a quiet frame of the hundred richest", "B", 0,
            static () => BenchmarkGame.MeasureOnPage("net worth ranking", static game => game.MeasureAllocation())),
        new("league", "bytes allocated in a quiet frame of one's own report", "B", 0,
            static () => BenchmarkGame.MeasureOnPage("net worth report", static game => game.MeasureAllocation())),
        new("league", "founding a group", "ms", 200, static () => Found()),
        new("league", "the server's answer: how the player stands", "ms", 10, static () => Ask("league/get-info", null)),
        new("league", "the server's answer: other finds are shown", "ms", 10, static () => Ask("league/post-score", Swap)),
        new("league", "the server's answer: the hundred richest", "ms", 10, static () => Ask("ranking/global", null)),
    ];

    /// <summary>Returns the same items in reverse order.</summary>
    static object Swap(PlayerLeagueResponse standing) =>
        standing.playerLeagueScore!.items.Select(static slot =>
            new LeagueScoreItem { slotNumber = 6 - slot.slotNumber, playerItemId = slot.item!.playerItemId });

    /// <param name="body">Creates the request's body from the current standing. Null sends a GET request.</param>
    static double Ask(string path, Func<PlayerLeagueResponse, object>? body) => ServerFigures.RunWithServer(async server =>
    {
        using var connection = new ServerConnection(TimeProvider.System);
        var token = GameJson.Read<IdentityResponse>(await Send(HttpMethod.Post, "identity/sign-in", "",
            """{"credential":"a credential for the benchmark alone"}"""))!.token;
        await Send(HttpMethod.Get, "player/game-state", token, "");
        var taken = new double[Frames];
        for (var round = -Frames; round < Frames; round++)
        {
            var sent = body is null ? "" : GameJson.Write(body(GameJson.Read<PlayerLeagueResponse>(await Send(HttpMethod.Get, "league/get-info", token, ""))!));
            var start = Stopwatch.GetTimestamp();
            await Send(body is null ? HttpMethod.Get : HttpMethod.Post, path, token, sent);
            if (round >= 0)
                taken[round] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(taken);
        return taken[Frames / 2];

        async Task<string> Send(HttpMethod method, string path, string token, string body)
        {
            var answer = await connection.Send(method, server.Address + path,
                [new(RequestHeaders.UserToken, token), new(RequestHeaders.RequestId, Guid.NewGuid().ToString("N"))], body, TimeSpan.FromSeconds(15));
            return answer.IsSuccess ? answer.Text : throw new InvalidOperationException($"{path}: {answer.Status} {answer.Text}");
        }
    }, new ManualClock(BenchmarkGame.StartTime), SampleProgress.Full);

    static double Found()
    {
        var settings = BenchmarkSettings.Settings;
        var folder = Directory.CreateTempSubdirectory("league-");
        using var store = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        var (player, groups) = (new Player("ada", store, 1), new LeagueMatchmaker(settings, LeagueBotSettings.Read(settings)));
        var week = LeagueWeek.GetCurrent(BenchmarkGame.StartTime, settings);
        var taken = FigureTable.MeasureMedian(15, () =>
        {
            week = week.Next;
            var start = Stopwatch.GetTimestamp();
            groups.JoinGroup(player, week, week.GetRules(settings).GetDivisionByOrder(6)!, week.Start);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
        store.Dispose();
        folder.Delete(recursive: true);
        return taken;
    }
}
