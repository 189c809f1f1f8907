using System.Text.Json.Nodes;

namespace Tests.Game.City;

/// <summary>Checks at the end of each test that the player's data in the game is the same as on the server.</summary>
public abstract partial class CityGameTest
{
    /// <summary>Set this if the test changes data only in the game, because the comparison with the server would fail then.</summary>
    protected bool changesOnlyClientData;

    /// <summary>Fields that the comparison leaves out, because they only exist on this device, change with time alone, or aren't used by the game.</summary>
    static readonly HashSet<string> ignoredFields =
    [
        "otherCity", "otherSkins", "playerConfigs", "playerAnalyticsData", "playerLocalGameplayData",
        "playerTutorials", "records", "owedLevels", "serverTime", "lastSaveDateTime",
        "groupsAvailability", "productsAvailability", "bannersSeen", "lastPurchasedDate", "ENERGY",
        "nextWinEnergy", "energyTimerActive", "BUS_TICKET", "nextWinTicket", "nwValue", "auctionInvite",
    ];

    /// <summary>Returns a line of text for each value in a record, so that two records can be compared. The order of lists doesn't matter.</summary>
    static IEnumerable<string> GetValueLines(JsonNode? record, string path = "") => record switch
    {
        JsonObject node => node.Where(static member => !ignoredFields.Contains(member.Key))
            .SelectMany(member => GetValueLines(member.Value, $"{path}.{member.Key}")),
        JsonArray when path == ".playerGameplayData.mapPinsData" => [],
        JsonArray list => list.SelectMany(entry => GetValueLines(entry, $"{path} {GetId(entry)}")),
        _ => [$"{path}: {record}"],
    };

    /// <summary>Returns the value of an entry's first field whose name ends with "id". It tells the entries of a list apart, whatever their order is.</summary>
    static JsonNode? GetId(JsonNode? entry) =>
        (entry as JsonObject)?.FirstOrDefault(static member => member.Key.EndsWith("id", StringComparison.OrdinalIgnoreCase)).Value;

    static string[] GetValueLines(PlayerData player) => [.. GetValueLines(JsonSerializer.SerializeToNode(player, GameJson.Options))];

    protected void AssertDataMatchesServer()
    {
        RunSeconds(1);
        AssertSameLines(GetValueLines(Player), GetValueLines(ServerPlayer));
    }

    static void AssertSameLines(string[] gameLines, string[] serverLines)
    {
        var onlyInGame = gameLines.Except(serverLines);
        var onlyOnServer = serverLines.Except(gameLines);
        Assert.True(gameLines.ToHashSet().SetEquals(serverLines), string.Join('\n', [.. onlyInGame, "but the server keeps", .. onlyOnServer]));
    }

    /// <summary>Ends the test. Compares the player's data before, unless the test has changed it on purpose or ends outside the player's city.</summary>
    public override void Dispose()
    {
        var hasExpectedDifferences = changesOnlyClientData || expectsErrors || Proxy.HasCausedFault;
        var mustCompare = !hasExpectedDifferences && IsCityIdle && !Player.isVisitingCity;
        if (!mustCompare)
        {
            base.Dispose();
            return;
        }

        // reads the data while the game is still running
        RunSeconds(1);
        var gameLines = GetValueLines(Player);
        var serverLines = GetValueLines(ServerPlayer);

        // ends the game before the comparison, because a difference throws an exception
        base.Dispose();
        AssertSameLines(gameLines, serverLines);
    }
}
