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
        JsonArray list when path != ".playerGameplayData.mapPinsData" => list.SelectMany(entry => GetValueLines(entry,
            $"{path} {(entry as JsonObject)?.FirstOrDefault(static member => member.Key.EndsWith("id", StringComparison.OrdinalIgnoreCase)).Value}")),
        JsonArray => [],
        _ => [$"{path}: {record}"],
    };

    static string[] GetValueLines(PlayerData player) => [.. GetValueLines(JsonSerializer.SerializeToNode(player, GameJson.Options))];

    protected void AssertDataMatchesServer()
    {
        RunSeconds(1);
        AssertSameLines(GetValueLines(Player), GetValueLines(ServerPlayer));
    }

    static void AssertSameLines(string[] gameLines, string[] serverLines) =>
        Assert.True(gameLines.ToHashSet().SetEquals(serverLines),
            string.Join('\n', gameLines.Except(serverLines).Append("but the server keeps").Concat(serverLines.Except(gameLines))));

    public override void Dispose()
    {
        string[] gameLines = [], serverLines = [];
        if (!changesOnlyClientData && !expectsErrors && !Proxy.HasCausedFault && IsCityIdle && !Player.isVisitingCity)
        {
            RunSeconds(1);
            (gameLines, serverLines) = (GetValueLines(Player), GetValueLines(ServerPlayer));
        }

        base.Dispose();
        AssertSameLines(gameLines, serverLines);
    }
}
