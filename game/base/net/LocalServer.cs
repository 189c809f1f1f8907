using System.Diagnostics;

namespace Vantor.Web;

/// <summary>Runs the game server on this machine. It starts with the game, is restarted after a crash, and ends with the game.</summary>
public sealed class LocalServer : Component
{
    /// <summary>How often the server must fail to start before the player is told about it.</summary>
    const int AttemptsBeforeError = 3;

    /// <summary>The error number of Linux and macOS for a program that the user may not run.</summary>
    const int PermissionDeniedError = 13;

    /// <summary>How long the server may take to start, to answer a request, and to end by itself.</summary>
    static readonly TimeSpan maxStartTime = TimeSpan.FromSeconds(20), maxAnswerTime = TimeSpan.FromSeconds(3), maxEndTime = TimeSpan.FromSeconds(3);

    static readonly TimeSpan restartDelay = TimeSpan.FromSeconds(0.5);

    /// <summary>The delay after several failures. It is longer, because every attempt slows the machine down.</summary>
    static readonly TimeSpan longRestartDelay = TimeSpan.FromSeconds(5);

    /// <summary>The path of the server program. The build places it next to the game.</summary>
    public string serverProgramPath = Path.Combine(AppContext.BaseDirectory, "server", OperatingSystem.IsWindows() ? "Server.exe" : "Server");

    /// <summary>The folder of the player data.</summary>
    public string dataFolder = "";

    /// <summary>The progress with which new players start.</summary>
    public SamplePlayerProgress newPlayerProgress;

    /// <summary>True if new players begin with the tutorial.</summary>
    public bool newPlayersGetTutorial;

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

        // the server ends by itself when its standard input is closed
        server.StandardInput.Close();

        // kills a server that hangs, because it would block the data folder when the game is started again
        var hasEnded = server.WaitForExit(maxEndTime);
        if (!hasEnded)
            server.Kill();
    }

    /// <summary>Checks whether the server answers, and restarts it if it doesn't.</summary>
    public async Task RestartIfNotResponding()
    {
        var server = process;
        var address = APIEndpoints.AccountAddress;
        if (server is null || address.Length == 0)
            return;

        ClearServerAddress();
        using var connection = new ServerConnection(World.Clock);
        var result = await World.TrackTask(connection.Send(HttpMethod.Get, address, headers: [], body: "", maxAnswerTime));

        // the server can have crashed and been started again in the meantime
        var isAlreadyReplaced = process != server;
        if (isAlreadyReplaced)
            return;

        var hasAnswered = result.StatusCode != 0;
        if (hasAnswered)
        {
            SetServerAddress(address);
            return;
        }

        // KeepRunning starts a new server when this one has ended
        Log.Error("The game server doesn't answer and is replaced");
        server.Kill();
    }

    /// <summary>Tells the game where this server answers.</summary>
    void SetServerAddress(string address) => APIEndpoints.SetAddresses(configuredAddresses.WithDefaultAddress(address));

    /// <summary>Tells the game that this server isn't available. Requests wait until it has an address again.</summary>
    void ClearServerAddress() => SetServerAddress("");

    /// <summary>Runs the server until this component is destroyed. Starts it again whenever it has ended.</summary>
    async Task KeepRunning()
    {
        var failuresInARow = 0;
        while (!IsDestroyed)
        {
            try
            {
                await RunServer();
                failuresInARow = 0;
            }
            catch (Exception failure)
            {
                Log.Exception(failure, about: "game server");
                StartError = failure as StorageException;
                failuresInARow++;
                if (MustShowError(StartError, failuresInARow))
                    ShowError(failure);
            }

            var hasFailedOften = failuresInARow >= AttemptsBeforeError;
            await Task.Delay(hasFailedOften ? longRestartDelay : restartDelay, World.Clock);
        }
    }

    /// <summary>Returns whether the player must be told that the server has failed. Otherwise it probably works at the next attempt.</summary>
    /// <param name="fileError">The file error that has stopped the server, or null if something else has stopped it.</param>
    bool MustShowError(StorageException? fileError, int failuresInARow)
    {
        var hasFailedOften = failuresInARow >= AttemptsBeforeError;
        if (fileError is null)
        {
            // a server that has already run will probably run again
            return hasFailedOften && !hasStartedBefore;
        }

        // another game uses the data folder, which may become free before the next attempt
        if (fileError.Error == StorageError.OpenTwice)
            return hasFailedOften;

        // the player has read the error before, and has asked for a new database
        var isErrorKnown = fileError.Error == StorageError.Damaged && replacesDamagedDatabase;
        return !isErrorKnown;
    }

    void ShowError(Exception failure)
    {
        var message = StartError is null
            ? new TriggerPlayerDisconnected(0, $"The game server can't be started: {failure.Message}")
            : new TriggerPlayerDisconnected((int)StartError.Error, StartError.Path);
        EventManager.InstanceOrNull?.DispatchEvent(message);
    }

    /// <summary>Starts the server and waits until it ends. Throws if it doesn't answer in time.</summary>
    async Task RunServer()
    {
        await EndLeftoverServer();
        using var server = StartProcess();
        process = server;
        try
        {
            var address = await ReadAddress(server);
            OnServerStarted(address);
            await server.WaitForExitAsync();
            if (!IsDestroyed)
                Log.Error($"The game server ended with code {server.ExitCode}");
        }
        finally
        {
            process = null;
            if (!IsDestroyed)
                ClearServerAddress();
            if (!server.HasExited)
                server.Kill();
        }
    }

    void OnServerStarted(string address)
    {
        StartError = null;
        hasStartedBefore = true;

        // the database is now in order, and the next start must keep it
        replacesDamagedDatabase = false;
        SetServerAddress(address);
    }

    /// <summary>Returns the server's address, which is the first line that the server writes. Throws if it writes an error instead.</summary>
    async Task<string> ReadAddress(Process server)
    {
        var readingFirstLine = server.StandardOutput.ReadLineAsync();
        var firstLine = await World.TrackTask(readingFirstLine.WaitAsync(maxStartTime));
        var isAddress = Uri.TryCreate(firstLine, UriKind.Absolute, out _);
        return isAddress ? firstLine! : throw CreateStartException(firstLine);
    }

    /// <param name="errorText">The text that the server has written, or null if it has ended without one.</param>
    static Exception CreateStartException(string? errorText)
    {
        if (errorText is null)
            return new InvalidOperationException("it did not say where it answers");

        var fileError = ServerError.ParseServerStorageException(errorText);
        return fileError is null ? new InvalidOperationException(errorText) : fileError;
    }

    /// <summary>Ends a server that is still running from an earlier start of the game, because it would block the data folder.</summary>
    async Task EndLeftoverServer()
    {
        using var leftover = SavedServerProcess.FindRunningProcess(dataFolder);
        if (leftover is null)
            return;

        // gives the server time to end by itself
        var hasEnded = await World.TrackTask(Task.Run(() => leftover.WaitForExit(maxEndTime)));
        if (hasEnded)
            return;

        Log.Error("A game server of an earlier game hangs and is ended");
        leftover.Kill();
    }

    /// <summary>Starts the server's program. If the program may not be run, first changes its permissions.</summary>
    Process StartProcess()
    {
        var options = CreateProgramOptions();
        var startInfo = new ProcessStartInfo(serverProgramPath, options) { RedirectStandardInput = true, RedirectStandardOutput = true, CreateNoWindow = true };
        try
        {
            return Start();
        }
        catch (System.ComponentModel.Win32Exception failure) when (failure.NativeErrorCode == PermissionDeniedError)
        {
            AllowServerToRun();
            return Start();
        }

        Process Start() => Process.Start(startInfo) ?? throw new InvalidOperationException("no process");
    }

    /// <summary>Returns the command-line options with which the server starts.</summary>
    List<string> CreateProgramOptions()
    {
        // the server ends when its standard input is closed, which also happens when the game is killed
        List<string> options = ["--ends-with-input"];
        if (replacesDamagedDatabase)
            options.Add("--replace-damaged");
        if (dataFolder.Length > 0)
            options.AddRange("--data", dataFolder);
        if (newPlayerProgress != SamplePlayerProgress.New)
            options.AddRange("--player", newPlayerProgress.ToString());
        if (newPlayersGetTutorial)
            options.AddRange("--guide", "yes"); // the guide is the tutorial
        if (clockOffset > TimeSpan.Zero)
            options.AddRange("--ahead", clockOffset.ToString("c", CultureInfo.InvariantCulture));
        return options;
    }

    /// <summary>
    /// Gives all users the permission to run the server program. It is lost if the game is copied with a USB stick, or unpacked by some programs.
    /// </summary>
    void AllowServerToRun()
    {
        if (OperatingSystem.IsWindows())
            return;

        try
        {
            const UnixFileMode execute = UnixFileMode.UserExecute | UnixFileMode.GroupExecute | UnixFileMode.OtherExecute;
            var currentMode = File.GetUnixFileMode(serverProgramPath);
            File.SetUnixFileMode(serverProgramPath, currentMode | execute);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw StorageException.FromException(failure, serverProgramPath);
        }
    }
}
