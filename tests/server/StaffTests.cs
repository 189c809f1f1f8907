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
        (playerId, token) = (identity.userId, identity.token);
        await GetState();
    }

    [Fact]
    public async Task Staff_can_back_up_and_restore_the_state_of_a_player()
    {
        await SignInPlayer();
        var before = await GetState();
        Assert.Equal(200,
            (await SendRequest("POST", "admin/tools/backup-game-state", new { userId = playerId, tag = "before", desc = "x" }, staffHeader)).Status);
        Assert.Equal(200, (await SendRequest("PUT", "player/data", new { playerInfo = new { username = "Ada" } }, CreateTokenHeader(token))).Status);

        await RestartServer();
        var backup = Assert.Single(
            GameJson.Deserialize<GameStateSaveListData>(
                (await SendRequest("GET", $"admin/tools/game-state-backups/{playerId}", null, staffHeader)).Text)!.backups);
        Assert.Equal(("before", 1, playerId), (backup.tag, backup.numControl, backup.userId));
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/restore-game-state", new { userId = playerId, backupId = backup.id }, staffHeader)).Status);
        Assert.Equal(GameJson.Serialize(before), GameJson.Serialize(await GetState()));

        Assert.Equal(200, (await SendRequest("DELETE", "admin/tools/delete-backup", new { userId = playerId, backupId = backup.id }, staffHeader)).Status);
        Assert.Equal(404, (await SendRequest("POST", "admin/tools/restore-game-state", new { userId = playerId, backupId = backup.id }, staffHeader)).Status);
    }

    [Fact]
    public async Task Staff_can_read_and_replace_the_full_state_of_a_player()
    {
        await SignInPlayer();
        var state = GameJson.Deserialize<PlayerData>((await SendRequest("GET", $"admin/tools/full-game-state/{playerId}", null, staffHeader)).Text)!;
        state.playerWallet.sc = 12345;
        state.records![watchedAdsRecord] = new WatchedAdsRecord { places = [new() { adControlId = "harbour" }] };
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/save-full-game-state", state, staffHeader)).Status);
        var written = await GetState();
        Assert.Equal(12345, written.playerWallet.sc);
        Assert.Contains("harbour", GameJson.Serialize(written.records![watchedAdsRecord]));
    }

    [Fact]
    public async Task Admin_requests_require_the_staff_key()
    {
        await SignInPlayer();
        foreach (var wrong in new[] { (RequestHeaderNames.StaffKey, ""), (RequestHeaderNames.StaffKey, "stafF"), CreateTokenHeader(token) })
            Assert.Equal(401, (await SendRequest("GET", $"admin/tools/full-game-state/{playerId}", null, wrong)).Status);
        Assert.Equal(404, (await SendRequest("GET", "admin/tools/full-game-state/nobody", null, staffHeader)).Status);
    }
}
