namespace Tests.Server;

public sealed class StaffTests : ServerTest
{
    static readonly (string, string) staffHeader = (RequestHeaderNames.StaffKey, "staff");

    /// <summary>Name of a record that the server stores, but the game doesn't load with the player's data.</summary>
    const string watchedAdsRecord = "WatchedAds";

    string playerId = "";
    string token = "";

    async Task<PlayerData> GetState() =>
        GameJson.Deserialize<PlayerData>((await SendRequest("GET", "player/game-state", null, CreateTokenHeader(token))).Text)!;

    async Task SignInPlayer()
    {
        var identity = await SignIn("the credential of the player who needs help");
        playerId = identity.userId;
        token = identity.token;
        await GetState(); // creates the player
    }

    /// <summary>Sends a request of the staff, checks its status, and returns the text of the response.</summary>
    async Task<string> SendAsStaff(string method, string operation, object? body = null, int expectedStatus = 200)
    {
        var (status, text) = await SendRequest(method, $"admin/tools/{operation}", body, staffHeader);
        Assert.True(status == expectedStatus, text);
        return text;
    }

    [Fact]
    public async Task Staff_can_back_up_and_restore_the_state_of_a_player()
    {
        await SignInPlayer();
        var stateBefore = await GetState();
        await SendAsStaff("POST", "backup-game-state", new { userId = playerId, tag = "before", desc = "x" });

        // after the backup, the player chooses a name
        var newName = new { playerInfo = new { username = "Ada" } };
        Assert.Equal(200, (await SendRequest("PUT", "player/data", newName, CreateTokenHeader(token))).Status);

        // the backup must still be listed after a restart; it is the player's first one, so it has the number 1
        await RestartServer();
        var backups = GameJson.Deserialize<GameStateSaveListData>(await SendAsStaff("GET", $"game-state-backups/{playerId}"))!.backups;
        var backup = Assert.Single(backups);
        Assert.Equal("before", backup.tag);
        Assert.Equal(1, backup.numControl);
        Assert.Equal(playerId, backup.userId);

        // restores the backup, after which the player must have no name again
        var backupRequest = new { userId = playerId, backupId = backup.id };
        await SendAsStaff("POST", "restore-game-state", backupRequest);
        Assert.Equal(GameJson.Serialize(stateBefore), GameJson.Serialize(await GetState()));

        // a deleted backup can't be restored
        await SendAsStaff("DELETE", "delete-backup", backupRequest);
        await SendAsStaff("POST", "restore-game-state", backupRequest, expectedStatus: 404);
    }

    [Fact]
    public async Task Staff_can_read_and_replace_the_full_state_of_a_player()
    {
        await SignInPlayer();
        var state = GameJson.Deserialize<PlayerData>(await SendAsStaff("GET", $"full-game-state/{playerId}"))!;
        state.playerWallet.Coins = 12345;
        state.records![watchedAdsRecord] = new WatchedAdsRecord { places = [new() { adControlId = "harbour" }] };
        await SendAsStaff("POST", "save-full-game-state", state);

        // the player sees the new values
        var savedState = await GetState();
        Assert.Equal(12345, savedState.playerWallet.Coins);
        Assert.Contains("harbour", GameJson.Serialize(savedState.records![watchedAdsRecord]));
    }

    [Fact]
    public async Task Admin_requests_require_the_staff_key()
    {
        // neither an empty nor a wrong key is enough, nor is the token of a player
        await SignInPlayer();
        await AssertUnauthorized((RequestHeaderNames.StaffKey, ""));
        await AssertUnauthorized((RequestHeaderNames.StaffKey, "stafF"));
        await AssertUnauthorized(CreateTokenHeader(token));

        // with the right key, the server says that there is no such player
        await SendAsStaff("GET", "full-game-state/nobody", expectedStatus: 404);

        async Task AssertUnauthorized((string, string) header) =>
            Assert.Equal(401, (await SendRequest("GET", $"admin/tools/full-game-state/{playerId}", null, header)).Status);
    }
}
