namespace Tests.Server;

public sealed class IdentityTests : ServerTest
{
    const string deviceCredential = "a device's credential, long and random";
    const string otherCredential = "another one, which is just as long";

    [Fact]
    public async Task Same_credential_always_signs_in_the_same_player()
    {
        var identity = await SignIn(deviceCredential);
        Assert.Equal(Clock.GetUtcNow(), identity.created);

        Clock.Advance(TimeSpan.FromMinutes(30));
        await RestartServer();
        var identityAfterRestart = await SignIn(deviceCredential);
        Assert.Equal(identity.userId, identityAfterRestart.userId);
        Assert.Equal(identity.created, identityAfterRestart.created);
        Assert.NotEqual(identity.userId, (await SignIn(otherCredential)).userId);

        // the old token is still valid, and belongs to the same player
        var (_, response) = await SendRequest("GET", "kd-auth/v1/users/id", body: null, CreateTokenHeader(identity.token));
        Assert.Contains(identity.userId, response);
    }

    [Fact]
    public async Task Requests_without_a_valid_token_are_refused()
    {
        // with a valid token, the server sends a section of its settings
        var token = (await SignIn(deviceCredential)).token;
        var sectionHeader = ("getConfig", "GameConfig");
        Assert.Equal(200, (await RequestSettings(token, sectionHeader)).Status);

        // these tokens are empty, meaningless, changed, too short or too long
        var forgedToken = token.Replace(token[..8], "00000000");
        foreach (var invalidToken in new[] { "", "x", "a.b.c", forgedToken, token[..^2], token + "0" })
            Assert.Equal(401, (await RequestSettings(invalidToken)).Status);

        // after two hours, the first token has expired
        Clock.Advance(TimeSpan.FromHours(2));
        var (status, text) = await RequestSettings(token);
        Assert.Equal(401, status);
        Assert.Equal("""{"code":40100,"detail":"Sign in first"}""", text);

        Task<(int Status, string Text)> RequestSettings(string userToken, params (string, string)[] otherHeaders) =>
            SendRequest("GET", "configs", null, [CreateTokenHeader(userToken), .. otherHeaders]);
    }

    [Fact]
    public async Task An_account_can_be_linked_to_one_player_only()
    {
        const string account = "an account's credential, from the games service";
        var player = await SignIn(deviceCredential);
        Assert.Equal(200, await LinkAccount(player));
        Assert.Equal(player.userId, (await SignIn(account)).userId);

        // another player can't take over the account
        var otherPlayer = await SignIn(otherCredential);
        Assert.Equal(409, await LinkAccount(otherPlayer));
        Assert.Equal(player.userId, (await SignIn(account)).userId);

        async Task<int> LinkAccount(SignInResponse identity) =>
            (await SendRequest("POST", "identity/link", new SignInRequest { credential = account }, CreateTokenHeader(identity.token))).Status;
    }

    /// <summary>The headers "host" and "origin" show that a web page has sent the request.</summary>
    [Theory]
    [InlineData("localhost", null, 200)]
    [InlineData("[::1]:80", null, 200)]
    [InlineData("vantor.example", null, 403)]
    [InlineData("127.0.0.1.vantor.example", null, 403)]
    [InlineData("localhost", "https://vantor.example", 403)]
    [InlineData("localhost", "null", 403)]
    public async Task Requests_from_web_pages_are_refused(string host, string? origin, int expectedStatus)
    {
        (string, string)[] headers = [("host", host), .. origin is null ? [] : new[] { ("origin", origin) }];
        Assert.Equal(expectedStatus, (await SendRequest("POST", "identity/sign-in", new SignInRequest { credential = deviceCredential }, headers)).Status);
    }

    [Fact]
    public void Identity_key_file_is_readable_only_by_its_owner()
    {
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(DataFolderPath, "identity.key")));
    }

    [Fact]
    public async Task Second_server_cannot_use_the_same_data_folder()
    {
        var options = new ServerOptions { DataFolder = DataFolderPath, ContentFolder = Path.Combine(AppContext.BaseDirectory, "content") };
        await Assert.ThrowsAsync<StorageException>(() => GameServer.Start(options));
    }

    [Theory]
    [InlineData("POST", "identity/sign-in", "{\"credential\":\"short\"}", 409)] // has fewer than 32 characters
    [InlineData("POST", "identity/sign-in", "nonsense", 400)] // isn't JSON
    [InlineData("POST", "identity/sign-in", "", 400)]
    [InlineData("POST", "configs", "", 401)] // needs a token
    public async Task Malformed_and_unauthenticated_requests_get_the_correct_error_status(string method, string path, string body, int expectedStatus) =>
        Assert.Equal(expectedStatus, (await SendRequest(method, path, body)).Status);
}
