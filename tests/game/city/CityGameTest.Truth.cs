using System.Text.Json.Nodes;

namespace Tests.Game.City;

/// <summary>Checks at the end of each test that the game's data matches the server's.</summary>
public abstract partial class CityGameTest
{
    /// <summary>True if the test changes data only in the game, so that it differs from the server's.</summary>
    protected bool changesOnlyGameData;

    /// <summary>Fields that aren't compared: they exist only on this device, change with time alone, or aren't used by the game.</summary>
    static readonly HashSet<string> ignoredFields =
    [
        "otherCity", "otherSkins", "playerConfigs", "playerAnalyticsData", "playerLocalGameplayData",
        "playerTutorials", "records", "owedLevels", "serverTime", "lastSaveDateTime",
        "groupsAvailability", "productsAvailability", "bannersSeen", "lastPurchasedDate", "ENERGY",
        "nextWinEnergy", "energyTimerActive", "BUS_TICKET", "nextWinTicket", "nwValue", "auctionInvite",
    ];

    /// <summary>Returns one line for each value of a record. The order of lists doesn't matter.</summary>
    static IEnumerable<string> GetValueLines(JsonNode? record, string path = "") => record switch
    {
        JsonObject one => one.Where(static member => !ignoredFields.Contains(member.Key))
            .SelectMany(member => GetValueLines(member.Value, $"{path}.{member.Key}")),
        JsonArray list when path != ".playerGameplayData.mapPinsData" => list.SelectMany(entry => GetValueLines(entry,
            $"{path} {(entry as JsonObject)?.FirstOrDefault(static member => member.Key.EndsWith("id", StringComparison.OrdinalIgnoreCase)).Value}")),
        JsonArray => [],
        _ => [$"{path}: {record}"],
    };

    static string[] GetValueLines(PlayerData player) => [.. GetValueLines(JsonSerializer.SerializeToNode(player, GameJson.Options))];

    protected void AssertServerAgrees()
    {
        RunSteps(60);
        Compare(GetValueLines(Player), GetValueLines(ServerPlayer));
    }

    static void Compare(string[] seen, string[] kept) =>
        Assert.True(seen.ToHashSet().SetEquals(kept), string.Join('\n', seen.Except(kept).Append("but the server keeps").Concat(kept.Except(seen))));

    public override void Dispose()
    {
        string[] seen = [], kept = [];
        if (!changesOnlyGameData && !expectsErrors && !Proxy.HasCausedFault && IsCityFree && !Player.isVisitingCity)
        {
            RunSteps(60);
            (seen, kept) = (GetValueLines(Player), GetValueLines(ServerPlayer));
        }
        base.Dispose();
        Compare(seen, kept);
    }
}
