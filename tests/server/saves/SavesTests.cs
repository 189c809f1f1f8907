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
        var credential = StoredPlayers.UnpackDatabase(saveName, folder);
        var identity = await SignIn(credential);
        Assert.False(identity.isFromCopy, "the server has replaced the database with a backup");

        using var database = new GameDatabase(Path.Combine(folder, "players.db"));
        var rows = new Player(identity.userId, database).ReadRows();

        // rows with an id are the player's items, each of which has a row of its own
        Assert.Contains(rows, static row => row.Block == "PlayerInventoryData" && row.Id.Length > 0);
        Assert.All(rows, AssertKeepsValues);
    }

    /// <summary>Reads a stored row into the current classes, and checks that all its values are still there afterwards.</summary>
    static void AssertKeepsValues(DatabaseRow row)
    {
        var type = GetStoredType(row);
        var currentRecord = JsonSerializer.Deserialize(row.Json, type, GameJson.Options);
        var currentValues = FindValues(JsonSerializer.SerializeToNode(currentRecord, type, GameJson.Options)).CountBy(static value => value).ToDictionary();
        foreach (var (value, count) in FindValues(JsonNode.Parse(row.Json)).CountBy(static value => value))
            Assert.True(currentValues.GetValueOrDefault(value) >= count, $"{row.Block} {row.Id} has lost {value}");
    }

    /// <summary>Returns the type of the object that a row contains: a whole record of the player, or one entry of a list in this record.</summary>
    static Type GetStoredType(DatabaseRow row)
    {
        var recordType = StoredRecordTypes.PlayerRecordTypes.Single(type => StoredRecordTypes.GetStoredName(type) == row.Block);
        var isListEntry = row.Id.Length > 0;
        if (!isListEntry)
            return recordType;

        // a record has at most one list whose entries are stored in rows of their own
        var list = recordType.GetFields().Single(static field => field.IsDefined(typeof(StoredInSeparateRowsAttribute), inherit: false));
        var entryType = list.FieldType.GetGenericArguments()[0];
        return entryType;
    }

    /// <summary>Starts a server with the unpacked database, signs the player in, and stops the server.</summary>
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
