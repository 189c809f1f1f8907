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
        var signInResponse = await Send(HttpMethod.Post, "identity/sign-in", """{"credential":"a credential for the benchmark alone"}""", []);
        var identity = GameJson.Deserialize<SignInResponse>(signInResponse.Text)!;

        // the first request for the player's data creates the player, who then gets very many items
        await Send(HttpMethod.Get, "player/game-state", "", [new(RequestHeaderNames.UserToken, identity.token)]);
        var largePlayer = GameJson.Serialize(CreateLargePlayer(identity.userId));
        await Send(HttpMethod.Post, "admin/tools/save-full-game-state", largePlayer, [new(RequestHeaderNames.StaffKey, StaffKey)]);

        // a thread of its own becomes the game's main thread
        return await Task.Factory.StartNew(() => MeasureLongestFrame(server, identity), TaskCreationOptions.LongRunning);

        Task<HttpResult> Send(HttpMethod method, string path, string body, KeyValuePair<string, string>[] headers) =>
            connection.Send(method, server.Address + path, headers, body, TimeSpan.FromSeconds(15));
    }

    /// <summary>Creates a player with so many items that the response with the player's data has more than 1 MB.</summary>
    static PlayerData CreateLargePlayer(string userId)
    {
        var player = new PlayerData { id = userId };
        for (var item = 0; item < 5000; item++)
            player.playerInventory.itemsData.Add(new() { playerItemId = Guid.NewGuid().ToString("N"), itemConfigId = "teddy_bear" });
        return player;
    }

    /// <summary>Starts the parts of the game that send requests and process their responses, and measures with them.</summary>
    static double MeasureLongestFrame(GameServer server, SignInResponse identity)
    {
        using var world = new World();
        APIEndpoints.SetAddresses(new ServerAddresses().WithDefaultAddress(server.Address.ToString()));
        FirebaseController.UserToken = identity.token;

        // the first access creates this controller, which sends the requests
        _ = WebRequestController.Instance;
        // updates the player's data with each response
        new SceneObject("updates").Add<GameUpdateController>();

        // ignores the first responses, because they run code for the first time
        for (var round = 0; round < 6; round++)
            MeasureLongestFrameOfRequest(world);
        return Enumerable.Range(0, 6).Max(_ => MeasureLongestFrameOfRequest(world));
    }

    /// <summary>Requests the player's data. Returns the milliseconds of the longest frame until the response has been processed.</summary>
    static double MeasureLongestFrameOfRequest(World world)
    {
        var longestFrame = 0.0;
        var request = new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>();
        while (!request.IsCompleted)
        {
            var start = Stopwatch.GetTimestamp();
            world.Step();
            world.EndFrame();
            longestFrame = Math.Max(longestFrame, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Thread.Sleep(5);
        }

        // the figure is about responses of at least 1 MB
        if (request.Result.response.responseText.Length < 1_000_000)
            throw new InvalidOperationException("the answer is too short");
        return longestFrame;
    }

    /// <summary>Returns the median time of requests that change data. They are sent one after another over a local connection.</summary>
    static async Task<double> MeasureRequests(GameServer server)
    {
        using var connection = new ServerConnection(TimeProvider.System);
        var signInResponse = await Send(HttpMethod.Post, "identity/sign-in", "", """{"credential":"a credential for the benchmark alone"}""");
        var token = GameJson.Deserialize<SignInResponse>(signInResponse.Text)!.token;

        // the first requests aren't measured, because they run code for the first time
        const int warmUpCount = 200;
        var milliseconds = new double[RequestCount];
        for (var request = -warmUpCount; request < RequestCount; request++)
        {
            var start = Stopwatch.GetTimestamp();
            var otherAvatar = Math.Abs(request % 2);
            var changes = new { playerInfo = new { username = "Ada", avatarIndex = otherAvatar } };
            await Send(HttpMethod.Put, "player/data", token, GameJson.Serialize(changes));
            if (request >= 0)
                milliseconds[request] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(milliseconds);
        return milliseconds[RequestCount / 2];

        Task<HttpResult> Send(HttpMethod method, string path, string token, string body) => connection.Send(method, server.Address + path,
            [new(RequestHeaderNames.UserToken, token), new(RequestHeaderNames.RequestId, Guid.NewGuid().ToString("N"))], body, TimeSpan.FromSeconds(15));
    }
}
