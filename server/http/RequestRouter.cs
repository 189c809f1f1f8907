using System.Net;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Receives all HTTP requests. Identifies the player, runs the requested operation, and sends the response or an error.</summary>
public sealed class RequestRouter(ServerOptions options, TokenService tokenService, ApiOperationRunner operationRunner,
    SignInService signInService, Func<IEnumerable<FeatureEndpoints>> createEndpoints)
{
    public const int MaxRequestBodyBytes = 4 * 1024 * 1024;

    /// <summary>All operations by HTTP method and path. They are created at the first use, because creating them reads all settings.</summary>
    readonly Lazy<Dictionary<(string Verb, string Path), ApiOperation>> operations = new(() => (operationRunner.Endpoints = [.. createEndpoints()])
        .SelectMany(static endpoints => endpoints.Operations)
        .ToDictionary(static operation => (operation.Verb.ToString(), "/" + operation.Path)));

    /// <summary>Loads everything in advance, so that the first player doesn't have to wait.</summary>
    public void WarmUp()
    {
        _ = operations.Value;
        operationRunner.WarmUpPlayerCreation(options.Clock.GetUtcNow().UtcDateTime);
    }

    public async Task HandleRequest(HttpContext http)
    {
        ApiResponse response;
        try
        {
            response = await RouteRequest(http.Request);
        }
        catch (ApiException refusal)
        {
            response = ApiResponse.CreateFrom(refusal);
        }
        catch (BadHttpRequestException failure)
        {
            response = ApiResponse.CreateFrom(new ApiException(failure.StatusCode, 40001, failure.Message));
        }
        catch (Exception failure) when (!http.RequestAborted.IsCancellationRequested)
        {
            Console.Error.WriteLine($"{http.Request.Method} {http.Request.Path}: {failure}");
            var storageError = DatabaseErrors.ConvertToStorageException(failure, options.DataFolder);
            response = ApiResponse.CreateFrom(new ApiException(StatusCodes.Status500InternalServerError, (int)storageError.Error,
                storageError.Error == StorageError.Unknown ? "The server failed" : storageError.Path));
        }

        http.Response.StatusCode = response.HttpStatus;
        http.Response.ContentType = "application/json; charset=utf-8";
        http.Response.ContentLength = response.Json.Length;
        await http.Response.Body.WriteAsync(response.Json);
    }

    async Task<ApiResponse> RouteRequest(HttpRequest request)
    {
        CheckOrigin(request);
        var body = await ReadBody(request);
        var now = options.Clock.GetUtcNow().UtcDateTime;
        var apiRequest = new ApiRequest(request.Headers, body, now) { IsFromStaff = IsStaffKey(request.Headers[RequestHeaderNames.StaffKey].ToString()) };
        var path = request.Path.Value ?? "";
        if (path == "/identity/sign-in")
            return ApiResponse.CreateFrom(signInService.SignIn(apiRequest.ReadBody<SignInRequest>(), now));

        if (path.StartsWith("/admin/", StringComparison.Ordinal))
            return RunStaffRequest(request.Method, path, apiRequest);

        // a receipt is checked without a player's token, because the receipt itself names the player
        if (path == "/" + ReceiptEndpoints.ReceiptVerificationPath && request.Method == nameof(HTTPVerb.POST))
            return ReceiptEndpoints.FindPlayerId(apiRequest.ReadBody<GoogleReceiptRequest>()) is { } ownerId && operationRunner.PlayerExists(ownerId)
                ? operationRunner.RunOperation(ownerId, "", operations.Value[(request.Method, path)], apiRequest)
                : ApiResponse.CreateFrom(new ReceiptResponse());

        var playerId = tokenService.FindPlayerId(apiRequest.GetHeader(RequestHeaderNames.UserToken), now) ?? throw ApiException.Unauthorized("Sign in first");
        if (path == "/identity/link")
            return ApiResponse.CreateFrom(signInService.LinkCredential(playerId, apiRequest.ReadBody<SignInRequest>(), now));
        if (path == "/kd-auth/v1/users/id")
            return ApiResponse.CreateFrom(new PlayerAccountResponse { id = playerId });
        if (operations.Value.TryGetValue((request.Method, path), out var operation))
            return operationRunner.RunOperation(playerId, apiRequest.GetHeader(RequestHeaderNames.RequestId), operation, apiRequest);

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

    bool IsStaffKey(string key) =>
        options.StaffKey.Length > 0 && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(options.StaffKey));

    /// <summary>Runs a staff request. It carries the staff key instead of a player's token. The player to change is named in the request's body or in the last
    /// part of the URL path.</summary>
    ApiResponse RunStaffRequest(string method, string path, ApiRequest request)
    {
        if (!request.IsFromStaff)
            throw ApiException.Unauthorized("This is for the staff");
        var end = path.LastIndexOf('/');
        var playerId = "";
        if (!operations.Value.TryGetValue((method, path), out var operation) && operations.Value.TryGetValue((method, path[..end]), out operation))
            playerId = path[(end + 1)..];
        if (operation is null)
            throw ApiException.NotFound($"There is no {method} {path}");
        if (playerId.Length == 0)
            playerId = request.ReadBody<RequestedPlayerId>() is { userId.Length: > 0 } reference ? reference.userId : request.ReadBody<RequestedPlayerId>().id;
        return operationRunner.PlayerExists(playerId)
            ? operationRunner.RunOperation(playerId, request.GetHeader(RequestHeaderNames.RequestId), operation, request)
            : throw ApiException.NotFound("There is no such player");
    }

    static async Task<byte[]> ReadBody(HttpRequest request)
    {
        if (request.ContentLength is null or 0 && !request.Headers.ContainsKey("transfer-encoding"))
            return [];

        var stream = new MemoryStream((int)Math.Min(request.ContentLength ?? 0, MaxRequestBodyBytes));
        await request.Body.CopyToAsync(stream);
        return stream.ToArray();
    }

    sealed class RequestedPlayerId
    {
        public string userId = "";
        public string id = "";
    }
}
