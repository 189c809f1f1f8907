using System.Diagnostics;

namespace Vantor.Web;

/// <summary>Runs the game server on this machine. It starts with the game, is restarted after a crash, and ends with the game.</summary>
public sealed class LocalServer : Component
{
    const int attemptsBeforeError = 3;

    /// <summary>The error number of Linux and macOS for a program that the user may not run.</summary>
    const int permissionDenied = 13;

    static readonly TimeSpan startLimit = TimeSpan.FromSeconds(20);
    static readonly TimeSpan answerLimit = TimeSpan.FromSeconds(3);
    static readonly TimeSpan endLimit = TimeSpan.FromSeconds(3);
    static readonly TimeSpan restartDelay = TimeSpan.FromSeconds(0.5);
    static readonly TimeSpan longRestartDelay = TimeSpan.FromSeconds(5);

    /// <summary>The path of the server program. The build places it next to the game.</summary>
    public string serverProgramPath = Path.Combine(AppContext.BaseDirectory, "server", OperatingSystem.IsWindows() ? "Server.exe" : "Server");

    /// <summary>The folder of the player data.</summary>
    public string dataFolder = "";

    /// <summary>The progress with which new players start.</summary>
    public SamplePlayerProgress newPlayerProgress;

    /// <summary>True if new players begin with the tutorial.</summary>
    public bool newPlayersHaveTutorial;

    /// <summary>How far the server's clock is ahead of the machine's clock.</summary>
    public TimeSpan clockOffset;

    /// <summary>True to start the server with an empty database if the old one and its backup are damaged. Becomes false when the server has started.</summary>
    public bool replacesDamagedDatabase;

    /// <summary>The configured addresses. Empty ones are replaced by this server's address.</summary>
    public ServerAddresses configuredAddresses = new();

    /// <summary>The file error that prevents the server from running, or null.</summary>
    public StorageException? StartError { get; private set; }

    Process? process;

    /// <summary>True if the server has already run since the game started. A later failure to start is then probably temporary.</summary>
    bool hasStartedBefore;

    /// <summary>The id of the server's process, or null if the server isn't running.</summary>
    public int? ProcessId => process?.Id;

    protected override void OnCreated() => KeepRunning().Forget();

    protected override void OnDestroyed()
    {
        if (process is not { } server)
            return;

        server.StandardInput.Close();

        // ends a server that hangs, because it would block the data folder when the game is started again
        if (!server.WaitForExit(endLimit))
            server.Kill();
    }

    /// <summary>Checks whether the server answers, and restarts it if it doesn't.</summary>
    public async Task RestartIfNotResponding()
    {
        if (process is not { } server || APIEndpoints.AccountAddress is not { Length: > 0 } address)
            return;

        // clears the server's address until the server has answered, so that other requests wait
        APIEndpoints.SetAddresses(configuredAddresses.WithDefaultAddress(""));
        using var connection = new ServerConnection(World.Clock);
        var result = await World.TrackTask(connection.Send(HttpMethod.Get, address, [], "", answerLimit));
        if (process != server)
            return;

        if (result.StatusCode != 0)
        {
            APIEndpoints.SetAddresses(configuredAddresses.WithDefaultAddress(address));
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
                await RunServer();
                failures = 0;
            }
            catch (Exception failure)
            {
                Log.Exception(failure, "game server");
                StartError = failure as StorageException;

                // a file error is shown immediately, or after several attempts if the data folder is in use;
                // any other error is shown after several attempts, but only if the server has never run
                var mustShowError = ++failures >= attemptsBeforeError && (!hasStartedBefore || StartError is not null)
                    || StartError is { Error: not StorageError.OpenTwice };

                // a start with the damaged database may still fail after the player has asked for a new one
                if (mustShowError && !(replacesDamagedDatabase && StartError is { Error: StorageError.Damaged }))
                    EventManager.InstanceOrNull?.DispatchEvent(StartError is { } fault
                        ? new TriggerPlayerDisconnected((int)fault.Error, fault.Path)
                        : new TriggerPlayerDisconnected(0, $"The game server can't be started: {failure.Message}"));
            }

            // waits longer after several failures, because every attempt slows the machine down
            await Task.Delay(failures < attemptsBeforeError ? restartDelay : longRestartDelay, World.Clock);
        }
    }

    /// <summary>Starts the server and waits until it ends. Throws if it doesn't answer in time.</summary>
    async Task RunServer()
    {
        await EndLeftoverServer();
        using var server = process = StartProcess();
        try
        {
            var address = await World.TrackTask(server.StandardOutput.ReadLineAsync().WaitAsync(startLimit));
            if (!Uri.TryCreate(address, UriKind.Absolute, out _))
                throw (Exception?)ServerError.ParseServerStorageException(address ?? "")
                    ?? new InvalidOperationException(address ?? "it did not say where it answers");
            StartError = null;
            hasStartedBefore = true;
            replacesDamagedDatabase = false;
            APIEndpoints.SetAddresses(configuredAddresses.WithDefaultAddress(address));
            await server.WaitForExitAsync();
            if (!IsDestroyed)
                Log.Error($"The game server ended with code {server.ExitCode}");
        }
        finally
        {
            process = null;
            if (!IsDestroyed)
                APIEndpoints.SetAddresses(configuredAddresses.WithDefaultAddress(""));
            if (!server.HasExited)
                server.Kill();
        }
    }

    /// <summary>Ends a server that is still running from an earlier start of the game, because it would block the data folder.</summary>
    async Task EndLeftoverServer()
    {
        using var leftover = SavedServerProcess.FindRunningProcess(dataFolder);
        if (leftover is null)
            return;

        // gives the server time to end by itself
        if (await World.TrackTask(Task.Run(() => leftover.WaitForExit(endLimit))))
            return;

        Log.Error("A game server of an earlier game hangs and is ended");
        leftover.Kill();
    }

    Process StartProcess()
    {
        // the server ends when its standard input is closed, which also happens when the game is killed
        List<string> options = ["--ends-with-input"];
        if (replacesDamagedDatabase)
            options.Add("--replace-damaged");
        if (dataFolder.Length > 0)
            options.AddRange("--data", dataFolder);
        if (newPlayerProgress != SamplePlayerProgress.New)
            options.AddRange("--player", newPlayerProgress.ToString());
        if (newPlayersHaveTutorial)
            options.AddRange("--guide", "yes");
        if (clockOffset > TimeSpan.Zero)
            options.AddRange("--ahead", clockOffset.ToString("c", CultureInfo.InvariantCulture));
        var startInfo = new ProcessStartInfo(serverProgramPath, options) { RedirectStandardInput = true, RedirectStandardOutput = true, CreateNoWindow = true };
        try
        {
            return Start();
        }
        catch (System.ComponentModel.Win32Exception failure) when (failure.NativeErrorCode == permissionDenied)
        {
            AllowServerToRun();
            return Start();
        }

        Process Start() => Process.Start(startInfo) ?? throw new InvalidOperationException("no process");
    }

    /// <summary>Gives all users the permission to run the server program. It is lost if the game is copied with a USB stick, or unpacked by some
    /// programs.</summary>
    void AllowServerToRun()
    {
        if (OperatingSystem.IsWindows())
            return;

        try
        {
            File.SetUnixFileMode(serverProgramPath, File.GetUnixFileMode(serverProgramPath)
                | UnixFileMode.UserExecute | UnixFileMode.GroupExecute | UnixFileMode.OtherExecute);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw StorageException.FromException(failure, serverProgramPath);
        }
    }
}
