using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests two real players on the same server, who visit each other's cities.</summary>
public sealed class GuestTests : ServerTest
{
    static readonly (string, string) staff = (RequestHeaders.StaffKey, "staff");

    [Fact]
    public async Task Two_players_visit_each_other_and_change_nothing_there()
    {
        var players = new[] { await Begin("Ada", 12), await Begin("Bea", 20) };
        foreach (var (guest, host) in new[] { (players[0], players[1]), (players[1], players[0]) })
        {
            var before = await StateOf(host);
            Assert.Contains(host.userId, (await Ask<VisitPlayerListResponse>(guest, "GET", GetVisitPlayerList)).userIds);
            Assert.DoesNotContain(guest.userId, (await Ask<VisitPlayerListResponse>(guest, "GET", GetVisitPlayerList)).userIds);
            var visit = (await Ask<VisitCityResponse>(guest, "POST", PostVisitCity, new { playerId = host.userId })).cityVisit!;
            Assert.Equal((before.playerInfo.username, before.playerInfo.avatarIndex, before.playerStatus.GetTotalNetWorth()),
                (visit.username, visit.avatarIndex, visit.networth));
            Assert.Equal(GameJson.Write(before.playerCity.buildingsData), GameJson.Write(visit.playerCity.buildingsData));
            Assert.NotEmpty(visit.maintenancePoints);
            await Ask<ResponsePostRepairVisitRoadMaintenance>(guest, "POST", PostRepairVisitRoadMaintenance,
                new { cityMaintenanceId = visit.maintenancePoints[0].id });
            Assert.Equal(GameJson.Write(before), GameJson.Write(await StateOf(host)));
        }
    }

    async Task<IdentityResponse> Begin(string playerName, int level)
    {
        var identity = await SignIn($"the credential, long enough, of {playerName}");
        await Ask<PlayerData>(identity, "GET", GetPlayerGameState);
        var state = await StateOf(identity);
        (state.playerInfo.username, state.playerStatus.level) = (playerName, level);
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/save-full-game-state", state, staff)).Status);
        await Ask<PlayerData>(identity, "GET", GetPlayerGameState);
        return identity;
    }

    async Task<PlayerData> StateOf(IdentityResponse identity) =>
        GameJson.Read<PlayerData>((await SendRequest("GET", $"admin/tools/full-game-state/{identity.userId}", null, staff)).Text)!;

    async Task<T> Ask<T>(IdentityResponse player, string method, EndpointType endpoint, object? body = null)
    {
        var (status, text) = await SendRequest(method, EndpointPaths.GetPath(endpoint)!, body, Token(player.token));
        Assert.True(status == 200, text);
        return GameJson.Read<T>(text)!;
    }
}
