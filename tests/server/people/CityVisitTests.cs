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
        await VisitAndCheckCity(guest: ada, host: bea);
        await VisitAndCheckCity(guest: bea, host: ada);
    }

    /// <summary>Lets a player visit another player's city, and checks that the guest sees its current state, but can't change it.</summary>
    async Task VisitAndCheckCity(SignInResponse guest, SignInResponse host)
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

        // the guest removes trash from a road there, which changes nothing for the host
        Assert.NotEmpty(visit.maintenancePoints);
        await SendAsPlayer<ResponsePostRepairVisitRoadMaintenance>(guest, "POST", PostRepairVisitRoadMaintenance,
            new { cityMaintenanceId = visit.maintenancePoints[0].id });
        Assert.Equal(GameJson.Serialize(hostBefore), GameJson.Serialize(await GetState(host)));
    }

    async Task<SignInResponse> CreatePlayer(string playerName, int level)
    {
        // the server creates the player with the first request after the sign-in
        var identity = await SignIn($"the credential, long enough, of {playerName}");
        await SendAsPlayer<PlayerData>(identity, "GET", GetPlayerGameState);

        // gives the player this name and level
        var state = await GetState(identity);
        state.playerInfo.username = playerName;
        state.playerStatus.level = level;
        var (status, _) = await SendRequest("POST", "admin/tools/save-full-game-state", state, staffHeader);
        Assert.Equal(200, status);

        // with the next request, the server shows the new name and level to other players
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
