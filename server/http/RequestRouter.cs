using System.Net;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Receives all HTTP requests. Identifies the player, runs the requested operation, and sends the response or an error.</summary>
public sealed class RequestRouter(ServerOptions options, TokenService tokenService, ApiOperationRunner operationRunner,
    SignInService signInService, Func<IEnumerable<FeatureEndpoints>> createEndpoints)
{
    public const int MaxRequestBodyBytes = 4 * 1024 * 1024;

    /// <summary>All operations by HTTP method and path. They are created at the first use, because creating them reads all settings.</summary>
    readonly Lazy<Dictionary<(string Method, string Path), ApiOperation>> operations = new(() =>
    {
        FeatureEndpoints[] endpointsOfAllFeatures = [.. createEndpoints()];
        operationRunner.Endpoints = endpointsOfAllFeatures;
        return endpointsOfAllFeatures
            .SelectMany(static endpoints => endpoints.Operations)
            .ToDictionary(static operation => (operation.Verb.ToString(), "/" + operation.Path));
    });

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
            response = ApiResponse.CreateFrom(new ApiException(failure.StatusCode, ApiException.MalformedRequestCode, failure.Message));
        }
        // a client that has closed the connection needs no response
        catch (Exception failure) when (!http.RequestAborted.IsCancellationRequested)
        {
            Console.Error.WriteLine($"{http.Request.Method} {http.Request.Path}: {failure}");
            response = CreateServerErrorResponse(failure);
        }

        http.Response.StatusCode = response.HttpStatus;
        http.Response.ContentType = "application/json; charset=utf-8";
        http.Response.ContentLength = response.Json.Length;
        await http.Response.Body.WriteAsync(response.Json);
    }

    /// <summary>Creates the response to a request that failed because of the server, for example because its disk is full.</summary>
    ApiResponse CreateServerErrorResponse(Exception failure)
    {
        var storageException = DatabaseErrors.ConvertToStorageException(failure, options.DataFolder);
        var detail = storageException.Error == StorageError.Unknown ? "The server failed" : storageException.Path;
        return ApiResponse.CreateFrom(new ApiException(StatusCodes.Status500InternalServerError, errorCode: (int)storageException.Error, detail));
    }

    async Task<ApiResponse> RouteRequest(HttpRequest httpRequest)
    {
        CheckOrigin(httpRequest);
        var body = await ReadBody(httpRequest);
        var arrivalTime = options.Clock.GetUtcNow().UtcDateTime;
        var isFromStaff = IsStaffKey(httpRequest.Headers[RequestHeaderNames.StaffKey].ToString());
        var request = new ApiRequest(httpRequest.Headers, body, arrivalTime) { IsFromStaff = isFromStaff };

        var method = httpRequest.Method;
        var path = httpRequest.Path.Value ?? "";
        if (path == "/identity/sign-in")
            return ApiResponse.CreateFrom(signInService.SignIn(request.ReadBody<SignInRequest>(), arrivalTime));
        if (path.StartsWith("/admin/", StringComparison.Ordinal))
            return RunStaffRequest(method, path, request);
        if (path == "/" + ReceiptEndpoints.ReceiptVerificationPath && method == nameof(HTTPVerb.POST))
            return VerifyReceipt(method, path, request);

        return RunPlayerRequest(method, path, request);
    }

    /// <summary>Refuses requests that don't come from a program on this machine. Web pages in the player's browser are refused too: they could reach the server
    /// by a domain name that points to this machine.</summary>
    static void CheckOrigin(HttpRequest request)
    {
        var host = request.Host.Host;
        var isLocal = host.Equals("localhost", StringComparison.OrdinalIgnoreCase)
            || (IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));
        // browsers add this header to the requests of web pages
        var isFromWebPage = request.Headers.ContainsKey("origin");
        if (!isLocal || isFromWebPage)
            throw new ApiException(StatusCodes.Status403Forbidden, errorCode: 40300, "This server answers the game alone");
    }

    static async Task<byte[]> ReadBody(HttpRequest request)
    {
        // a body that is sent in parts has no known length
        var hasBody = request.ContentLength > 0 || request.Headers.ContainsKey("transfer-encoding");
        if (!hasBody)
            return [];

        var expectedLength = (int)Math.Min(request.ContentLength ?? 0, MaxRequestBodyBytes);
        var stream = new MemoryStream(expectedLength);
        await request.Body.CopyToAsync(stream);
        return stream.ToArray();
    }

    bool IsStaffKey(string key)
    {
        // without a key of its own, the server has no staff operations
        if (options.StaffKey.Length == 0)
            return false;

        // takes equally long for each wrong key, so that the time doesn't help to guess the right one
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(options.StaffKey));
    }

    /// <summary>Runs a staff request. It carries the staff key instead of a player's token. The player to change is named in the URL path or in the request's
    /// body.</summary>
    ApiResponse RunStaffRequest(string method, string path, ApiRequest request)
    {
        if (!request.IsFromStaff)
            throw ApiException.Unauthorized("This is for the staff");

        var (operation, playerIdInPath) = FindStaffOperation(method, path);
        var playerId = playerIdInPath.Length > 0 ? playerIdInPath : ReadPlayerIdFromBody(request);
        if (!operationRunner.PlayerExists(playerId))
            throw ApiException.NotFound("There is no such player");

        return operationRunner.RunOperation(playerId, request.GetHeader(RequestHeaderNames.RequestId), operation, request);
    }

    /// <summary>Returns the operation with this path. If there is none, the last part of the path is a player's id, and the rest names the
    /// operation.</summary>
    (ApiOperation Operation, string PlayerIdInPath) FindStaffOperation(string method, string path)
    {
        if (operations.Value.TryGetValue((method, path), out var operation))
            return (operation, PlayerIdInPath: "");

        var lastSlash = path.LastIndexOf('/');
        operation = operations.Value.GetValueOrDefault((method, path[..lastSlash])) ?? throw ApiException.NotFound($"There is no {method} {path}");
        return (operation, PlayerIdInPath: path[(lastSlash + 1)..]);
    }

    static string ReadPlayerIdFromBody(ApiRequest request)
    {
        var body = request.ReadBody<RequestedPlayerId>();
        return body.userId.Length > 0 ? body.userId : body.id;
    }

    /// <summary>The part of a staff request's body that names the player. Some operations call this field "userId", others "id".</summary>
    sealed class RequestedPlayerId
    {
        public string userId = "";
        public string id = "";
    }

    /// <summary>Checks a receipt. This needs no player's token, because the receipt itself names the player.</summary>
    ApiResponse VerifyReceipt(string method, string path, ApiRequest request)
    {
        var playerId = ReceiptEndpoints.FindPlayerId(request.ReadBody<GoogleReceiptRequest>());
        if (playerId is null || !operationRunner.PlayerExists(playerId))
        {
            var invalidReceiptResponse = new ReceiptResponse();
            return ApiResponse.CreateFrom(invalidReceiptResponse);
        }

        return operationRunner.RunOperation(playerId, requestId: "", operations.Value[(method, path)], request);
    }

    /// <summary>Runs a request of a signed-in player, whom the token in its headers identifies.</summary>
    ApiResponse RunPlayerRequest(string method, string path, ApiRequest request)
    {
        var token = request.GetHeader(RequestHeaderNames.UserToken);
        var playerId = tokenService.FindPlayerId(token, request.ArrivalTime) ?? throw ApiException.Unauthorized("Sign in first");

        if (path == "/identity/link")
            return ApiResponse.CreateFrom(signInService.LinkCredential(playerId, request.ReadBody<SignInRequest>(), request.ArrivalTime));
        if (path == "/kd-auth/v1/users/id")
            return ApiResponse.CreateFrom(new PlayerAccountResponse { id = playerId });
        if (operations.Value.TryGetValue((method, path), out var operation))
            return operationRunner.RunOperation(playerId, request.GetHeader(RequestHeaderNames.RequestId), operation, request);

        throw ApiException.NotFound($"There is no {method} {path}");
    }
}
