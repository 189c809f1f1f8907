using System.Diagnostics;

namespace Bench;

static class ServerFigures
{
    const int RequestCount = 1000;
    const string StaffKey = "the benchmark's own";

    public static IEnumerable<Figure> All =>
    [
        new("server", "request that changes the player (median of 1,000)", "ms", 1, () => RunWithServer(MeasureRequests)),
        new("server", "longest frame while the game receives a response of 1 MB", "ms", 1000f / GameTime.StepsPerSecond,
            () => RunWithServer(MeasureLongResponse)),
    ];

    internal static double RunWithServer(
        Func<GameServer, Task<double>> measure, TimeProvider? clock = null, SamplePlayerProgress newPlayerProgress = SamplePlayerProgress.New)
    {
        var folder = Directory.CreateTempSubdirectory("bench-");
        var options = new ServerOptions
        {
            DataFolder = folder.FullName,
            ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
            StaffKey = StaffKey,
            Clock = clock ?? TimeProvider.System,
            NewPlayerProgress = newPlayerProgress,
        };
        try
        {
            return Task.Run(async () =>
            {
                await using var server = await GameServer.Start(options);
                return await measure(server);
            }).GetAwaiter().GetResult();
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Returns the longest time that the game's main thread is busy with a large response within one frame.</summary>
    static async Task<double> MeasureLongResponse(GameServer server)
    {
        using var connection = new ServerConnection(TimeProvider.System);
        var identity = GameJson.Deserialize<SignInResponse>((await connection.Send(HttpMethod.Post, server.Address + "identity/sign-in", [],
            """{"credential":"a credential for the benchmark alone"}""", TimeSpan.FromSeconds(15))).Text)!;
        await connection.Send(HttpMethod.Get, server.Address + "player/game-state",
            [new(RequestHeaderNames.UserToken, identity.token)], "", TimeSpan.FromSeconds(15));
        var state = new PlayerData { id = identity.userId };
        for (var item = 0; item < 5000; item++)
            state.playerInventory.itemsData.Add(new() { playerItemId = Guid.NewGuid().ToString("N"), itemConfigId = "teddy_bear" });
        await connection.Send(HttpMethod.Post, server.Address + "admin/tools/save-full-game-state",
            [new(RequestHeaderNames.StaffKey, StaffKey)], GameJson.Serialize(state), TimeSpan.FromSeconds(15));
        return await Task.Factory.StartNew(() => MeasureLongestFrame(server, identity), TaskCreationOptions.LongRunning);
    }

    static double MeasureLongestFrame(GameServer server, SignInResponse identity)
    {
        using var world = new World();
        APIEndpoints.SetAddresses(new ServerAddresses().WithDefaultAddress(server.Address.ToString()));
        FirebaseController.UserToken = identity.token;
        _ = WebRequestController.Instance;
        new SceneObject("updates").Add<GameUpdateController>();
        var longest = 0.0;

        // ignores the first responses, because they run code for the first time
        for (var round = 0; round < 12; round++)
        {
            longest = round == 6 ? 0 : longest;
            var answer = new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>();
            while (!answer.IsCompleted)
            {
                var start = Stopwatch.GetTimestamp();
                world.Step();
                world.EndFrame();
                longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                Thread.Sleep(5);
            }

            if (answer.Result.response.responseText.Length < 1_000_000)
                throw new InvalidOperationException("the answer is too short");
        }

        return longest;
    }

    /// <summary>Returns the median time of requests that change data. They are sent one after another over a local connection.</summary>
    static async Task<double> MeasureRequests(GameServer server)
    {
        using var connection = new ServerConnection(TimeProvider.System);
        var signInResponse = await Send(HttpMethod.Post, "identity/sign-in", "", """{"credential":"a credential for the benchmark alone"}""");
        var token = GameJson.Deserialize<SignInResponse>(signInResponse.Text)!.token;
        var results = new double[RequestCount];
        for (var request = -200; request < RequestCount; request++)
        {
            var start = Stopwatch.GetTimestamp();
            await Send(HttpMethod.Put, "player/data", token,
                GameJson.Serialize(new { playerInfo = new { username = "Ada", avatarIndex = Math.Abs(request % 2) } }));
            if (request >= 0)
                results[request] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(results);
        return results[RequestCount / 2];

        Task<HttpResult> Send(HttpMethod method, string path, string token, string body) => connection.Send(method, server.Address + path,
            [new(RequestHeaderNames.UserToken, token), new(RequestHeaderNames.RequestId, Guid.NewGuid().ToString("N"))], body, TimeSpan.FromSeconds(15));
    }
}
