using System.Text.Json.Nodes;

namespace Vantor.Server;

/// <summary>An HTTP response. It is also saved, in case the client repeats its request.</summary>
public sealed record ApiResponse(int HttpStatus, byte[] Json)
{
    /// <summary>Creates the response to a successful request.</summary>
    /// <param name="content">An object that is converted to JSON, or the bytes of complete JSON.</param>
    public static ApiResponse CreateFrom(object content)
    {
        var json = content as byte[] ?? JsonSerializer.SerializeToUtf8Bytes(content, content.GetType(), GameJson.Options);
        return new(StatusCodes.Status200OK, json);
    }

    /// <summary>Creates the response to a refused request.</summary>
    public static ApiResponse CreateFrom(ApiException refusal)
    {
        var error = new ServerError { code = refusal.ErrorCode, detail = refusal.Message };
        return new(refusal.HttpStatus, JsonSerializer.SerializeToUtf8Bytes(error, GameJson.Options));
    }

    /// <summary>Returns a copy with a new server time, for a repeated request. The client sets its clock by the time in each response.</summary>
    public ApiResponse WithServerTime(DateTime now)
    {
        const string timeField = nameof(GameResponseBase.serverTime);
        var content = JsonNode.Parse(Json) as JsonObject;
        if (content?[timeField] is null)
            return this;

        content[timeField] = now;
        return this with { Json = JsonSerializer.SerializeToUtf8Bytes(content, GameJson.Options) };
    }
}
