using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;

namespace Vantor.Web;

/// <summary>The result of one attempt to send a request.</summary>
/// <param name="StatusCode">The HTTP status, or 0 if no response arrived.</param>
/// <param name="ErrorMessage">The error message, or an empty text if a response arrived.</param>
public sealed record HttpResult(int StatusCode, string Text, string ErrorMessage = "", bool HasTimedOut = false)
{
    public bool IsSuccess => StatusCode is >= 200 and <= 299 or 304;
}

/// <summary>
/// Sends single requests over HTTP. It never throws for a failed request, but returns an <see cref="HttpResult"/> that contains the error. Time limits use the
/// given clock.
/// </summary>
public sealed class ServerConnection : IDisposable
{
    static readonly TimeSpan maxConnectTime = TimeSpan.FromSeconds(10);

    readonly TimeProvider clock;
    readonly HttpClient client;

    public ServerConnection(TimeProvider clock)
    {
        this.clock = clock;
        var handler = new SocketsHttpHandler
        {
            // a redirect could send the player's token to another server
            AllowAutoRedirect = false,
            AutomaticDecompression = DecompressionMethods.All,
            UseCookies = false,
            Proxy = new SystemProxyExceptLocalhost(),
            ConnectCallback = Connect,
        };

        // each request has its own time limit
        client = new HttpClient(handler) { Timeout = Timeout.InfiniteTimeSpan };
    }

    /// <summary>Sends one request and returns its result, also if the request fails.</summary>
    /// <param name="headers">If several headers have the same name, only the last one is sent.</param>
    public async Task<HttpResult> Send(HttpMethod method, string address, IEnumerable<KeyValuePair<string, string>> headers, string body, TimeSpan timeLimit)
    {
        using var timeout = new CancellationTokenSource(timeLimit, clock);
        try
        {
            using var message = CreateMessage(method, address, headers, body);
            using var response = await client.SendAsync(message, timeout.Token).ConfigureAwait(false);
            var text = await ReadText(response.Content).ConfigureAwait(false);
            return new HttpResult((int)response.StatusCode, text);
        }
        catch (Exception failure)
        {
            var hasTimedOut = timeout.IsCancellationRequested || failure.GetBaseException() is TimeoutException;
            var errorMessage = hasTimedOut ? "The server took too long" : failure.Message;
            return new HttpResult(StatusCode: 0, Text: "", errorMessage, hasTimedOut);
        }
    }

    /// <exception cref="HttpRequestException">The address is empty, or the request would leave this machine unencrypted.</exception>
    static HttpRequestMessage CreateMessage(HttpMethod method, string address, IEnumerable<KeyValuePair<string, string>> headers, string body)
    {
        // the address is empty while the server isn't running
        if (!Uri.TryCreate(address, UriKind.Absolute, out var target))
            throw new HttpRequestException("The server isn't running");
        if (target.Scheme != Uri.UriSchemeHttps && !target.IsLoopback)
            throw new HttpRequestException($"{target.Host} can only be reached over a secure connection");

        // a GET request has no body, but its content type is still sent
        var content = new ByteArrayContent(method == HttpMethod.Get ? [] : Encoding.UTF8.GetBytes(body));
        var message = new HttpRequestMessage(method, target) { Content = content };
        foreach (var (name, value) in headers)
        {
            var describesContent = name.StartsWith("content-", StringComparison.OrdinalIgnoreCase);
            SetHeader(describesContent ? content.Headers : message.Headers, name, value);
        }

        return message;
    }

    /// <summary>Adds a header. It replaces an earlier one with the same name.</summary>
    static void SetHeader(HttpHeaders headers, string name, string value)
    {
        headers.Remove(name);
        headers.TryAddWithoutValidation(name, value);
    }

    static async Task<string> ReadText(HttpContent content)
    {
        try
        {
            return await content.ReadAsStringAsync().ConfigureAwait(false);
        }
        catch (InvalidOperationException)
        {
            // the response names a text encoding that doesn't exist, so its text is read as UTF-8
            return Encoding.UTF8.GetString(await content.ReadAsByteArrayAsync().ConfigureAwait(false));
        }
    }

    /// <summary>Opens a connection. Throws <see cref="TimeoutException"/> if that takes too long.</summary>
    async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancellation)
    {
        using var timeout = new CancellationTokenSource(maxConnectTime, clock);
        using var timeoutOrCancellation = CancellationTokenSource.CreateLinkedTokenSource(timeout.Token, cancellation);
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(context.DnsEndPoint, timeoutOrCancellation.Token).ConfigureAwait(false);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch (Exception failure)
        {
            socket.Dispose();

            // a cancelled request throws the same type of exception
            var hasTimedOut = failure is OperationCanceledException && timeout.IsCancellationRequested;
            if (hasTimedOut)
                throw new TimeoutException("no connection in time");
            throw;
        }
    }

    public void Dispose() => client.Dispose();

    /// <summary>The system's proxy, but not for this machine: a proxy can't reach it, and must not see the player's token.</summary>
    sealed class SystemProxyExceptLocalhost : IWebProxy
    {
        public ICredentials? Credentials { get; set; } = HttpClient.DefaultProxy.Credentials;

        public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
