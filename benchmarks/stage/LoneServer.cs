using System.Text;
using Microsoft.AspNetCore.Http;
using Vantor.Server;

namespace Vantor;

/// <summary>Answers the game's requests in the same process, without a network, for one player who owns everything.</summary>
public sealed class LoneServer : Component
{
    static readonly Lazy<Settings> settings = new(static () =>
    {
        var all = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        all.Prepare();
        return all;
    });

    readonly Listeners listeners = new();
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("lone-");
    readonly Dictionary<string, Operation> operations = Families.Create(settings.Value).SelectMany(static family => family.Operations).ToDictionary(static operation => operation.Path);

    /// <summary>Responses that are returned unchanged for an endpoint, in place of the real ones.</summary>
    public readonly Dictionary<EndpointType, string> fixedAnswers = [];

    Store store = null!;
    Player player = null!;

    /// <summary>Returns the server of a world, and creates it on first use.</summary>
    public static LoneServer Of(World world)
    {
        if (world.Scenes.Find<LoneServer>() is { } server)
            return server;
        var home = new SceneObject("lone server");
        home.KeepAcrossScenes();
        return home.Add<LoneServer>();
    }

    protected override void OnCreated()
    {
        store = new Store(Path.Combine(folder.FullName, "players.db"));
        player = new Player("ada", store, 7);
        var now = World.Clock.GetUtcNow().UtcDateTime;
        new NewPlayers(settings.Value, SampleProgress.Full).Begin(player, now);
        GameTimeController.SetServerCurrentTime(now);
        var data = Containers.Get<RuntimePlayerDataScriptable>().Data = GameJson.Read<PlayerData>(GameJson.Write(player.ReadAll(now)))!;
        data.playerCity.AdjustReferences(Containers.Get<DatabaseBuildingsScriptable>(), Containers.Get<DatabaseLotsScriptable>(), Containers.Get<DatabaseStatueBuildingsScriptable>());
        Containers.Get<DatabaseItemsScriptable>().AdjustItemsReferences(data.playerInventory.itemsData);
        Containers.Get<DatabaseAuctionsScriptable>().InitializeAuctionsReferences();
        listeners.Add<TriggerWebRequest>(request =>
        {
            var answer = fixedAnswers.GetValueOrDefault(request.endpoint) ?? Ask(request.endpoint, request.jsonBody, request.extraHeaders ?? []);
            request.prepare?.Invoke(answer);
            request.asyncReturn?.Invoke(new(answer, true, 200, ""));
        });
    }

    public string Ask(EndpointType endpoint, string body, IEnumerable<KeyValuePair<string, string>> headers)
    {
        var sent = new HeaderDictionary();
        foreach (var (name, value) in headers)
            sent[name] = value;
        return GameJson.Write(operations[EndpointPaths.Of(endpoint)!].Answer(player, new Call(sent, Encoding.UTF8.GetBytes(body), World.Clock.GetUtcNow().UtcDateTime)));
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        store.Dispose();
        folder.Delete(recursive: true);
    }
}
