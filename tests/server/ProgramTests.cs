using System.Diagnostics;

namespace Tests.Server;

/// <summary>Tests the server as a process of its own: how it starts, and when it ends.</summary>
public sealed class ProgramTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("prögram-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    Process StartServer(params string[] arguments) =>
        Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Server"), ["--data", folder, .. arguments])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;

    static void SendSignal(string signal, Process process) => Process.Start("kill", [signal, process.Id.ToString()]).WaitForExit();

    [Theory]
    [InlineData("-INT")]
    [InlineData("-TERM")]
    public void Standalone_server_writes_a_backup_and_exits_on_a_termination_signal(string signal)
    {
        using var server = StartServer();
        Assert.StartsWith("http://127.0.0.1:", server.StandardOutput.ReadLine());
        SendSignal(signal, server);
        Assert.True(server.WaitForExit(60_000));
        Assert.Equal(0, server.ExitCode);
        Assert.True(File.Exists(Path.Combine(folder, "players.db.copy")));
    }

    [Fact]
    public void Server_started_by_the_game_ignores_signals_and_exits_when_input_closes()
    {
        using var server = StartServer("--ends-with-input");
        server.StandardOutput.ReadLine();
        SendSignal("-INT", server);
        SendSignal("-HUP", server);
        Assert.False(server.WaitForExit(500));
        server.StandardInput.Close();
        Assert.True(server.WaitForExit(60_000));
    }

    [Fact]
    public void Server_starts_if_its_working_directory_was_deleted()
    {
        using var server = Process.Start(new ProcessStartInfo("sh", ["-c", "cd \"$(mktemp -d)\" && rmdir \"$PWD\" && exec \"$@\"", "sh",
            Path.Combine(AppContext.BaseDirectory, "Server"), "--data", folder])
        {
            RedirectStandardOutput = true,
        })!;
        Assert.StartsWith("http://127.0.0.1:", server.StandardOutput.ReadLine());
        SendSignal("-TERM", server);
        Assert.True(server.WaitForExit(60_000));
    }

    [Fact]
    public void Server_prints_a_database_error_instead_of_its_address()
    {
        File.WriteAllText(Path.Combine(folder, "players.db"), "no database at all, but long enough to look like one");
        using var server = StartServer();
        var said = server.StandardOutput.ReadLine()!;
        var problem = GameJson.Deserialize<ServerError>(said)!;
        Assert.Equal(((int)StorageError.Damaged, Path.Combine(folder, "players.db")), (problem.code, problem.detail));
        Assert.True(Ascii.IsValid(said), "the message must be ASCII, because the console may use another encoding");
        Assert.True(server.WaitForExit(60_000));
    }
}
