using System.Text.Json.Nodes;

namespace Tests.Server;

/// <summary>Tests databases that earlier versions of the game have written, for players at several levels. Nothing may get lost.</summary>
public sealed class SavesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("saves-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [MemberData(nameof(StoredPlayers.SaveNames), MemberType = typeof(StoredPlayers))]
    public async Task Player_data_from_earlier_versions_loads_without_losing_values(string saveName)
    {
        var identity = await SignIn(StoredPlayers.UnpackDatabase(saveName, folder));
        Assert.False(identity.isFromCopy);
        using var store = new GameDatabase(Path.Combine(folder, "players.db"));
        var types = StoredRecordTypes.PlayerRecordTypes.ToDictionary(StoredRecordTypes.GetStoredName);
        var rows = new Player(identity.userId, store).ReadRows();
        Assert.Contains(rows, static row => row.Block == "PlayerInventoryData" && row.Id.Length > 0);
        Assert.All(rows, row =>
        {
            var type = types[row.Block];
            if (row.Id.Length > 0)
                type = type.GetFields().Single(static field => field.IsDefined(typeof(StoredInSeparateRowsAttribute), inherit: false)).FieldType
                    .GetGenericArguments()[0];
            var today = JsonSerializer.SerializeToNode(JsonSerializer.Deserialize(row.Json, type, GameJson.Options), type, GameJson.Options);
            var currentValues = FindValues(today).CountBy(static value => value).ToDictionary();
            foreach (var (value, count) in FindValues(JsonNode.Parse(row.Json)).CountBy(static value => value))
                Assert.True(currentValues.GetValueOrDefault(value) >= count, $"{row.Block} {row.Id} has lost {value}");
        });
    }

    async Task<SignInResponse> SignIn(string credential)
    {
        await using var server = await GameServer.Start(
            new ServerOptions { DataFolder = folder, ContentFolder = Path.Combine(AppContext.BaseDirectory, "content") });
        using var client = new HttpClient();
        using var request = new StringContent(GameJson.Serialize(new SignInRequest { credential = credential, isReturning = true }));
        using var response = await client.PostAsync(new Uri(server.Address, "identity/sign-in"), request);
        return GameJson.Deserialize<SignInResponse>(await response.Content.ReadAsStringAsync())!;
    }

    /// <summary>Returns all values in a JSON tree, except for those that are empty or zero.</summary>
    static IEnumerable<string> FindValues(JsonNode? node) => node switch
    {
        JsonObject members => members.SelectMany(static member => FindValues(member.Value)),
        JsonArray entries => entries.SelectMany(FindValues),
        _ => node?.ToJsonString() is { } value and not ("0" or "false" or "\"\"") ? [value] : [],
    };
}
