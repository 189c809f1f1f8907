using System.Diagnostics;

namespace Vantor.Web;

/// <summary>The game server on this machine: started with the game, again whenever it dies, and ended with the game.</summary>
public sealed class LocalServer : Component
{
    const int triesBeforeWord = 3;

    static readonly TimeSpan startLimit = TimeSpan.FromSeconds(20);
    static readonly TimeSpan answerLimit = TimeSpan.FromSeconds(3);
    static readonly TimeSpan endLimit = TimeSpan.FromSeconds(3);
    static readonly TimeSpan pause = TimeSpan.FromSeconds(0.5);
    static readonly TimeSpan longestPause = TimeSpan.FromSeconds(5);

    /// <summary>The program; the build places it beside the game.</summary>
    public string program = Path.Combine(AppContext.BaseDirectory, "server", OperatingSystem.IsWindows() ? "Server.exe" : "Server");

    /// <summary>Where it keeps the players.</summary>
    public string dataFolder = "";

    /// <summary>How far players have come who begin here.</summary>
    public SampleProgress newPlayersAre;

    /// <summary>Who begins here is taught how the game is played.</summary>
    public bool newPlayersAreTaught;

    /// <summary>How far it lives ahead of the machine's clock.</summary>
    public TimeSpan ahead;

    /// <summary>Which environments don't lead to it.</summary>
    public ServerAddresses addresses = new();

    /// <summary>What keeps it from its files; null while it runs.</summary>
    public StorageFault? Fault { get; private set; }

    Process? process;

    /// <summary>It could be started once, so it will be again.</summary>
    bool hasAnswered;

    /// <summary>The process that runs now.</summary>
    public int? ProcessId => process?.Id;

    protected override void OnCreated() => KeepRunning().Forget();

    protected override void OnDestroyed()
    {
        if (process is not { } server)
            return;
        server.StandardInput.Close();
        // one that hangs would keep the player's folder from the next game
        if (!server.WaitForExit(endLimit))
            server.Kill();
    }

    /// <summary>Ends a server that no longer answers; another takes its place.</summary>
    public async Task ReplaceUnlessItAnswers()
    {
        if (process is not { } server || APIEndpoints.AccountAddress is not { Length: > 0 } address)
            return;
        // whoever needs the server waits until it is known which one
        APIEndpoints.Use(addresses.With(""));
        using var connection = new ServerConnection(World.Clock);
        var exchange = await World.Expect(connection.Send(HttpMethod.Get, address, [], "", answerLimit));
        if (process != server)
            return;
        if (exchange.Status != 0)
        {
            APIEndpoints.Use(addresses.With(address));
            return;
        }
        Log.Error("The game server doesn't answer and is replaced");
        server.Kill();
    }

    async Task KeepRunning()
    {
        var failures = 0;
        while (!IsDestroyed)
        {
            try
            {
                await Run();
                failures = 0;
            }
            catch (Exception failure)
            {
                Log.Exception(failure, "game server");
                Fault = failure as StorageFault;
                // another server may only be about to end. One that has answered before is missed by the first request that needs it: until then nobody is torn out of his auction
                if (++failures >= triesBeforeWord && (!hasAnswered || Fault is not null) || Fault is { Trouble: not StorageTrouble.OpenTwice })
                    EventManager.InstanceOrNone?.DispatchEvent(Fault is { } fault
                        ? new TriggerPlayerDisconnected((int)fault.Trouble, fault.Path)
                        : new TriggerPlayerDisconnected(0, $"The game server can't be started: {failure.Message}"));
            }
            // what can't start now hardly can a moment later, and each try costs the machine something
            await Task.Delay(failures < triesBeforeWord ? pause : longestPause, World.Clock);
        }
    }

    /// <summary>Starts it and waits for its end; fails when it never answers.</summary>
    async Task Run()
    {
        await EndTheOneBefore();
        using var server = process = Start();
        try
        {
            var address = await World.Expect(server.StandardOutput.ReadLineAsync().WaitAsync(startLimit));
            if (!Uri.TryCreate(address, UriKind.Absolute, out _))
                throw (Exception?)ServerProblem.FindFault(address ?? "") ?? new InvalidOperationException(address ?? "it did not say where it answers");
            (Fault, hasAnswered) = (null, true);
            APIEndpoints.Use(addresses.With(address));
            await server.WaitForExitAsync();
            if (!IsDestroyed)
                Log.Error($"The game server ended with code {server.ExitCode}");
        }
        finally
        {
            process = null;
            if (!IsDestroyed)
                APIEndpoints.Use(addresses.With(""));
            if (!server.HasExited)
                server.Kill();
        }
    }

    /// <summary>A server that hangs outlives a game that was killed, and would keep the folder for ever.</summary>
    async Task EndTheOneBefore()
    {
        using var left = RunningServer.FindIn(dataFolder);
        if (left is null)
            return;
        // it may only be about to end
        if (await World.Expect(Task.Run(() => left.WaitForExit(endLimit))))
            return;
        Log.Error("A game server of an earlier game hangs and is ended");
        left.Kill();
    }

    Process Start()
    {
        var start = new ProcessStartInfo(program) { RedirectStandardInput = true, RedirectStandardOutput = true, CreateNoWindow = true };
        // it ends when this game's end of its input closes, also when the game is killed
        start.ArgumentList.Add("--ends-with-input");
        if (dataFolder.Length > 0)
        {
            start.ArgumentList.Add("--data");
            start.ArgumentList.Add(dataFolder);
        }
        if (newPlayersAre != SampleProgress.New)
        {
            start.ArgumentList.Add("--player");
            start.ArgumentList.Add(newPlayersAre.ToString());
        }
        if (newPlayersAreTaught)
        {
            start.ArgumentList.Add("--guide");
            start.ArgumentList.Add("yes");
        }
        if (ahead > TimeSpan.Zero)
        {
            start.ArgumentList.Add("--ahead");
            start.ArgumentList.Add(ahead.ToString("c", CultureInfo.InvariantCulture));
        }
        return Process.Start(start) ?? throw new InvalidOperationException("no process");
    }
}
