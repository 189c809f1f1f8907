using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>A player whose server ends while it works for him.</summary>
public abstract class CrashTest : ServerTest
{
    static readonly (string, string) staff = (RequestHeaders.StaffKey, "staff");

    const string credential = "the credential of one who is interrupted";

    (string, string) token;
    int requests;

    /// <summary>Signs somebody in; ends with what he begins with.</summary>
    protected async Task<PlayerData> Begin()
    {
        var identity = await SignIn(credential);
        token = Token(identity.token);
        await Get<PlayerData>(GetPlayerGameState);
        return GameJson.Read<PlayerData>((await Ask("GET", $"admin/tools/full-game-state/{identity.userId}", null, staff)).Text)!;
    }

    /// <summary>Lets time pass, longer than a token is valid.</summary>
    protected async Task ComeBackAfter(TimeSpan time)
    {
        Clock.Advance(time);
        token = Token((await SignIn(credential)).token);
    }

    protected async Task Save(PlayerData player) => Assert.Equal(200, (await Ask("POST", "admin/tools/save-full-game-state", player, staff)).Status);

    protected async Task<T> Get<T>(OperationPath operation, params (string, string)[] headers) => GameJson.Read<T>((await Ask("GET", operation.Path, null, [token, .. headers])).Text)!;

    /// <summary>The server ends while it works on a request, and the game asks again.</summary>
    protected async Task<T> Interrupted<T>(string method, OperationPath operation, object body)
    {
        var id = (RequestHeaders.RequestId, $"{++requests}");
        var first = Ask(method, operation.Path, body, token, id);
        await Restart();
        try
        {
            await first;
        }
        catch (HttpRequestException)
        {
            // nobody answered
        }
        var (status, text) = await Ask(method, operation.Path, body, token, id);
        Assert.True(status == 200, text);
        return GameJson.Read<T>(text)!;
    }
}
