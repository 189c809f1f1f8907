using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests two real players on the same server, who visit each other's cities.</summary>
public sealed class CityVisitTests : ServerTest
{
    static readonly (string, string) staffHeader = (RequestHeaderNames.StaffKey, "staff");

    [Fact]
    public async Task City_visit_shows_current_data_and_does_not_change_the_visited_player()
    {
        var ada = await CreatePlayer("Ada", level: 12);
        var bea = await CreatePlayer("Bea", level: 20);
        await VisitCity(guest: ada, host: bea);
        await VisitCity(guest: bea, host: ada);
    }

    async Task VisitCity(SignInResponse guest, SignInResponse host)
    {
        var visitablePlayerIds = (await SendAsPlayer<VisitPlayerListResponse>(guest, "GET", GetVisitPlayerList)).userIds;
        Assert.Contains(host.userId, visitablePlayerIds);
        Assert.DoesNotContain(guest.userId, visitablePlayerIds); // players can't visit themselves

        // the guest sees the host's current name, net worth and buildings
        var hostBefore = await GetState(host);
        var visit = (await SendAsPlayer<VisitCityResponse>(guest, "POST", PostVisitCity, new { playerId = host.userId })).cityVisit!;
        Assert.Equal(hostBefore.playerInfo.username, visit.username);
        Assert.Equal(hostBefore.playerInfo.avatarIndex, visit.avatarIndex);
        Assert.Equal(hostBefore.playerStatus.GetTotalNetWorth(), visit.networth);
        Assert.Equal(GameJson.Serialize(hostBefore.playerCity.buildingsData), GameJson.Serialize(visit.playerCity.buildingsData));

        // removes trash from the host's road, which must not change the host's own city
        Assert.NotEmpty(visit.maintenancePoints);
        await SendAsPlayer<ResponsePostRepairVisitRoadMaintenance>(guest, "POST", PostRepairVisitRoadMaintenance,
            new { cityMaintenanceId = visit.maintenancePoints[0].id });
        Assert.Equal(GameJson.Serialize(hostBefore), GameJson.Serialize(await GetState(host)));
    }

    async Task<SignInResponse> CreatePlayer(string playerName, int level)
    {
        var identity = await SignIn($"the credential, long enough, of {playerName}");
        await SendAsPlayer<PlayerData>(identity, "GET", GetPlayerGameState); // creates the player
        var state = await GetState(identity);
        state.playerInfo.username = playerName;
        state.playerStatus.level = level;
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/save-full-game-state", state, staffHeader)).Status);

        // with the next request, the server publishes the new name and level for other players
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
