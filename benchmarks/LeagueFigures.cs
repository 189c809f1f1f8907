using System.Diagnostics;
using Vantor.League;
using Vantor.NetworthViews;
using Vantor.UI;

namespace Bench;

/// <summary>Measures the speed and memory of the league and the ranking at low quality, for a player who owns everything, and the time that the server takes
/// for them.</summary>
static class LeagueFigures
{
    const int Frames = 90;

    public static IEnumerable<Figure> All =>
    [
        new("league", "opening the league table, without the gate animation", "ms", 500, static () => BenchmarkGame.MeasureOnPage(CityPages.Main, static game =>
        {
            RuntimeLeagueData.DeviceData.showedLeaguePresentation = true;
            return game.MeasureOpening(static () => EventManager.Instance.DispatchEvent(new TriggerChangePage(LeaguePageNames.MainPage)),
                static () => LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.RANKING_MENU });
        })),
        new("league", "opening the ranking of the hundred richest players", "ms", 500, static () => BenchmarkGame.MeasureOnPage(CityPages.Main, static game =>
            game.MeasureOpening(static () => NetworthMenu.OpenPage(NetworthMenu.MenuType.RANKING), static () => World.Current.Scenes
                .FindAll<PlayerRankingItemView>().Exists(static row => row is { Object.IsActiveInHierarchy: true, playerRankingData.rankingPosition: 4 })))),
        new("league", "frame time while an item is dragged", "ms", 33, static () => BenchmarkGame.MeasureOnPage("league finds",
            static game => game.MeasureDragging<DraggableItem>(new(0, 160), BenchmarkGame.MeasureFrameTime))),
        new("league", "processor time of such a frame, on all cores", "ms", 133, static () => BenchmarkGame.MeasureOnPage("league finds",
            static game => game.MeasureDragging<DraggableItem>(new(0, 160), FigureRunner.MeasureProcessorTime))),
        new("league", "frame time while the ranking scrolls", "ms", 33, static () => BenchmarkGame.MeasureOnPage("net worth ranking",
            static game => game.MeasureDragging<PlayerRankingItemView>(new(0, 200), BenchmarkGame.MeasureFrameTime))),
        // 133 ms is the time of four processor cores for a thirtieth of a second. Unlike the frame time, it hardly depends on other programs.
        new("league", "processor time of such a frame over the city, on all cores", "ms", 133, static () => BenchmarkGame.MeasureOnPage("net worth ranking",
            static game => game.MeasureDragging<PlayerRankingItemView>(new(0, 200), FigureRunner.MeasureProcessorTime))),
        new("league", "bytes allocated in an idle frame of the league table", "B", 0,
            static () => BenchmarkGame.MeasureOnPage("league table", static game => game.MeasureAllocation())),
        new("league", "bytes allocated in an idle frame of the ranking", "B", 0,
            static () => BenchmarkGame.MeasureOnPage("net worth ranking", static game => game.MeasureAllocation())),
        new("league", "bytes allocated in an idle frame of the net worth report", "B", 0,
            static () => BenchmarkGame.MeasureOnPage("net worth report", static game => game.MeasureAllocation())),
        new("league", "creating a league group", "ms", 200, static () => MeasureGroupCreation()),
        new("league", "server response: state of the league", "ms", 10, static () => MeasureRequest("league/get-info", null)),
        new("league", "server response: showing other items", "ms", 10, static () => MeasureRequest("league/post-score", CreateSwapRequest)),
        new("league", "server response: ranking of the hundred richest players", "ms", 10, static () => MeasureRequest("ranking/global", null)),
    ];

    /// <summary>Creates a request that shows the same items in reverse order.</summary>
    static object CreateSwapRequest(PlayerLeagueResponse currentState) =>
        currentState.playerLeagueScore!.items.Select(static slot =>
            new LeagueScoreItem { slotNumber = 6 - slot.slotNumber, playerItemId = slot.item!.playerItemId });

    /// <summary>Returns the median time of a request in milliseconds. The same number of requests is sent before the measurement, to warm up the
    /// server.</summary>
    /// <param name="createBody">Creates the request's body from the player's current state in the league. Null sends a GET request.</param>
    static double MeasureRequest(string path, Func<PlayerLeagueResponse, object>? createBody) => ServerFigures.RunWithServer(async server =>
    {
        using var connection = new ServerConnection(TimeProvider.System);
        var signInResponse = await Send(HttpMethod.Post, "identity/sign-in", "", """{"credential":"a credential for the benchmark alone"}""");
        var token = GameJson.Deserialize<SignInResponse>(signInResponse)!.token;
        await Send(HttpMethod.Get, "player/game-state", token, "");

        var method = createBody is null ? HttpMethod.Get : HttpMethod.Post;
        var milliseconds = new double[Frames];
        for (var round = -Frames; round < Frames; round++)
        {
            var requestBody = "";
            if (createBody is not null)
            {
                var leagueInfo = await Send(HttpMethod.Get, "league/get-info", token, "");
                requestBody = GameJson.Serialize(createBody(GameJson.Deserialize<PlayerLeagueResponse>(leagueInfo)!));
            }

            var start = Stopwatch.GetTimestamp();
            await Send(method, path, token, requestBody);
            if (round >= 0)
                milliseconds[round] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(milliseconds);
        return milliseconds[Frames / 2];

        async Task<string> Send(HttpMethod method, string path, string token, string body)
        {
            var response = await connection.Send(method, server.Address + path,
                [new(RequestHeaderNames.UserToken, token), new(RequestHeaderNames.RequestId, Guid.NewGuid().ToString("N"))],
                body, TimeSpan.FromSeconds(15));
            return response.IsSuccess ? response.Text : throw new InvalidOperationException($"{path}: {response.StatusCode} {response.Text}");
        }
    }, new ManualClock(BenchmarkGame.StartTime), SamplePlayerProgress.Full);

    /// <summary>Returns the milliseconds that the server needs to create a league group, in another week each time.</summary>
    static double MeasureGroupCreation()
    {
        var settings = BenchmarkSettings.Settings;
        using var database = new TemporaryDatabase();
        var player = database.CreatePlayer(seed: 1);
        var matchmaker = new LeagueMatchmaker(settings, LeagueBotSettings.ReadSettings(settings));
        var week = LeagueWeek.GetCurrent(BenchmarkGame.StartTime, settings);
        return FigureRunner.MeasureMedian(15, () =>
        {
            week = week.NextWeek;
            return FigureRunner.MeasureMilliseconds(() =>
            {
                // the player is the first one who joins in this week, so the server creates the group
                var division = week.GetRules(settings).GetDivisionByOrder(6)!;
                matchmaker.JoinGroupAndGetId(player, week, division, week.Start);
            });
        });
    }
}
