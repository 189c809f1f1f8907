using System.Net;
using System.Net.Sockets;

namespace Tests.Game.Net;

/// <summary>Stands between the game and the server, and simulates network faults. Each connection carries one request and its response.</summary>
public sealed class FaultyProxy : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false });
    readonly CancellationTokenSource cancellation = new();
    readonly List<(int Step, TaskCompletionSource Arrival)> pendingResponses = [];
    int currentStep;

    public FaultyProxy()
    {
        listener.Start();
        AcceptConnections();
    }

    public string Address => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/";

    /// <summary>Address of the server to which requests are forwarded.
    /// If it is null, the proxy answers all requests itself with <see cref="ResponseWithoutServer"/>.</summary>
    public Uri? ServerAddress { get; set; }

    /// <summary>The faults of the next requests, in their order. When it is empty, all requests work normally.</summary>
    public Queue<Fault> NextFaults { get; } = [];

    /// <summary>Requests whose path contains this text are refused, as if by the server. If it is null, none is refused.</summary>
    public string? RefusedPath { get; set; }

    /// <summary>Status and text of the response to all requests if there is no server.</summary>
    public (int Status, string Text) ResponseWithoutServer { get; set; } = (200, "{}");

    /// <summary>The first line and the headers of each request so far.</summary>
    public List<string> ReceivedRequests { get; } = [];

    /// <summary>True if any fault or refusal has occurred since the start of the test.</summary>
    public bool HasCausedFault { get; private set; }

    /// <summary>Number of game steps between a request and its response.</summary>
    public int DelaySteps { get; set; } = 3;

    /// <summary>Number of requests whose responses haven't arrived yet.</summary>
    public int PendingResponses
    {
        get
        {
            lock (pendingResponses)
                return pendingResponses.Count;
        }
    }

    /// <summary>True if a response is held back that will never arrive.</summary>
    public bool HasHeldResponse
    {
        get
        {
            lock (pendingResponses)
                return pendingResponses.Exists(static response => response.Step == int.MaxValue);
        }
    }

    /// <summary>Counts one step of the game, and delivers the responses that are due.</summary>
    public void AdvanceStep()
    {
        lock (pendingResponses)
        {
            currentStep++;
            pendingResponses.FindAll(IsDue).ForEach(static response => response.Arrival.SetResult());
            pendingResponses.RemoveAll(IsDue);
        }

        bool IsDue((int Step, TaskCompletionSource Arrival) response) => response.Step <= currentStep;
    }

    async void AcceptConnections()
    {
        try
        {
            while (true)
                ServeConnection(await listener.AcceptTcpClientAsync(cancellation.Token).ConfigureAwait(false));
        }
        catch (Exception) when (cancellation.IsCancellationRequested)
        {
        }
    }

    async void ServeConnection(TcpClient connection)
    {
        using var _ = connection;
        try
        {
            var stream = connection.GetStream();
            var (head, body) = await ReadRequest(stream).ConfigureAwait(false);
            Fault fault;
            lock (ReceivedRequests)
            {
                ReceivedRequests.Add(head);
                fault = NextFaults.Count > 0 ? NextFaults.Dequeue() : Fault.None;
                HasCausedFault |= fault != Fault.None || RefusedPath is not null;
            }

            var (status, text) = RefusedPath is { } path && head.Contains(path)
                ? (409, """{"code":40000,"detail":"Not now"}""")
                : fault == Fault.Status500 ? (500, "<h1>Bad gateway</h1>") : await ForwardRequest(head, body).ConfigureAwait(false);
            if (!await WaitUntilDue(stream, fault == Fault.NoResponse).ConfigureAwait(false))
                return;

            switch (fault)
            {
                case Fault.ClosedBeforeResponse:
                    connection.Client.LingerState = new LingerOption(true, 0);
                    return;
                case Fault.WebPage:
                    text = "<h1>Please sign in to this network</h1>";
                    break;
            }

            var encoding = fault == Fault.OtherEncoding ? Encoding.Unicode : Encoding.UTF8;
            var charset = fault == Fault.UnknownEncoding ? "utf-99" : encoding.WebName;
            var content = encoding.GetBytes(text);
            await stream.WriteAsync(Encoding.ASCII.GetBytes(
                $"HTTP/1.1 {status} x\r\ncontent-type: application/json; charset={charset}\r\ncontent-length: {content.Length}\r\nconnection: close\r\n\r\n"))
                .ConfigureAwait(false);
            await stream.WriteAsync(fault == Fault.ClosedDuringResponse ? content.AsMemory(0, content.Length / 2) : content).ConfigureAwait(false);
        }
        catch (Exception)
        {
            // the game or the server has closed its connection, so closing the other one is enough
        }
    }

    /// <summary>Waits until a response is due. Returns false if the game has closed the connection before.</summary>
    async Task<bool> WaitUntilDue(NetworkStream stream, bool isHeld)
    {
        var arrival = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (pendingResponses)
            pendingResponses.Add((isHeld ? int.MaxValue : currentStep + DelaySteps, arrival));
        var hangingUp = stream.ReadAsync(new byte[1], cancellation.Token).AsTask();
        if (await Task.WhenAny(arrival.Task, hangingUp).ConfigureAwait(false) == arrival.Task)
            return true;

        lock (pendingResponses)
            pendingResponses.RemoveAll(response => response.Arrival == arrival);
        return false;
    }

    static async Task<(string Head, byte[] Body)> ReadRequest(NetworkStream stream)
    {
        var received = new MemoryStream();
        var buffer = new byte[8192];
        while (true)
        {
            var count = await stream.ReadAsync(buffer).ConfigureAwait(false);
            if (count == 0)
                throw new IOException("no request");
            received.Write(buffer, 0, count);
            var text = Encoding.Latin1.GetString(received.ToArray());
            var end = text.IndexOf("\r\n\r\n", StringComparison.Ordinal);
            if (end < 0)
                continue;
            var head = text[..end];
            var length = head.Split("\r\n").Select(static line => line.Split(": "))
                .Where(static pair => pair[0].Equals("content-length", StringComparison.OrdinalIgnoreCase))
                .Select(static pair => int.Parse(pair[1])).FirstOrDefault();
            if (received.Length >= end + 4 + length)
                return (head, received.ToArray()[(end + 4)..]);
        }
    }

    async Task<(int, string)> ForwardRequest(string head, byte[] body)
    {
        if (ServerAddress is not { } upstream)
            return ResponseWithoutServer;

        var lines = head.Split("\r\n");
        var first = lines[0].Split(' ');
        using var request = new HttpRequestMessage(new HttpMethod(first[0]), new Uri(upstream, first[1]));
        if (body.Length > 0)
            request.Content = new ByteArrayContent(body);
        foreach (var line in lines.Skip(1))
            if (line.StartsWith("x-", StringComparison.Ordinal) || !line.Contains('-') && !line.StartsWith("Host", StringComparison.OrdinalIgnoreCase))
                request.Headers.TryAddWithoutValidation(line.Split(": ")[0], line.Split(": ", 2)[1]);
        using var response = await client.SendAsync(request, cancellation.Token).ConfigureAwait(false);
        return ((int)response.StatusCode, await response.Content.ReadAsStringAsync().ConfigureAwait(false));
    }

    public void Dispose()
    {
        cancellation.Cancel();
        listener.Dispose();
        client.Dispose();
    }

    /// <summary>A fault that can happen to a request. The server receives the request, unless the fault says otherwise.</summary>
    public enum Fault
    {
        /// <summary>No fault: the response arrives unchanged.</summary>
        None,

        /// <summary>The response never arrives.</summary>
        NoResponse,

        /// <summary>The connection is closed before the response arrives.</summary>
        ClosedBeforeResponse,

        /// <summary>The connection is closed in the middle of the response.</summary>
        ClosedDuringResponse,

        /// <summary>The response has status 500, and the server doesn't receive the request.</summary>
        Status500,

        /// <summary>The response has status 200, but contains a web page instead of JSON.</summary>
        WebPage,

        /// <summary>The response is encoded in UTF-16 instead of UTF-8.</summary>
        OtherEncoding,

        /// <summary>The response names an encoding that doesn't exist.</summary>
        UnknownEncoding,
    }
}
