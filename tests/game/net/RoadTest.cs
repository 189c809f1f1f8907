namespace Tests.Game.Net;

/// <summary>A game, a server in this process, and a line between them that can be spoiled.</summary>
public abstract class RoadTest : WorldTest
{
    protected string Folder { get; } = Directory.CreateTempSubdirectory("road-").FullName;
    protected FaultyProxy Proxy { get; }

    readonly ServerOptions options;
    GameServer server;

    /// <param name="isServerSteppedToo">Lets the server's time fly with the game's.</param>
    /// <param name="progress">How far the player has come when he begins.</param>
    protected RoadTest(bool isServerSteppedToo = false, SampleProgress progress = SampleProgress.New)
    {
        options = new ServerOptions
        {
            DataFolder = Folder,
            ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
            Clock = isServerSteppedToo ? Clock : TimeProvider.System,
            StaffKey = "staff",
            NewPlayersAre = progress,
        };
        server = Run(GameServer.Start(options));
        Proxy = new FaultyProxy(server.Address);
        APIEndpoints.Use(new ServerAddresses().With(Proxy.Address));
        FirebaseController.Auth = new IdentityService(new ServerConnection(Clock), Path.Combine(Folder, "identity.json"));
    }

    /// <summary>The server stops, and another one goes on with what it has saved.</summary>
    protected void RestartServer()
    {
        Run(server.DisposeAsync().AsTask());
        server = Run(GameServer.Start(options));
        Proxy.Upstream = server.Address;
    }

    /// <summary>Asks the server as its staff does, past game and line.</summary>
    protected async Task<string> AskStaff(string what, string? body = null)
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
        Run(server.DisposeAsync().AsTask());
        base.Dispose();
        Proxy.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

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

    /// <summary>Lets the game go on; time flies while it waits for an answer that never comes.</summary>
    protected void RunUntil(Func<bool> isDone)
    {
        for (var steps = 0; !isDone(); steps++)
        {
            if (steps >= 20_000)
                Assert.Fail($"it never came; the page is \"{Containers.Get<RuntimePagesScriptable>().Data.currentPage}\", the popup \"{Containers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup()}\"");
            Step();
            Thread.Sleep(1);
            if (Proxy?.Holding > 0)
                Clock.Advance(TimeSpan.FromSeconds(0.5));
        }
    }
}
