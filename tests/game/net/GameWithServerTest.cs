namespace Tests.Game.Net;

/// <summary>Base class for tests with a game and its server in this process. Both use the same clock.</summary>
public abstract class GameWithServerTest : NetworkFaultTest
{
    protected string Folder { get; } = Directory.CreateTempSubdirectory("road-").FullName;

    readonly ServerOptions options;
    GameServer server = null!;

    /// <param name="progress">The progress with which the player begins.</param>
    /// <param name="isTaught">True if the tutorials run, false if the player has completed them.</param>
    protected GameWithServerTest(SampleProgress progress = SampleProgress.New, bool isTaught = false)
    {
        options = new ServerOptions
        {
            DataFolder = Folder,
            ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
            Clock = Clock,
            Seed = 1,
            StaffKey = "staff",
            NewPlayerProgress = progress,
            NewPlayersGetTutorial = isTaught,
        };
        StartServer();
        FirebaseController.Auth = new IdentityService(new ServerConnection(Clock), Path.Combine(Folder, "identity.json"));
    }

    void StartServer()
    {
        RunOutsideGame(async () => server = await GameServer.Start(options));
        Proxy.Upstream = server.Address;
    }

    /// <summary>Stops the server and starts a new one with the same data folder.</summary>
    protected void RestartServer()
    {
        RunOutsideGame(() => server.DisposeAsync().AsTask());
        StartServer();
    }

    /// <summary>Sends a request with the staff's key directly to the server, without the game's connection.</summary>
    protected Task<string> SendAsStaff(string what, string? body = null) => World.TrackTask(Ask(what, body));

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
        RunOutsideGame(() => server.DisposeAsync().AsTask());
        base.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

    /// <summary>Runs a task on another thread and blocks the game until it is finished.</summary>
    static void RunOutsideGame(Func<Task> work) => Task.Run(work).GetAwaiter().GetResult();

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
