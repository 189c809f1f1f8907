using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests two real players on the same server, who visit each other's cities.</summary>
public sealed class CityVisitTests : ServerTest
{
    static readonly (string, string) staffHeader = (RequestHeaderNames.StaffKey, "staff");

    [Fact]
    public async Task City_visit_shows_current_data_and_does_not_change_the_visited_player()
    {
        var players = new[] { await CreatePlayer("Ada", 12), await CreatePlayer("Bea", 20) };
        foreach (var (guest, host) in new[] { (players[0], players[1]), (players[1], players[0]) })
        {
            var before = await GetState(host);
            Assert.Contains(host.userId, (await SendAsPlayer<VisitPlayerListResponse>(guest, "GET", GetVisitPlayerList)).userIds);
            Assert.DoesNotContain(guest.userId, (await SendAsPlayer<VisitPlayerListResponse>(guest, "GET", GetVisitPlayerList)).userIds);
            var visit = (await SendAsPlayer<VisitCityResponse>(guest, "POST", PostVisitCity, new { playerId = host.userId })).cityVisit!;
            Assert.Equal((before.playerInfo.username, before.playerInfo.avatarIndex, before.playerStatus.GetTotalNetWorth()),
                (visit.username, visit.avatarIndex, visit.networth));
            Assert.Equal(GameJson.Serialize(before.playerCity.buildingsData), GameJson.Serialize(visit.playerCity.buildingsData));
            Assert.NotEmpty(visit.maintenancePoints);
            await SendAsPlayer<ResponsePostRepairVisitRoadMaintenance>(guest, "POST", PostRepairVisitRoadMaintenance,
                new { cityMaintenanceId = visit.maintenancePoints[0].id });
            Assert.Equal(GameJson.Serialize(before), GameJson.Serialize(await GetState(host)));
        }
    }

    async Task<SignInResponse> CreatePlayer(string playerName, int level)
    {
        var identity = await SignIn($"the credential, long enough, of {playerName}");
        await SendAsPlayer<PlayerData>(identity, "GET", GetPlayerGameState);
        var state = await GetState(identity);
        (state.playerInfo.username, state.playerStatus.level) = (playerName, level);
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/save-full-game-state", state, staffHeader)).Status);
        await SendAsPlayer<PlayerData>(identity, "GET", GetPlayerGameState);
        return identity;
    }

    async Task<PlayerData> GetState(SignInResponse identity) =>
        GameJson.Deserialize<PlayerData>((await SendRequest("GET", $"admin/tools/full-game-state/{identity.userId}", null, staffHeader)).Text)!;

    async Task<T> SendAsPlayer<T>(SignInResponse player, string method, EndpointType endpoint, object? body = null)
    {
        var (status, text) = await SendRequest(method, EndpointPaths.GetPath(endpoint)!, body, CreateTokenHeader(player.token));
        Assert.True(status == 200, text);
        return GameJson.Deserialize<T>(text)!;
    }
}
