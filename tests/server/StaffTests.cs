namespace Tests.Server;

public sealed class StaffTests : ServerTest
{
    static readonly (string, string) key = (RequestHeaders.StaffKey, "staff");

    /// <summary>Name of a record that the server stores, but the game doesn't load with the player's data.</summary>
    const string watched = "WatchedAds";

    string player = "";
    string token = "";

    async Task<PlayerData> State() => GameJson.Read<PlayerData>((await SendRequest("GET", "player/game-state", null, Token(token))).Text)!;

    async Task Begin()
    {
        var identity = await SignIn("the credential of the player who needs help");
        (player, token) = (identity.userId, identity.token);
        await State();
    }

    [Fact]
    public async Task A_state_can_be_put_aside_and_brought_back()
    {
        await Begin();
        var before = await State();
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/backup-game-state", new { userId = player, tag = "before", desc = "x" }, key)).Status);
        Assert.Equal(200, (await SendRequest("PUT", "player/data", new { playerInfo = new { username = "Ada" } }, Token(token))).Status);

        await Restart();
        var backup = Assert.Single(
            GameJson.Read<GameStateSaveListData>((await SendRequest("GET", $"admin/tools/game-state-backups/{player}", null, key)).Text)!.backups);
        Assert.Equal(("before", 1, player), (backup.tag, backup.numControl, backup.userId));
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/restore-game-state", new { userId = player, backupId = backup.id }, key)).Status);
        Assert.Equal(GameJson.Write(before), GameJson.Write(await State()));

        Assert.Equal(200, (await SendRequest("DELETE", "admin/tools/delete-backup", new { userId = player, backupId = backup.id }, key)).Status);
        Assert.Equal(404, (await SendRequest("POST", "admin/tools/restore-game-state", new { userId = player, backupId = backup.id }, key)).Status);
    }

    [Fact]
    public async Task A_whole_state_can_be_read_and_written()
    {
        await Begin();
        var state = GameJson.Read<PlayerData>((await SendRequest("GET", $"admin/tools/full-game-state/{player}", null, key)).Text)!;
        state.playerWallet.sc = 12345;
        state.records![watched] = new WatchedAds { places = [new() { adControlId = "harbour" }] };
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/save-full-game-state", state, key)).Status);
        var written = await State();
        Assert.Equal(12345, written.playerWallet.sc);
        Assert.Contains("harbour", GameJson.Write(written.records![watched]));
    }

    [Fact]
    public async Task Only_the_staff_gets_in()
    {
        await Begin();
        foreach (var wrong in new[] { (RequestHeaders.StaffKey, ""), (RequestHeaders.StaffKey, "stafF"), Token(token) })
            Assert.Equal(401, (await SendRequest("GET", $"admin/tools/full-game-state/{player}", null, wrong)).Status);
        Assert.Equal(404, (await SendRequest("GET", "admin/tools/full-game-state/nobody", null, key)).Status);
    }
}
