using System.Text.Json.Nodes;

namespace Vantor.Server;

/// <summary>An answer as it leaves the server, and as it is kept for the case that its request comes again.</summary>
public sealed record Reply(int Status, byte[] Json)
{
    public static Reply Of(object answer) => new(StatusCodes.Status200OK,
        answer as byte[] ?? JsonSerializer.SerializeToUtf8Bytes(answer, answer.GetType(), GameJson.Options));

    public static Reply Of(Refusal refusal) => new(refusal.Status,
        JsonSerializer.SerializeToUtf8Bytes(new ServerProblem { code = refusal.Code, detail = refusal.Message }, GameJson.Options));

    /// <summary>The same answer when its request comes again: the client sets its clock by every answer.</summary>
    public Reply At(DateTime now)
    {
        const string time = nameof(GameResponseBase.serverTime);
        if (JsonNode.Parse(Json) is not JsonObject answer || answer[time] is null)
            return this;
        answer[time] = now;
        return this with { Json = JsonSerializer.SerializeToUtf8Bytes(answer, GameJson.Options) };
    }
}
