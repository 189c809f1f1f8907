using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Base class for tests in which the server stops while it handles a request. The repeated request must not act twice.</summary>
public abstract class ServerCrashTest : ServerTest
{
    static readonly (string, string) staffHeader = (RequestHeaderNames.StaffKey, "staff");

    const string credential = "the credential of one who is interrupted";

    (string, string) tokenHeader;
    int requestCount;

    /// <summary>Signs a new player in, and returns the player's data.</summary>
    protected async Task<PlayerData> SignInNewPlayer()
    {
        var identity = await SignIn(credential);
        tokenHeader = CreateTokenHeader(identity.token);
        await GetResponse<PlayerData>(GetPlayerGameState);
        return GameJson.Deserialize<PlayerData>((await SendRequest("GET", $"admin/tools/full-game-state/{identity.userId}", null, staffHeader)).Text)!;
    }

    /// <summary>Advances the clock and signs the player in again, because the old token may have expired.</summary>
    protected async Task PassTimeAndSignIn(TimeSpan time)
    {
        Clock.Advance(time);
        tokenHeader = CreateTokenHeader((await SignIn(credential)).token);
    }

    protected async Task SavePlayer(PlayerData player) =>
        Assert.Equal(200, (await SendRequest("POST", "admin/tools/save-full-game-state", player, staffHeader)).Status);

    protected async Task<T> GetResponse<T>(OperationPath operation, params (string, string)[] headers) =>
        GameJson.Deserialize<T>((await SendRequest("GET", operation.UrlPath, null, [tokenHeader, .. headers])).Text)!;

    /// <summary>Sends a request, restarts the server meanwhile, and sends the same request again. Returns the second response.</summary>
    protected async Task<T> SendWithServerCrash<T>(OperationPath operation, object body, string method = "POST")
    {
        requestCount++;
        var idHeader = (RequestHeaderNames.RequestId, $"{requestCount}");

        // the server stops while it handles the first request, and often before it can respond
        var firstRequest = SendRequest(method, operation.UrlPath, body, tokenHeader, idHeader);
        await RestartServer();
        try
        {
            await firstRequest;
        }
        catch (HttpRequestException)
        {
            // there is no response, which is what the test wants
        }

        // the same id tells the server that this is the same request
        var (status, text) = await SendRequest(method, operation.UrlPath, body, tokenHeader, idHeader);
        Assert.True(status == 200, text);
        return GameJson.Deserialize<T>(text)!;
    }
}
