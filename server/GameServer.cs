using System.Net;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>A running game server; it ends when it is disposed of, and loses nothing when it is killed.</summary>
public sealed class GameServer : IAsyncDisposable
{
    readonly WebApplication web;
    readonly Store store;

    GameServer(WebApplication web, Store store) => (this.web, this.store) = (web, store);

    /// <summary>Where it answers; ends with a slash.</summary>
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
        var web = builder.Build();

        Directory.CreateDirectory(options.DataFolder);
        var store = new Store(Path.Combine(options.DataFolder, "players.db"));
        try
        {
            var settings = new Settings(options.ContentFolder);
            var tokens = new Tokens(ReadOrMakeKey(Path.Combine(options.DataFolder, "identity.key")));
            var players = new Players(store, new NewPlayers(settings), new Refills(settings));
            var gate = new Gate(options, tokens, players, new Identities(store, tokens), Families.Create(settings, hasStaff: options.StaffKey.Length > 0));
            web.Run(gate.Answer);
            await web.StartAsync();
            _ = Task.Run(settings.Prepare);
            return new GameServer(web, store);
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    /// <summary>The key is random, made once, and never leaves this file.</summary>
    static byte[] ReadOrMakeKey(string path)
    {
        if (File.Exists(path) && File.ReadAllBytes(path) is { Length: 32 } key)
            return key;
        var made = RandomNumberGenerator.GetBytes(32);
        WholeFile.Write(path, made, isSecret: true);
        return made;
    }

    public async ValueTask DisposeAsync()
    {
        await web.DisposeAsync();
        store.Dispose();
    }
}
