namespace Tests.Server;

/// <summary>Base class for tests with a real HTTP server in this process, which has its own clock and a temporary data folder.</summary>
public abstract class ServerTest : IAsyncLifetime
{
    readonly HttpClient client = new();
    GameServer server = null!;

    protected ManualClock Clock { get; } = new();
    protected string DataFolderPath { get; } = Directory.CreateTempSubdirectory("server-").FullName;

    /// <summary>How far new players have come in the game when they start.</summary>
    protected virtual SamplePlayerProgress NewPlayerProgress => SamplePlayerProgress.New;

    public async ValueTask InitializeAsync() => server = await GameServer.Start(new ServerOptions
    {
        DataFolder = DataFolderPath,
        ContentFolder = Path.Combine(AppContext.BaseDirectory, "content"),
        Clock = Clock,
        RandomSeed = 1,
        StaffKey = "staff",
        NewPlayerProgress = NewPlayerProgress,
    });

    public async ValueTask DisposeAsync()
    {
        await server.DisposeAsync();
        client.Dispose();
        Directory.Delete(DataFolderPath, recursive: true);
    }

    protected async Task RestartServer()
    {
        await server.DisposeAsync();
        await InitializeAsync();
    }

    /// <summary>Sends a request to the server. Returns the status code and the text of the response.</summary>
    /// <param name="body">A text that is sent as it is, an object that is sent as JSON, or null for a request without a body.</param>
    protected async Task<(int Status, string Text)> SendRequest(string method, string path, object? body, params (string, string)[] headers)
    {
        using var request = new HttpRequestMessage(new HttpMethod(method), new Uri(server.Address, path));
        if (body is not null)
            request.Content = new StringContent(body as string ?? GameJson.Serialize(body), Encoding.UTF8, "application/json");
        foreach (var (name, value) in headers)
            request.Headers.TryAddWithoutValidation(name, value);
        using var response = await client.SendAsync(request);
        return ((int)response.StatusCode, await response.Content.ReadAsStringAsync());
    }

    protected async Task<SignInResponse> SignIn(string credential)
    {
        var (status, text) = await SendRequest("POST", "identity/sign-in", new SignInRequest { credential = credential });
        Assert.Equal(200, status);
        return GameJson.Deserialize<SignInResponse>(text)!;
    }

    protected static (string, string) CreateTokenHeader(string token) => (RequestHeaderNames.UserToken, token);
}
