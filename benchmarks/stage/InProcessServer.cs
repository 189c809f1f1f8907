using System.Text;
using Microsoft.AspNetCore.Http;
using Vantor.Server;

namespace Vantor;

/// <summary>Answers the game's requests in the same process, without a network, for one player who owns everything.</summary>
public sealed class InProcessServer : Component
{
    static readonly Lazy<Settings> settings = new(static () =>
    {
        var all = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        all.LoadAll();
        return all;
    });

    readonly Listeners listeners = new();
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("lone-");
    readonly Dictionary<string, ApiOperation> operations = EndpointPipeline.CreateEndpoints(settings.Value)
        .SelectMany(static feature => feature.Operations).ToDictionary(static operation => operation.Path);

    /// <summary>Responses that are returned for an endpoint instead of the real ones.</summary>
    public readonly Dictionary<EndpointType, string> FixedResponses = [];

    GameDatabase database = null!;
    Player player = null!;

    /// <summary>Returns the server of a world. The first call creates it.</summary>
    public static InProcessServer GetOrCreate(World world)
    {
        if (world.Scenes.Find<InProcessServer>() is { } server)
            return server;

        var serverObject = new SceneObject("lone server");
        serverObject.KeepAcrossScenes();
        return serverObject.Add<InProcessServer>();
    }

    protected override void OnCreated()
    {
        database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        player = new Player("ada", database, seed: 7);
        var now = World.Clock.GetUtcNow().UtcDateTime;
        new NewPlayerFactory(settings.Value, SamplePlayerProgress.Full).CreatePlayerIfMissing(player, now);
        GameTimeController.SetServerCurrentTime(now);
        LoadPlayerIntoGame(now);
        listeners.Add<TriggerWebRequest>(AnswerRequest);
    }

    /// <summary>Gives the game a copy of the player's data, as if the game had received it from a server.</summary>
    void LoadPlayerIntoGame(DateTime now)
    {
        var data = GameJson.Deserialize<PlayerData>(GameJson.Serialize(player.ReadMainRecords(now)))!;
        GameData.Get<RuntimePlayerDataScriptable>().Data = data;
        data.playerCity.LinkToSettings(GameData.Get<DatabaseBuildingsScriptable>(), GameData.Get<DatabaseLotsScriptable>(),
            GameData.Get<DatabaseStatueBuildingsScriptable>());
        GameData.Items.AdjustItemsReferences(data.playerInventory.itemsData);
        GameData.Get<DatabaseAuctionsScriptable>().InitializeAuctionsReferences();
    }

    void AnswerRequest(TriggerWebRequest request)
    {
        var response = FixedResponses.GetValueOrDefault(request.endpoint)
            ?? SendRequest(request.endpoint, request.jsonBody, request.extraHeaders ?? []);
        request.readResponse?.Invoke(response);
        request.asyncReturn?.Invoke(new(response, true, 200, ""));
    }

    /// <summary>Runs the server's operation for an endpoint, and returns its response as JSON.</summary>
    public string SendRequest(EndpointType endpoint, string body, IEnumerable<KeyValuePair<string, string>> headers)
    {
        var headerDictionary = new HeaderDictionary();
        foreach (var (name, value) in headers)
            headerDictionary[name] = value;

        var operation = operations[EndpointPaths.GetPath(endpoint)!];
        var request = new ApiRequest(headerDictionary, Encoding.UTF8.GetBytes(body), World.Clock.GetUtcNow().UtcDateTime);
        return GameJson.Serialize(operation.Handler(player, request));
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        database.Dispose();
        folder.Delete(recursive: true);
    }
}
