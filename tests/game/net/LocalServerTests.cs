using System.Diagnostics;

namespace Tests.Game.Net;

public sealed class LocalServerTests : WorldTest
{
    readonly string folder = Directory.CreateTempSubdirectory("local-server-").FullName;
    bool hasSuspendedServer;

    static string ServerProgramPath => Path.Combine(AppContext.BaseDirectory, "Server");

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Waits only while all servers work, because a task that waits for a suspended one wouldn't end.</summary>
    protected override void WaitForBackgroundTasks()
    {
        if (!hasSuspendedServer)
            base.WaitForBackgroundTasks();
    }

    LocalServer StartServer(string programPath) => new SceneObject("server").Add<LocalServer>(server =>
    {
        server.dataFolder = folder;
        server.serverProgramPath = programPath;
    });

    /// <summary>The address of the running server. It is empty while no server is available.</summary>
    static string ServerAddress => APIEndpoints.kindraAPI;

    void WaitUntilServerRuns() => WaitInRealTime(static () => ServerAddress != "");

    /// <summary>Collects the errors that the player sees.</summary>
    static List<TriggerPlayerDisconnected> RecordShownErrors()
    {
        var shownErrors = new List<TriggerPlayerDisconnected>();
        EventManager.Instance.AddListener<TriggerPlayerDisconnected>(shownErrors.Add);
        return shownErrors;
    }

    /// <summary>Steps the game in real time, because the server is another process that doesn't use the test's clock.</summary>
    void WaitInRealTime(Func<bool> isDone)
    {
        for (var since = Stopwatch.StartNew(); !isDone(); Thread.Sleep(5))
        {
            Assert.True(since.Elapsed < TimeSpan.FromSeconds(90), "timed out after 90 seconds");
            StepWorld();
        }
    }

    [Fact]
    public void Crashed_server_is_restarted_and_ends_with_the_game()
    {
        var server = StartServer(ServerProgramPath);
        WaitUntilServerRuns();
        var identity = new IdentityService(new ServerConnection(TimeProvider.System), Path.Combine(folder, "identity.json"));
        var signIn = identity.SignInAnonymously();
        WaitInRealTime(() => signIn.IsCompleted);

        // the server crashes, and can't be restarted because its program is missing; no request needs it now, so the player must see no error
        var firstAddress = ServerAddress;
        var shownErrors = RecordShownErrors();
        server.serverProgramPath = Path.Combine(folder, "nothing");
        KillServerAndWaitForFailures(server, minFailures: 5);
        Assert.Empty(shownErrors);

        // the program is there again, so a new server must start, which still knows the player
        server.serverProgramPath = ServerProgramPath;
        WaitInRealTime(() => ServerAddress != "" && ServerAddress != firstAddress);
        var token = identity.FetchToken();
        WaitInRealTime(() => token.IsCompleted);
        Assert.Equal(signIn.Result, identity.CurrentUser);
        Assert.NotEmpty(token.Result);

        // the server must end with the game
        using var lastProcess = Process.GetProcessById(server.ProcessId!.Value);
        server.Object.Destroy();
        Assert.True(lastProcess.WaitForExit(60_000), "the server is still running after the game's end");
    }

    /// <summary>Ends a running server as in a crash, and waits until its restart has failed several times.</summary>
    void KillServerAndWaitForFailures(LocalServer server, int minFailures)
    {
        // the game logs an exception each time when the server can't be started
        var failures = 0;
        Log.MessageWritten += CountException;
        using (var process = Process.GetProcessById(server.ProcessId!.Value))
            process.Kill();
        WaitInRealTime(() => failures >= minFailures);
        Log.MessageWritten -= CountException;

        void CountException(LogLevel level, string text, Exception? exception)
        {
            if (exception is not null)
                failures++;
        }
    }

    /// <summary>When a request gets no response, the game checks whether the server still answers, and replaces it if it doesn't.</summary>
    [Fact]
    public void Hanging_server_is_replaced_after_the_first_unanswered_request()
    {
        var server = StartServer(ServerProgramPath);
        WaitUntilServerRuns();

        // the check of a server that answers must not replace it; its address is empty only during the check
        var firstProcessId = server.ProcessId!.Value;
        var firstAddress = ServerAddress;
        server.RestartIfNotResponding().Forget();
        WaitInRealTime(() => ServerAddress == firstAddress);

        // lets the server hang, and sends a request
        SuspendProcess(firstProcessId);
        Assert.NotNull(WebRequestController.Instance); // the first use creates the controller that sends all requests
        new GetAPIWebRequest(EndpointType.GetGallery) { canFail = true }.Request<GameResponseBase>().Forget();

        // another server must start, and report its address
        WaitInRealTime(() => server.ProcessId is not null && server.ProcessId != firstProcessId && ServerAddress != "");

        // lets the new server hang, too; the game must end it nevertheless when the game itself ends
        using var lastProcess = Process.GetProcessById(server.ProcessId!.Value);
        SuspendProcess(lastProcess.Id);
        server.Object.Destroy();
        Assert.True(lastProcess.WaitForExit(60_000), "the hanging server is still running after the game's end");
    }

    /// <summary>
    /// Suspends all threads of a server's process, so that the server hangs. Waits until they have stopped, because on a busy machine they may still answer a
    /// request before.
    /// </summary>
    void SuspendProcess(int process)
    {
        Process.Start("sh", ["-c", "kill -STOP $0; while ps -o state= -p $0 | grep -qv T; do sleep 0.01; done", $"{process}"]).WaitForExit();
        hasSuspendedServer = true;
    }

    [Fact]
    public void Hanging_server_of_a_previous_game_is_ended_at_the_next_start()
    {
        // starts a server as a previous game does, and waits until it has written its address and the file by which the next game finds it
        using var oldServer = Process.Start(new ProcessStartInfo(ServerProgramPath, ["--data", folder]) { RedirectStandardOutput = true })!;
        oldServer.StandardOutput.ReadLine();
        WaitInRealTime(() => File.Exists(Path.Combine(folder, "process.json")));
        SuspendProcess(oldServer.Id);

        // a new game with the same data folder must end this server before its own one can start
        StartServer(ServerProgramPath);
        WaitUntilServerRuns();
        Assert.True(oldServer.HasExited);
    }

    [Fact]
    public void Damaged_server_database_is_reported_with_its_path()
    {
        var databasePath = Path.Combine(folder, "players.db");
        File.WriteAllText(databasePath, "no database at all, but long enough to look like one");
        var shownErrors = RecordShownErrors();
        StartServer(ServerProgramPath);
        WaitInRealTime(() => shownErrors.Count > 0);
        Assert.Equal(new(errorCode: (int)StorageError.Damaged, errorMessage: databasePath), shownErrors[0]);
    }

    [Fact]
    public void Missing_execute_permission_of_the_server_is_restored()
    {
        // a script that starts the server, and that nobody may execute yet
        var scriptPath = Path.Combine(folder, "Copy");
        File.WriteAllText(scriptPath, $"#!/bin/sh\nexec \"{ServerProgramPath}\" \"$@\"");
        StartServer(scriptPath);
        WaitUntilServerRuns();
    }

    [Fact]
    public void Player_sees_an_error_if_the_server_cannot_be_started()
    {
        var shownErrors = RecordShownErrors();
        StartServer(Path.Combine(folder, "nothing"));
        WaitInRealTime(() => shownErrors.Count > 0);
        Assert.Contains("can't be started", Assert.Single(shownErrors).errorMessage);
    }
}
