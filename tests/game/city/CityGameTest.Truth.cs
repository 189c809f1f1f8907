using System.Text.Json.Nodes;

namespace Tests.Game.City;

/// <summary>However a journey ends, the player sees what the server keeps.</summary>
public abstract partial class CityGameTest
{
    /// <summary>The test changes records that only the client has.</summary>
    protected bool pretends;

    /// <summary>What only this device knows, what time alone changes, and what the game never looks at.</summary>
    static readonly HashSet<string> own =
    [
        "otherCity", "otherSkins", "playerConfigs", "playerAnalyticsData", "playerLocalGameplayData", "playerTutorials", "records", "owedLevels", "serverTime", "lastSaveDateTime",
        "groupsAvailability", "productsAvailability", "bannersSeen", "lastPurchasedDate", "ENERGY", "nextWinEnergy", "energyTimerActive", "BUS_TICKET", "nextWinTicket", "nwValue", "auctionInvite",
    ];

    /// <summary>A line for each thing that a record says, wherever in its list it stands.</summary>
    static IEnumerable<string> Tell(JsonNode? record, string path = "") => record switch
    {
        JsonObject one => one.Where(static member => !own.Contains(member.Key)).SelectMany(member => Tell(member.Value, $"{path}.{member.Key}")),
        JsonArray list when path != ".playerGameplayData.mapPinsData" => list.SelectMany(entry => Tell(entry, $"{path} {(entry as JsonObject)?.FirstOrDefault(static member => member.Key.EndsWith("id", StringComparison.OrdinalIgnoreCase)).Value}")),
        JsonArray => [],
        _ => [$"{path}: {record}"],
    };

    static string[] Tell(PlayerData player) => [.. Tell(JsonSerializer.SerializeToNode(player, GameJson.Options))];

    protected void AssertServerAgrees()
    {
        Rest(60);
        Compare(Tell(Player), Tell(Server));
    }

    static void Compare(string[] seen, string[] kept) =>
        Assert.True(seen.ToHashSet().SetEquals(kept), string.Join('\n', seen.Except(kept).Append("but the server keeps").Concat(kept.Except(seen))));

    public override void Dispose()
    {
        string[] seen = [], kept = [];
        if (!pretends && !causesErrors && !Proxy.HasSpoilt && IsCityFree && !Player.isVisitingCity)
        {
            Rest(60);
            (seen, kept) = (Tell(Player), Tell(Server));
        }
        base.Dispose();
        Compare(seen, kept);
    }
}
