using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Base class for tests in which the server stops while it handles a request. The repeated request must not act twice.</summary>
public abstract class ServerCrashTest : ServerTest
{
    static readonly (string, string) staff = (RequestHeaders.StaffKey, "staff");

    const string credential = "the credential of one who is interrupted";

    (string, string) token;
    int requests;

    /// <summary>Signs a new player in, and returns the player's data.</summary>
    protected async Task<PlayerData> SignInNewPlayer()
    {
        var identity = await SignIn(credential);
        token = Token(identity.token);
        await Get<PlayerData>(GetPlayerGameState);
        return GameJson.Read<PlayerData>((await SendRequest("GET", $"admin/tools/full-game-state/{identity.userId}", null, staff)).Text)!;
    }

    /// <summary>Advances the clock and signs the player in again, because the old token may have expired.</summary>
    protected async Task PassTimeAndSignIn(TimeSpan time)
    {
        Clock.Advance(time);
        token = Token((await SignIn(credential)).token);
    }

    protected async Task Save(PlayerData player) => Assert.Equal(200, (await SendRequest("POST", "admin/tools/save-full-game-state", player, staff)).Status);

    protected async Task<T> Get<T>(OperationPath operation, params (string, string)[] headers) =>
        GameJson.Read<T>((await SendRequest("GET", operation.Path, null, [token, .. headers])).Text)!;

    /// <summary>Sends a request, restarts the server meanwhile, and sends the same request again. Returns the second response.</summary>
    protected async Task<T> SendWithServerCrash<T>(string method, OperationPath operation, object body)
    {
        var id = (RequestHeaders.RequestId, $"{++requests}");
        var first = SendRequest(method, operation.Path, body, token, id);
        await Restart();
        try
        {
            await first;
        }
        catch (HttpRequestException)
        {
            // the server stopped before it could respond, which is what the test wants
        }
        var (status, text) = await SendRequest(method, operation.Path, body, token, id);
        Assert.True(status == 200, text);
        return GameJson.Read<T>(text)!;
    }
}
