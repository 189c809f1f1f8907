using System.Diagnostics;

namespace Tests.Game.Net;

public sealed class LocalServerTests : WorldTest
{
    readonly string folder = Directory.CreateTempSubdirectory("local-server-").FullName;

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    bool hasSuspendedServer;

    protected override void WaitForBackgroundTasks()
    {
        if (!hasSuspendedServer)
            base.WaitForBackgroundTasks();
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
        var server = new SceneObject("server").Add<LocalServer>(server =>
            (server.dataFolder, server.serverProgramPath) = (folder, Path.Combine(AppContext.BaseDirectory, "Server")));
        WaitInRealTime(() => APIEndpoints.kindraAPI != "");
        var identity = new IdentityService(new ServerConnection(TimeProvider.System), Path.Combine(folder, "identity.json"));
        var signIn = identity.SignInAnonymously();
        WaitInRealTime(() => signIn.IsCompleted);

        var first = APIEndpoints.kindraAPI;
        var process = server.ProcessId;

        // lets the server's program fail several times; the player must not be told, because no request needs the server meanwhile
        var messageCount = 0;
        var failures = 0;
        EventManager.Instance.AddListener<TriggerPlayerDisconnected>(_ => messageCount++);
        var program = server.serverProgramPath;
        server.serverProgramPath = Path.Combine(folder, "nothing");

        void Count(LogLevel level, string text, Exception? failure) => failures += failure is null ? 0 : 1;

        Log.MessageWritten += Count;
        using (var running = Process.GetProcessById(process!.Value))
            running.Kill();
        WaitInRealTime(() => failures > 4);
        Log.MessageWritten -= Count;
        Assert.Equal(0, messageCount);
        server.serverProgramPath = program;
        WaitInRealTime(() => APIEndpoints.kindraAPI is { Length: > 0 } now && now != first);
        var token = identity.FetchToken();
        WaitInRealTime(() => token.IsCompleted);
        Assert.Equal(signIn.Result, identity.CurrentUser);
        Assert.NotEmpty(token.Result);

        using var last = Process.GetProcessById(server.ProcessId!.Value);
        server.Object.Destroy();
        Assert.True(last.WaitForExit(60_000));
    }

    /// <summary>Tests a server that doesn't respond any more. A signal stops all its threads, as in a deadlock.</summary>
    [Fact]
    public void Hanging_server_is_replaced_after_the_first_unanswered_request()
    {
        var server = new SceneObject("server").Add<LocalServer>(server =>
            (server.dataFolder, server.serverProgramPath) = (folder, Path.Combine(AppContext.BaseDirectory, "Server")));
        WaitInRealTime(() => APIEndpoints.kindraAPI != "");
        var first = server.ProcessId;
        var address = APIEndpoints.kindraAPI;
        server.RestartIfNotResponding().Forget();
        WaitInRealTime(() => APIEndpoints.kindraAPI == address);
        SuspendProcess(first!.Value);
        Assert.NotNull(WebRequestController.Instance);
        new GetAPIWebRequest(EndpointType.GetGallery) { canFail = true }.Request<GameResponseBase>().Forget();
        WaitInRealTime(() => server.ProcessId is { } now && now != first && APIEndpoints.kindraAPI != "");

        using var last = Process.GetProcessById(server.ProcessId!.Value);
        SuspendProcess(last.Id);
        server.Object.Destroy();
        Assert.True(last.WaitForExit(60_000));
    }

    /// <summary>Suspends all threads of a process. Waits until they have stopped, because on a busy machine they may still answer a request before.</summary>
    void SuspendProcess(int process)
    {
        Process.Start("sh", ["-c", "kill -STOP $0; while ps -o state= -p $0 | grep -qv T; do sleep 0.01; done", $"{process}"]).WaitForExit();
        hasSuspendedServer = true;
    }

    [Fact]
    public void Hanging_server_of_a_previous_game_is_ended_at_the_next_start()
    {
        using var oldServer = Process.Start(
            new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Server"), ["--data", folder]) { RedirectStandardOutput = true })!;
        oldServer.StandardOutput.ReadLine();
        WaitInRealTime(() => File.Exists(Path.Combine(folder, "process.json")));
        SuspendProcess(oldServer.Id);
        new SceneObject("server").Add<LocalServer>(server =>
            (server.dataFolder, server.serverProgramPath) = (folder, Path.Combine(AppContext.BaseDirectory, "Server")));
        WaitInRealTime(() => APIEndpoints.kindraAPI != "");
        Assert.True(oldServer.HasExited);
    }

    [Fact]
    public void Damaged_server_database_is_reported_with_its_path()
    {
        File.WriteAllText(Path.Combine(folder, "players.db"), "no database at all, but long enough to look like one");
        var errors = new List<TriggerPlayerDisconnected>();
        EventManager.Instance.AddListener<TriggerPlayerDisconnected>(errors.Add);
        new SceneObject("server").Add<LocalServer>(server =>
            (server.dataFolder, server.serverProgramPath) = (folder, Path.Combine(AppContext.BaseDirectory, "Server")));
        WaitInRealTime(() => errors.Count > 0);
        Assert.Equal(new((int)StorageError.Damaged, Path.Combine(folder, "players.db")), errors[0]);
    }

    [Fact]
    public void Missing_execute_permission_of_the_server_is_restored()
    {
        var program = Path.Combine(folder, "Copy");
        File.WriteAllText(program, $"#!/bin/sh\nexec \"{Path.Combine(AppContext.BaseDirectory, "Server")}\" \"$@\"");
        new SceneObject("server").Add<LocalServer>(server => (server.dataFolder, server.serverProgramPath) = (folder, program));
        WaitInRealTime(() => APIEndpoints.kindraAPI != "");
    }

    [Fact]
    public void Player_sees_an_error_if_the_server_cannot_be_started()
    {
        var errors = new List<string>();
        EventManager.Instance.AddListener<TriggerPlayerDisconnected>(error => errors.Add(error.errorMessage));
        new SceneObject("server").Add<LocalServer>(server => server.serverProgramPath = Path.Combine(folder, "nothing"));
        WaitInRealTime(() => errors.Count > 0);
        Assert.Contains("can't be started", Assert.Single(errors));
    }
}
