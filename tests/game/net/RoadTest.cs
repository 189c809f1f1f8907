namespace Tests.Game.Net;

/// <summary>A game, and a server in this process that lives in the same time.</summary>
public abstract class RoadTest : LineTest
{
    protected string Folder { get; } = Directory.CreateTempSubdirectory("road-").FullName;

    readonly ServerOptions options;
    GameServer server = null!;

    /// <param name="progress">How far the player has come when he begins.</param>
    /// <param name="isTaught">He is a newcomer who knows nothing.</param>
    protected RoadTest(SampleProgress progress = SampleProgress.New, bool isTaught = false)
    {
        options = new ServerOptions
        {
            DataFolder = Folder,
            ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
            Clock = Clock,
            Seed = 1,
            StaffKey = "staff",
            NewPlayersAre = progress,
            NewPlayersAreTaught = isTaught,
        };
        StartServer();
        FirebaseController.Auth = new IdentityService(new ServerConnection(Clock), Path.Combine(Folder, "identity.json"));
    }

    void StartServer()
    {
        Outside(async () => server = await GameServer.Start(options));
        Proxy.Upstream = server.Address;
    }

    /// <summary>The server stops, and another one goes on with what it has saved.</summary>
    protected void RestartServer()
    {
        Outside(() => server.DisposeAsync().AsTask());
        StartServer();
    }

    /// <summary>Asks the server as its staff does, past game and line.</summary>
    protected Task<string> AskStaff(string what, string? body = null) => World.Expect(Ask(what, body));

    async Task<string> Ask(string what, string? body)
    {
        using var client = new HttpClient();
        using var request = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, new Uri(server.Address, "admin/tools/" + what));
        request.Headers.Add(RequestHeaders.StaffKey, "staff");
        request.Content = body is null ? null : new StringContent(body);
        using var answer = await client.SendAsync(request).ConfigureAwait(false);
        return await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync().ConfigureAwait(false);
    }

    public override void Dispose()
    {
        Outside(() => server.DisposeAsync().AsTask());
        base.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

    /// <summary>The game stands still while its server comes or goes.</summary>
    static void Outside(Func<Task> work) => Task.Run(work).GetAwaiter().GetResult();

    protected T Run<T>(Task<T> task)
    {
        Run((Task)task);
        return task.Result;
    }

    protected void Run(Task task)
    {
        RunUntil(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }
}
