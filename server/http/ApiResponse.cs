using System.Text.Json.Nodes;

namespace Vantor.Server;

/// <summary>An HTTP answer. It is also saved, in case the client repeats its request.</summary>
public sealed record ApiResponse(int Status, byte[] Json)
{
    public static ApiResponse From(object answer) => new(StatusCodes.Status200OK,
        answer as byte[] ?? JsonSerializer.SerializeToUtf8Bytes(answer, answer.GetType(), GameJson.Options));

    public static ApiResponse From(ApiException refusal) => new(refusal.Status,
        JsonSerializer.SerializeToUtf8Bytes(new ServerError { code = refusal.Code, detail = refusal.Message }, GameJson.Options));

    /// <summary>Returns a copy with a new server time, for a repeated request. The client sets its clock by each answer.</summary>
    public ApiResponse WithServerTime(DateTime now)
    {
        const string time = nameof(GameResponseBase.serverTime);
        if (JsonNode.Parse(Json) is not JsonObject answer || answer[time] is null)
            return this;
        answer[time] = now;
        return this with { Json = JsonSerializer.SerializeToUtf8Bytes(answer, GameJson.Options) };
    }
}
