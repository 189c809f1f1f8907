namespace Tests.Server;

public sealed class IdentityTests : ServerTest
{
    const string deviceCredential = "a device's credential, long and random";
    const string otherCredential = "another one, which is just as long";

    [Fact]
    public async Task Same_credential_always_signs_in_the_same_player()
    {
        var first = await SignIn(deviceCredential);
        Assert.Equal(Clock.GetUtcNow(), first.created);
        Clock.Advance(TimeSpan.FromMinutes(30));
        await RestartServer();
        var again = await SignIn(deviceCredential);
        Assert.Equal((first.userId, first.created), (again.userId, again.created));
        Assert.NotEqual(first.userId, (await SignIn(otherCredential)).userId);
        Assert.Contains(first.userId, (await SendRequest("GET", "kd-auth/v1/users/id", null, CreateTokenHeader(first.token))).Text);
    }

    [Fact]
    public async Task Requests_without_a_valid_token_are_refused()
    {
        var token = (await SignIn(deviceCredential)).token;
        Assert.Equal(200, (await SendRequest("GET", "configs", null, CreateTokenHeader(token), ("getConfig", "GameConfig"))).Status);
        var forged = token.Replace(token[..8], "00000000");
        foreach (var wrong in new[] { "", "x", "a.b.c", forged, token[..^2], token + "0" })
            Assert.Equal(401, (await SendRequest("GET", "configs", null, CreateTokenHeader(wrong))).Status);
        Clock.Advance(TimeSpan.FromHours(2));
        var (status, text) = await SendRequest("GET", "configs", null, CreateTokenHeader(token));
        Assert.Equal((401, """{"code":40100,"detail":"Sign in first"}"""), (status, text));
    }

    [Fact]
    public async Task An_account_can_be_linked_to_one_player_only()
    {
        const string account = "an account's credential, from the games service";
        var player = await SignIn(deviceCredential);
        Assert.Equal(200, (await SendRequest("POST", "identity/link", new SignInRequest { credential = account }, CreateTokenHeader(player.token))).Status);
        Assert.Equal(player.userId, (await SignIn(account)).userId);
        var stranger = await SignIn(otherCredential);
        Assert.Equal(409, (await SendRequest("POST", "identity/link", new SignInRequest { credential = account }, CreateTokenHeader(stranger.token))).Status);
        Assert.Equal(player.userId, (await SignIn(account)).userId);
    }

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
        var second = GameServer.Start(new ServerOptions { DataFolder = DataFolderPath, ContentFolder = Path.Combine(AppContext.BaseDirectory, "content") });
        await Assert.ThrowsAsync<StorageException>(() => second);
    }

    [Theory]
    [InlineData("POST", "identity/sign-in", "{\"credential\":\"short\"}", 409)]
    [InlineData("POST", "identity/sign-in", "nonsense", 400)]
    [InlineData("POST", "identity/sign-in", "", 400)]
    [InlineData("POST", "configs", "", 401)]
    public async Task Malformed_and_unauthenticated_requests_get_the_correct_error_status(string method, string path, string body, int expectedStatus) =>
        Assert.Equal(expectedStatus, (await SendRequest(method, path, body)).Status);
}
