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

    void RunUntil(Func<bool> isDone)
    {
        for (var since = Stopwatch.StartNew(); !isDone(); Thread.Sleep(5))
        {
            Assert.True(since.Elapsed < TimeSpan.FromSeconds(30), "it never came");
            Step();
        }
    }

    [Fact]
    public void A_server_that_dies_is_started_again_and_ends_with_the_game()
    {
        var server = new SceneObject("server").Add<LocalServer>(server =>
            (server.dataFolder, server.program) = (folder, Path.Combine(AppContext.BaseDirectory, "Server")));
        RunUntil(() => APIEndpoints.kindraAPI != "");
        var identity = new IdentityService(new ServerConnection(TimeProvider.System), Path.Combine(folder, "identity.json"));
        var signIn = identity.SignInAnonymously();
        RunUntil(() => signIn.IsCompleted);

        var (first, process) = (APIEndpoints.kindraAPI, server.ProcessId);
        using (var running = Process.GetProcessById(process!.Value))
            running.Kill();
        RunUntil(() => APIEndpoints.kindraAPI != first);
        var token = identity.FetchToken();
        RunUntil(() => token.IsCompleted);
        Assert.Equal(signIn.Result, identity.CurrentUser);
        Assert.NotEmpty(token.Result);

        using var last = Process.GetProcessById(server.ProcessId!.Value);
        server.Object.Destroy();
        Assert.True(last.WaitForExit(10_000));
    }

    [Fact]
    public void A_player_is_told_when_there_can_be_no_server()
    {
        var words = new List<string>();
        EventManager.Instance.AddListener<TriggerPlayerDisconnected>(word => words.Add(word.errorMessage));
        new SceneObject("server").Add<LocalServer>(server => server.program = Path.Combine(folder, "nothing"));
        RunUntil(() => words.Count > 0);
        Assert.Contains("can't be started", Assert.Single(words));
    }
}
