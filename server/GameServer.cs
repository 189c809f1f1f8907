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

    GameServer(WebApplication web, GameDatabase store, FileStream folderLock, CancellationTokenSource stopping)
    {
        this.web = web;
        this.database = store;
        this.folderLock = folderLock;
        this.stopping = stopping;
        backupTimer = new(_ => store.WriteBackupIfChanged(), null, backupInterval, backupInterval);
    }

    /// <summary>The server's base address, with a slash at the end.</summary>
    public Uri Address => new(web.Urls.First().TrimEnd('/') + "/");

    public static async Task<GameServer> Start(ServerOptions options)
    {
        // by default, this is the working directory, which may be deleted or locked
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, options.Port);
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = RequestRouter.MaxRequestBodyBytes;
        });

        // prevents Ctrl+C from stopping this server, as it would by default; only the caller stops it
        builder.Services.AddSingleton<IHostLifetime, ManualHostLifetime>();
        var web = builder.Build();

        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(options.DataFolder);
        else
            Directory.CreateDirectory(options.DataFolder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        var folderLock = await LockFolder(Path.Combine(options.DataFolder, "lock"));
        var database = new GameDatabase(Path.Combine(options.DataFolder, "players.db"), options.ReplacesDamagedDatabase);
        try
        {
            var settings = new Settings(options.ContentFolder);
            var tokens = new TokenService(ReadOrCreateKey(Path.Combine(options.DataFolder, "identity.key")));
            var players = new ApiOperationRunner(database,
                new NewPlayerFactory(settings, options.NewPlayerProgress, options.NewPlayerAge, options.NewPlayersGetTutorial),
                new EnergyRefillMiddleware(settings), new LevelRewardMiddleware(settings), options.RandomSeed);
            var router = new RequestRouter(options with { Clock = new CorrectedSystemClock(options.Clock, database.FindLastSaveTime()) }, tokens, players,
                new SignInService(database, tokens), () => EndpointPipeline.CreateEndpoints(settings, includeStaffEndpoints: options.StaffKey.Length > 0));
            web.Run(router.HandleRequest);
            await web.StartAsync();
            var stopping = new CancellationTokenSource();
            _ = Task.Run(() =>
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
            });
            return new GameServer(web, database, folderLock, stopping);
        }
        catch
        {
            database.Dispose();
            folderLock.Dispose();
            throw;
        }
    }

    /// <summary>Locks the data folder, because two servers would overwrite each other's data. Waits up to 3 seconds for another server that is just
    /// stopping.</summary>
    static async Task<FileStream> LockFolder(string path)
    {
        for (var tries = 0; ; tries++)
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (tries < 30)
            {
                await Task.Delay(100);
            }
            catch (IOException)
            {
                throw new StorageException(StorageError.OpenTwice, path);
            }
    }

    /// <summary>Returns the secret key that signs the players' tokens. The first call creates the key and stores it in the given file.</summary>
    static byte[] ReadOrCreateKey(string path)
    {
        try
        {
            if (File.Exists(path) && File.ReadAllBytes(path) is { Length: 32 } key)
                return key;

            var newKey = RandomNumberGenerator.GetBytes(32);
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

    sealed class ManualHostLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellation) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellation) => Task.CompletedTask;
    }
}
