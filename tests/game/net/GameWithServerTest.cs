namespace Tests.Game.Net;

/// <summary>Base class for tests of the game with a real server, which runs in the same process and uses the same clock.</summary>
public abstract class GameWithServerTest : NetworkFaultTest
{
    const string StaffKey = "staff";

    protected string DataFolderPath { get; } = Directory.CreateTempSubdirectory("road-").FullName;

    readonly ServerOptions options;
    GameServer server = null!;

    /// <param name="progress">How far the player has come in the game at the start.</param>
    /// <param name="isTaught">True if the game teaches the player with its tutorials, false if the player has already completed them.</param>
    protected GameWithServerTest(SamplePlayerProgress progress = SamplePlayerProgress.New, bool isTaught = false)
    {
        options = new ServerOptions
        {
            DataFolder = DataFolderPath,
            ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
            Clock = Clock,
            RandomSeed = 1,
            StaffKey = StaffKey,
            NewPlayerProgress = progress,
            NewPlayersGetTutorial = isTaught,
        };
        StartServer();
        FirebaseController.Auth = new IdentityService(new ServerConnection(Clock), Path.Combine(DataFolderPath, "identity.json"));
    }

    void StartServer()
    {
        RunOutsideGame(async () => server = await GameServer.Start(options));
        Proxy.ServerAddress = server.Address;
    }

    /// <summary>Stops the server, and starts a new one with the same data.</summary>
    protected void RestartServer()
    {
        RunOutsideGame(() => server.DisposeAsync().AsTask());
        StartServer();
    }

    /// <summary>Sends a request of the support staff directly to the server, without the simulated network faults. Returns the text of the response.</summary>
    /// <param name="toolPath">The part of the address behind "admin/tools/".</param>
    /// <param name="body">The text of a POST request, or null for a GET request.</param>
    protected Task<string> SendAsStaff(string toolPath, string? body = null) => World.TrackTask(SendStaffRequest(toolPath, body));

    async Task<string> SendStaffRequest(string toolPath, string? body)
    {
        using var client = new HttpClient();
        using var request = new HttpRequestMessage(HttpMethod.Get, new Uri(server.Address, "admin/tools/" + toolPath));
        request.Headers.Add(RequestHeaderNames.StaffKey, StaffKey);
        if (body is not null)
        {
            request.Method = HttpMethod.Post;
            request.Content = new StringContent(body);
        }

        using var response = await client.SendAsync(request).ConfigureAwait(false);
        response.EnsureSuccessStatusCode();
        return await response.Content.ReadAsStringAsync().ConfigureAwait(false);
    }

    public override void Dispose()
    {
        RunOutsideGame(() => server.DisposeAsync().AsTask());
        base.Dispose();
        Directory.Delete(DataFolderPath, recursive: true);
    }

    /// <summary>Runs a task on another thread, and waits for it without stepping the game.</summary>
    static void RunOutsideGame(Func<Task> action) => Task.Run(action).GetAwaiter().GetResult();

    protected T WaitForTask<T>(Task<T> task)
    {
        WaitForTask((Task)task);
        return task.Result;
    }

    /// <summary>Steps the game until a task is completed. Throws the task's exception if it has failed.</summary>
    protected void WaitForTask(Task task)
    {
        RunUntil(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }
}
