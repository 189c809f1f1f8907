using System.Net;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Receives all HTTP requests. Identifies the player, runs the requested operation, and writes the answer or an error.</summary>
public sealed class RequestRouter(ServerOptions options, TokenService tokens, OperationRunner players,
    SignInService identities, Func<IEnumerable<FeatureEndpoints>> createFamilies)
{
    public const int MaxBodySize = 4 * 1024 * 1024;

    /// <summary>All operations by HTTP method and path. Created at the first use, because that reads all settings.</summary>
    readonly Lazy<Dictionary<(string Verb, string Path), Operation>> operations = new(() => (players.Endpoints = [.. createFamilies()])
        .SelectMany(static family => family.Operations)
        .ToDictionary(static operation => (operation.Verb.ToString(), "/" + operation.Path)));

    /// <summary>Loads everything in advance, so that the first player doesn't have to wait.</summary>
    public void WarmUp()
    {
        _ = operations.Value;
        players.WarmUp(options.Clock.GetUtcNow().UtcDateTime);
    }

    public async Task HandleRequest(HttpContext http)
    {
        ApiResponse reply;
        try
        {
            reply = await RouteRequest(http.Request);
        }
        catch (ApiException refusal)
        {
            reply = ApiResponse.From(refusal);
        }
        catch (BadHttpRequestException failure)
        {
            reply = ApiResponse.From(new ApiException(failure.StatusCode, 40001, failure.Message));
        }
        catch (Exception failure) when (!http.RequestAborted.IsCancellationRequested)
        {
            Console.Error.WriteLine($"{http.Request.Method} {http.Request.Path}: {failure}");
            var fault = DatabaseErrors.FindCause(failure, options.DataFolder);
            reply = ApiResponse.From(new ApiException(StatusCodes.Status500InternalServerError, (int)fault.Error,
                fault.Error == StorageError.Unknown ? "The server failed" : fault.Path));
        }
        http.Response.StatusCode = reply.Status;
        http.Response.ContentType = "application/json; charset=utf-8";
        http.Response.ContentLength = reply.Json.Length;
        await http.Response.Body.WriteAsync(reply.Json);
    }

    async Task<ApiResponse> RouteRequest(HttpRequest request)
    {
        CheckOrigin(request);
        var body = await ReadBody(request);
        var now = options.Clock.GetUtcNow().UtcDateTime;
        var call = new RequestContext(request.Headers, body, now) { IsStaff = IsStaff(request.Headers[RequestHeaders.StaffKey].ToString()) };
        var path = request.Path.Value ?? "";
        if (path == "/identity/sign-in")
            return ApiResponse.From(identities.SignIn(call.ReadBody<IdentityRequest>(), now));

        if (path.StartsWith("/admin/", StringComparison.Ordinal))
            return AnswerStaff(request.Method, path, call);

        // a receipt is checked without a player's token, because the receipt itself names the player
        if (path == "/" + ReceiptEndpoints.VerifierPath && request.Method == nameof(HTTPVerb.POST))
            return ReceiptEndpoints.FindOwner(call.ReadBody<GoogleReceiptRequest>()) is { } owner && players.PlayerExists(owner)
                ? players.Run(owner, "", operations.Value[(request.Method, path)], call)
                : ApiResponse.From(new ReceiptResponse());

        var player = tokens.Validate(call.GetHeader(RequestHeaders.UserToken), now) ?? throw ApiException.Unauthorized("Sign in first");
        if (path == "/identity/link")
            return ApiResponse.From(identities.LinkCredential(player, call.ReadBody<IdentityRequest>(), now));
        if (path == "/kd-auth/v1/users/id")
            return ApiResponse.From(new UserIdResponse { id = player });
        if (operations.Value.TryGetValue((request.Method, path), out var operation))
            return players.Run(player, call.GetHeader(RequestHeaders.RequestId), operation, call);
        throw ApiException.NotFound($"There is no {request.Method} {path}");
    }

    /// <summary>Refuses requests that don't come from a program on this machine. Web pages in the player's browser are refused too: they could reach the server
    /// by a domain name that points to this machine.</summary>
    static void CheckOrigin(HttpRequest request)
    {
        var host = request.Host.Host;
        var isLocal = host.Equals("localhost", StringComparison.OrdinalIgnoreCase)
            || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address);
        if (!isLocal || request.Headers.ContainsKey("origin"))
            throw new ApiException(StatusCodes.Status403Forbidden, 40300, "This server answers the game alone");
    }

    bool IsStaff(string key) =>
        options.StaffKey.Length > 0 && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(options.StaffKey));

    /// <summary>Answers a staff request. It has the staff key instead of a player's token, and names the player at the end of the path or in the
    /// body.</summary>
    ApiResponse AnswerStaff(string method, string path, RequestContext call)
    {
        if (!call.IsStaff)
            throw ApiException.Unauthorized("This is for the staff");
        var end = path.LastIndexOf('/');
        var player = "";
        if (!operations.Value.TryGetValue((method, path), out var operation) && operations.Value.TryGetValue((method, path[..end]), out operation))
            player = path[(end + 1)..];
        if (operation is null)
            throw ApiException.NotFound($"There is no {method} {path}");
        if (player.Length == 0)
            player = call.ReadBody<PlayerReference>() is { userId.Length: > 0 } named ? named.userId : call.ReadBody<PlayerReference>().id;
        return players.PlayerExists(player)
            ? players.Run(player, call.GetHeader(RequestHeaders.RequestId), operation, call)
            : throw ApiException.NotFound("There is no such player");
    }

    sealed class PlayerReference
    {
        public string userId = "";
        public string id = "";
    }

    static async Task<byte[]> ReadBody(HttpRequest request)
    {
        if (request.ContentLength is null or 0 && !request.Headers.ContainsKey("transfer-encoding"))
            return [];
        var stream = new MemoryStream((int)Math.Min(request.ContentLength ?? 0, MaxBodySize));
        await request.Body.CopyToAsync(stream);
        return stream.ToArray();
    }
}
