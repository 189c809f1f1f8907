using System.Net;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>A running game server. Dispose it to stop it. Killing its process loses no data, because every request is saved before it is answered.</summary>
public sealed class GameServer : IAsyncDisposable
{
    readonly WebApplication web;
    readonly Store store;
    readonly FileStream folderLock;
    readonly Timer copies;

    /// <summary>Cancelled when the server stops. The background preparation then skips its backup and ignores errors from the closed database.</summary>
    readonly CancellationTokenSource ending;

    /// <summary>The interval between backups. If the database gets damaged, the changes since the last backup are lost.</summary>
    static readonly TimeSpan betweenCopies = TimeSpan.FromMinutes(10);

    GameServer(WebApplication web, Store store, FileStream folderLock, CancellationTokenSource ending)
    {
        (this.web, this.store, this.folderLock, this.ending) = (web, store, folderLock, ending);
        copies = new(_ => store.KeepCopyOfNews(), null, betweenCopies, betweenCopies);
    }

    /// <summary>The server's base address, with a slash at the end.</summary>
    public Uri Address => new(web.Urls.First().TrimEnd('/') + "/");

    public static async Task<GameServer> Start(ServerOptions options)
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, options.Port);
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = Gate.LongestBody;
        });
        // only the caller stops this server; the default lifetime would also stop it on Ctrl+C
        builder.Services.AddSingleton<IHostLifetime, NoLifetime>();
        var web = builder.Build();

        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(options.DataFolder);
        else
            Directory.CreateDirectory(options.DataFolder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        var folderLock = await Lock(Path.Combine(options.DataFolder, "lock"));
        var store = new Store(Path.Combine(options.DataFolder, "players.db"));
        try
        {
            var settings = new Settings(options.ContentFolder);
            var tokens = new Tokens(ReadOrMakeKey(Path.Combine(options.DataFolder, "identity.key")));
            var players = new Players(store, new NewPlayers(settings, options.NewPlayersAre, options.NewPlayersBeganAgo, options.NewPlayersAreTaught), new Refills(settings), new LevelRewards(settings), options.Seed);
            var gate = new Gate(options with { Clock = new SoundClock(options.Clock, store.FindLastTime()) }, tokens, players, new Identities(store, tokens), () => Families.Create(settings, hasStaff: options.StaffKey.Length > 0));
            web.Run(gate.Answer);
            await web.StartAsync();
            var ending = new CancellationTokenSource();
            _ = Task.Run(() =>
            {
                try
                {
                    gate.Prepare();
                    if (!ending.IsCancellationRequested)
                        store.KeepCopy();
                }
                catch (Exception failure)
                {
                    // while the server is stopping, errors from the closed database are expected
                    if (!ending.IsCancellationRequested)
                        Console.Error.WriteLine(failure);
                }
            });
            return new GameServer(web, store, folderLock, ending);
        }
        catch
        {
            store.Dispose();
            folderLock.Dispose();
            throw;
        }
    }

    /// <summary>Locks the data folder, because two servers would overwrite each other's data. Waits up to 3 seconds for another server that is just
    /// stopping.</summary>
    static async Task<FileStream> Lock(string path)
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
                throw new StorageFault(StorageTrouble.OpenTwice, path);
            }
    }

    /// <summary>Returns the secret key that signs the players' tokens. The first call creates it; it is stored in this file only.</summary>
    static byte[] ReadOrMakeKey(string path)
    {
        try
        {
            if (File.Exists(path) && File.ReadAllBytes(path) is { Length: 32 } key)
                return key;
            var made = RandomNumberGenerator.GetBytes(32);
            WholeFile.Write(path, made, isSecret: true);
            return made;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw StorageFault.Of(failure, path);
        }
    }

    sealed class NoLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellation) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellation) => Task.CompletedTask;
    }

    public async ValueTask DisposeAsync()
    {
        await ending.CancelAsync();
        await copies.DisposeAsync();
        await web.DisposeAsync();
        store.GiveRoomBack();
        store.KeepCopy();
        store.Dispose();
        folderLock.Dispose();
    }
}
