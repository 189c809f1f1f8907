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

    /// <summary>Waits until the server prints the address at which it accepts requests.</summary>
    static void WaitForAddress(Process server) => Assert.StartsWith("http://127.0.0.1:", server.StandardOutput.ReadLine());

    static void AssertExits(Process server) => Assert.True(server.WaitForExit(milliseconds: 60_000));

    static void SendSignal(string signal, Process process) => Process.Start("kill", [signal, process.Id.ToString()]).WaitForExit();

    [Theory]
    [InlineData("-INT")]
    [InlineData("-TERM")]
    public void Standalone_server_writes_a_backup_and_exits_on_a_termination_signal(string signal)
    {
        using var server = StartServer();
        WaitForAddress(server);
        SendSignal(signal, server);
        AssertExits(server);
        Assert.Equal(0, server.ExitCode);
        Assert.True(File.Exists(Path.Combine(folder, "players.db.copy")));
    }

    [Fact]
    public void Server_started_by_the_game_ignores_signals_and_exits_when_input_closes()
    {
        using var server = StartServer("--ends-with-input");
        WaitForAddress(server);
        SendSignal("-INT", server);
        SendSignal("-HUP", server);
        Assert.False(server.WaitForExit(milliseconds: 500));

        server.StandardInput.Close();
        AssertExits(server);
    }

    [Fact]
    public void Server_starts_if_its_working_directory_was_deleted()
    {
        // a shell enters a new directory, deletes it, and is then replaced by the server
        const string script = """
            cd "$(mktemp -d)" && rmdir "$PWD" && exec "$@"
            """;
        string[] serverCommand = [Path.Combine(AppContext.BaseDirectory, "Server"), "--data", folder];
        string[] shellArguments = ["-c", script, "sh", .. serverCommand];
        using var server = Process.Start(new ProcessStartInfo("sh", shellArguments) { RedirectStandardOutput = true })!;
        WaitForAddress(server);
        SendSignal("-TERM", server);
        AssertExits(server);
    }

    [Fact]
    public void Server_prints_a_database_error_instead_of_its_address()
    {
        File.WriteAllText(Path.Combine(folder, "players.db"), "no database at all, but long enough to look like one");
        using var server = StartServer();

        // the message is JSON, and names the damaged file
        var message = server.StandardOutput.ReadLine()!;
        var error = GameJson.Deserialize<ServerError>(message)!;
        Assert.Equal((int)StorageError.Damaged, error.code);
        Assert.Equal(Path.Combine(folder, "players.db"), error.detail);
        Assert.True(Ascii.IsValid(message), "the message must be ASCII, because the console may use another encoding");
        AssertExits(server);
    }
}
