using System.Net;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>A running game server. Dispose it to stop it. Killing its process loses no data, because every request is saved before it is answered.</summary>
public sealed class GameServer : IAsyncDisposable
{
    readonly WebApplication web;
    readonly GameDatabase database;
    readonly FileStream folderLock;
    readonly Timer backupTimer;

    /// <summary>Cancelled when the server stops. Work in the background then writes no more backups, and ignores errors from the closed database.</summary>
    readonly CancellationTokenSource stopping;

    /// <summary>The interval between backups. If the database gets damaged, the changes since the last backup are lost.</summary>
    static readonly TimeSpan backupInterval = TimeSpan.FromMinutes(10);

    GameServer(WebApplication web, GameDatabase database, FileStream folderLock, CancellationTokenSource stopping)
    {
        this.web = web;
        this.database = database;
        this.folderLock = folderLock;
        this.stopping = stopping;
        backupTimer = new(_ => database.WriteBackupIfChanged(), null, dueTime: backupInterval, period: backupInterval);
    }

    /// <summary>The server's base address, with a slash at the end.</summary>
    public Uri Address => new(web.Urls.First().TrimEnd('/') + "/");

    /// <summary>Starts a server. When the task ends, the server answers requests.</summary>
    public static async Task<GameServer> Start(ServerOptions options)
    {
        var web = CreateWebApplication(options.Port);

        CreateDataFolder(options.DataFolder);
        var folderLock = await LockFolder(Path.Combine(options.DataFolder, "lock"));
        var database = new GameDatabase(Path.Combine(options.DataFolder, "players.db"), options.ReplacesDamagedDatabase);
        try
        {
            var router = CreateRouter(options, database);
            web.Run(router.HandleRequest);
            await web.StartAsync();

            var stopping = new CancellationTokenSource();
            _ = Task.Run(() => WarmUpAndWriteBackup(router, database, stopping.Token));
            return new GameServer(web, database, folderLock, stopping);
        }
        catch
        {
            database.Dispose();
            folderLock.Dispose();
            throw;
        }
    }

    /// <summary>Creates a web server that only programs on this machine can reach. It doesn't run yet.</summary>
    /// <param name="port">The TCP port; 0 picks a free one.</param>
    static WebApplication CreateWebApplication(int port)
    {
        // by default, the content root is the working directory, which may be deleted or locked
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, port);
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = RequestRouter.MaxRequestBodyBytes;
        });

        // prevents Ctrl+C from stopping this server, as it would by default; only the caller stops it
        builder.Services.AddSingleton<IHostLifetime, ManualHostLifetime>();
        return builder.Build();
    }

    /// <summary>Creates the folder if it doesn't exist. On Linux and macOS, only the current user can access it.</summary>
    static void CreateDataFolder(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    /// <summary>Creates the router and everything that it needs to answer requests.</summary>
    static RequestRouter CreateRouter(ServerOptions options, GameDatabase database)
    {
        var settings = new Settings(options.ContentFolder);
        var tokens = new TokenService(ReadOrCreateKey(Path.Combine(options.DataFolder, "identity.key")));
        var signInService = new SignInService(database, tokens);

        var newPlayerFactory = new NewPlayerFactory(settings, options.NewPlayerProgress, options.NewPlayerAge, options.NewPlayersGetTutorial);
        var operationRunner = new ApiOperationRunner(database, newPlayerFactory,
            new EnergyRefillMiddleware(settings), new LevelRewardMiddleware(settings), options.RandomSeed);

        var clock = new CorrectedSystemClock(options.Clock, database.FindLastSaveTime());
        var hasStaffOperations = options.StaffKey.Length > 0;
        return new RequestRouter(options with { Clock = clock }, tokens, operationRunner, signInService,
            createEndpoints: () => EndpointPipeline.CreateEndpoints(settings, hasStaffOperations));
    }

    /// <summary>Runs in the background while the server already answers requests. Prepares it for the first player, and writes a first backup.</summary>
    static void WarmUpAndWriteBackup(RequestRouter router, GameDatabase database, CancellationToken stopping)
    {
        try
        {
            router.WarmUp();
            if (!stopping.IsCancellationRequested)
                database.WriteBackup();
        }
        catch (Exception failure)
        {
            // prints the error, unless the server is stopping: errors from the closed database are expected then
            if (!stopping.IsCancellationRequested)
                Console.Error.WriteLine(failure);
        }
    }

    /// <summary>Locks the data folder, because two servers would overwrite each other's data. Waits up to 3 seconds for another server that is just
    /// stopping.</summary>
    /// <param name="lockFile">A file in the data folder. It stays locked until the returned stream is closed.</param>
    static async Task<FileStream> LockFolder(string lockFile)
    {
        const int maxRetries = 30, retryDelayMilliseconds = 100;
        for (var retries = 0; ; retries++)
            try
            {
                return new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (retries < maxRetries)
            {
                await Task.Delay(retryDelayMilliseconds);
            }
            catch (IOException)
            {
                throw new StorageException(StorageError.OpenTwice, lockFile);
            }
    }

    /// <summary>Returns the secret key that signs the players' tokens. The first call creates the key and stores it in the given file.</summary>
    static byte[] ReadOrCreateKey(string path)
    {
        const int keyLength = 32;
        try
        {
            // a key of the wrong length comes from a damaged file, which is replaced
            var savedKey = File.Exists(path) ? File.ReadAllBytes(path) : [];
            if (savedKey.Length == keyLength)
                return savedKey;

            var newKey = RandomNumberGenerator.GetBytes(keyLength);
            AtomicFile.Write(path, newKey, isReadableByOwnerOnly: true);
            return newKey;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw StorageException.FromException(failure, path);
        }
    }

    public async ValueTask DisposeAsync()
    {
        await stopping.CancelAsync();
        await backupTimer.DisposeAsync();
        await web.DisposeAsync();

        database.ShrinkFile();
        database.WriteBackup();
        database.Dispose();
        folderLock.Dispose();
    }

    /// <summary>Lets the server run until it is disposed. It reacts to no signal of the operating system.</summary>
    sealed class ManualHostLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellation) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellation) => Task.CompletedTask;
    }
}
