using System.Net;
using System.Security.Cryptography;

namespace Vantor.Server;

/// <summary>Receives all HTTP requests. Identifies the player, runs the requested operation, and writes the answer or an error.</summary>
public sealed class Gate(ServerOptions options, Tokens tokens, Players players, Identities identities, Func<IEnumerable<Family>> createFamilies)
{
    public const int LongestBody = 4 * 1024 * 1024;

    /// <summary>All operations by HTTP method and path. Created at the first use, because that reads all settings.</summary>
    readonly Lazy<Dictionary<(string Verb, string Path), Operation>> operations = new(() => (players.Families = [.. createFamilies()])
        .SelectMany(static family => family.Operations)
        .ToDictionary(static operation => (operation.Verb.ToString(), "/" + operation.Path)));

    /// <summary>Loads everything in advance, so that the first player doesn't have to wait.</summary>
    public void Prepare()
    {
        _ = operations.Value;
        players.Rehearse(options.Clock.GetUtcNow().UtcDateTime);
    }

    public async Task Answer(HttpContext http)
    {
        Reply reply;
        try
        {
            reply = await Handle(http.Request);
        }
        catch (Refusal refusal)
        {
            reply = Reply.Of(refusal);
        }
        catch (BadHttpRequestException failure)
        {
            reply = Reply.Of(new Refusal(failure.StatusCode, 40001, failure.Message));
        }
        catch (Exception failure) when (!http.RequestAborted.IsCancellationRequested)
        {
            Console.Error.WriteLine($"{http.Request.Method} {http.Request.Path}: {failure}");
            var fault = StoreFaults.Of(failure, options.DataFolder);
            reply = Reply.Of(new Refusal(StatusCodes.Status500InternalServerError, (int)fault.Trouble,
                fault.Trouble == StorageTrouble.Unknown ? "The server failed" : fault.Path));
        }
        http.Response.StatusCode = reply.Status;
        http.Response.ContentType = "application/json; charset=utf-8";
        http.Response.ContentLength = reply.Json.Length;
        await http.Response.Body.WriteAsync(reply.Json);
    }

    async Task<Reply> Handle(HttpRequest request)
    {
        CheckOrigin(request);
        var body = await ReadBody(request);
        var now = options.Clock.GetUtcNow().UtcDateTime;
        var call = new Call(request.Headers, body, now) { IsStaff = IsStaff(request.Headers[RequestHeaders.StaffKey].ToString()) };
        var path = request.Path.Value ?? "";
        if (path == "/identity/sign-in")
            return Reply.Of(identities.SignIn(call.ReadBody<IdentityRequest>(), now));

        if (path.StartsWith("/admin/", StringComparison.Ordinal))
            return AnswerStaff(request.Method, path, call);

        // a receipt is checked without a player's token, because the receipt itself names the player
        if (path == "/" + Receipts.VerifierPath && request.Method == nameof(HTTPVerb.POST))
            return Receipts.FindOwner(call.ReadBody<GoogleReceiptRequest>()) is { } owner && players.Exists(owner)
                ? players.Answer(owner, "", operations.Value[(request.Method, path)], call)
                : Reply.Of(new ReceiptResponse());

        var player = tokens.Read(call.Header(RequestHeaders.UserToken), now) ?? throw Refusal.UnknownCaller("Sign in first");
        if (path == "/identity/link")
            return Reply.Of(identities.Link(player, call.ReadBody<IdentityRequest>(), now));
        if (path == "/kd-auth/v1/users/id")
            return Reply.Of(new UserIdAnswer { id = player });
        if (operations.Value.TryGetValue((request.Method, path), out var operation))
            return players.Answer(player, call.Header(RequestHeaders.RequestId), operation, call);
        throw Refusal.NotFound($"There is no {request.Method} {path}");
    }

    /// <summary>Refuses requests that don't come from a program on this machine. Web pages in the player's browser are refused too: they could reach the server
    /// by a domain name that points to this machine.</summary>
    static void CheckOrigin(HttpRequest request)
    {
        var host = request.Host.Host;
        var isLocal = host.Equals("localhost", StringComparison.OrdinalIgnoreCase) || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address);
        if (!isLocal || request.Headers.ContainsKey("origin"))
            throw new Refusal(StatusCodes.Status403Forbidden, 40300, "This server answers the game alone");
    }

    bool IsStaff(string key) => options.StaffKey.Length > 0 && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(options.StaffKey));

    /// <summary>Answers a staff request. It has the staff key instead of a player's token, and names the player at the end of the path or in the
    /// body.</summary>
    Reply AnswerStaff(string method, string path, Call call)
    {
        if (!call.IsStaff)
            throw Refusal.UnknownCaller("This is for the staff");
        var end = path.LastIndexOf('/');
        var player = "";
        if (!operations.Value.TryGetValue((method, path), out var operation) && operations.Value.TryGetValue((method, path[..end]), out operation))
            player = path[(end + 1)..];
        if (operation is null)
            throw Refusal.NotFound($"There is no {method} {path}");
        if (player.Length == 0)
            player = call.ReadBody<NamedPlayer>() is { userId.Length: > 0 } named ? named.userId : call.ReadBody<NamedPlayer>().id;
        return players.Exists(player)
            ? players.Answer(player, call.Header(RequestHeaders.RequestId), operation, call)
            : throw Refusal.NotFound("There is no such player");
    }

    sealed class NamedPlayer
    {
        public string userId = "";
        public string id = "";
    }

    static async Task<byte[]> ReadBody(HttpRequest request)
    {
        if (request.ContentLength is null or 0 && !request.Headers.ContainsKey("transfer-encoding"))
            return [];
        var stream = new MemoryStream((int)Math.Min(request.ContentLength ?? 0, LongestBody));
        await request.Body.CopyToAsync(stream);
        return stream.ToArray();
    }
}
