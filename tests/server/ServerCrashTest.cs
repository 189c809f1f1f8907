using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Base class for tests in which the server stops while it handles a player's request.</summary>
public abstract class ServerCrashTest : ServerTest
{
    static readonly (string, string) staff = (RequestHeaders.StaffKey, "staff");

    const string credential = "the credential of one who is interrupted";

    (string, string) token;
    int requests;

    /// <summary>Signs a new player in, and returns the initial game state.</summary>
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

    /// <summary>Restarts the server while it handles a request, then sends the same request again and returns its response.</summary>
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
            // the server stopped before it responded
        }
        var (status, text) = await SendRequest(method, operation.Path, body, token, id);
        Assert.True(status == 200, text);
        return GameJson.Read<T>(text)!;
    }
}
