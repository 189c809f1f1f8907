using System.Text.Json.Nodes;

namespace Vantor.Server;

/// <summary>An HTTP response. It is also saved, in case the client repeats its request.</summary>
public sealed record ApiResponse(int HttpStatus, byte[] Json)
{
    public static ApiResponse CreateFrom(object content) => new(StatusCodes.Status200OK,
        content as byte[] ?? JsonSerializer.SerializeToUtf8Bytes(content, content.GetType(), GameJson.Options));

    public static ApiResponse CreateFrom(ApiException refusal) => new(refusal.HttpStatus,
        JsonSerializer.SerializeToUtf8Bytes(new ServerError { code = refusal.ErrorCode, detail = refusal.Message }, GameJson.Options));

    /// <summary>Returns a copy with a new server time, for a repeated request. The client sets its clock by the time in each response.</summary>
    public ApiResponse WithServerTime(DateTime now)
    {
        const string time = nameof(GameResponseBase.serverTime);
        if (JsonNode.Parse(Json) is not JsonObject content || content[time] is null)
            return this;

        content[time] = now;
        return this with { Json = JsonSerializer.SerializeToUtf8Bytes(content, GameJson.Options) };
    }
}
