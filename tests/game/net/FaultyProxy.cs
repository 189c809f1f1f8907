using System.Net;
using System.Net.Sockets;

namespace Tests.Game.Net;

/// <summary>Stands between the game and the server, and simulates network faults. Each connection carries one request and its response.</summary>
public sealed class FaultyProxy : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false });
    readonly CancellationTokenSource cancellation = new();

    /// <summary>Stands for a game step that is never reached.</summary>
    const int Never = int.MaxValue;

    /// <summary>The responses that the game hasn't received yet. Each has a game step in which it is due, and a task that ends then.</summary>
    readonly List<(int DueStep, TaskCompletionSource Arrival)> pendingResponses = [];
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
                return pendingResponses.Exists(static response => response.DueStep == Never);
        }
    }

    /// <summary>Counts one step of the game, and delivers the responses that are due.</summary>
    public void AdvanceStep()
    {
        lock (pendingResponses)
        {
            currentStep++;

            // ends the waits in WaitUntilDue, after which ServeConnection sends the responses
            pendingResponses.FindAll(IsDue).ForEach(static response => response.Arrival.SetResult());
            pendingResponses.RemoveAll(IsDue);
        }

        bool IsDue((int DueStep, TaskCompletionSource Arrival) response) => response.DueStep <= currentStep;
    }

    /// <summary>Accepts connections until the test ends. Serves each of them without waiting for the end of the earlier ones.</summary>
    async void AcceptConnections()
    {
        try
        {
            while (true)
            {
                var connection = await listener.AcceptTcpClientAsync(cancellation.Token).ConfigureAwait(false);
                ServeConnection(connection);
            }
        }
        catch (Exception) when (cancellation.IsCancellationRequested)
        {
            // the test has ended
        }
    }

    /// <summary>Answers the request of one connection, with the fault that the test wants.</summary>
    async void ServeConnection(TcpClient connection)
    {
        using var closedAtEnd = connection;
        try
        {
            var stream = connection.GetStream();
            var (head, body) = await ReadRequest(stream).ConfigureAwait(false);
            var fault = RecordRequestAndTakeFault(head);
            var (status, text) = await GetResponse(head, body, fault).ConfigureAwait(false);

            // the game may give up before the response is due
            var isStillConnected = await WaitUntilDue(stream, fault).ConfigureAwait(false);
            if (!isStillConnected)
                return;

            if (fault == Fault.ClosedBeforeResponse)
                ResetWhenClosed(connection);
            else
                await SendResponse(stream, status, text, fault).ConfigureAwait(false);
        }
        catch (Exception)
        {
            // the game or the server has closed its connection, so closing the other one is enough
        }
    }

    /// <summary>Lets a connection end with an error, as after a crash, instead of being closed normally.</summary>
    static void ResetWhenClosed(TcpClient connection) => connection.Client.LingerState = new LingerOption(enable: true, seconds: 0);

    /// <summary>Adds a request to <see cref="ReceivedRequests"/>, and returns the fault that must happen to it.</summary>
    Fault RecordRequestAndTakeFault(string head)
    {
        lock (ReceivedRequests)
        {
            ReceivedRequests.Add(head);
            var fault = NextFaults.Count > 0 ? NextFaults.Dequeue() : Fault.None;
            if (fault != Fault.None || IsRefused(head))
                HasCausedFault = true;
            return fault;
        }
    }

    bool IsRefused(string head) => RefusedPath is not null && head.Contains(RefusedPath);

    /// <summary>Returns the status and the text that the game receives. The server doesn't receive refused requests.</summary>
    async Task<(int Status, string Text)> GetResponse(string head, byte[] body, Fault fault)
    {
        if (IsRefused(head))
            return (409, """{"code":40000,"detail":"Not now"}""");
        if (fault == Fault.Status500)
            return (500, "<h1>Bad gateway</h1>");

        var (status, text) = await ForwardRequest(head, body).ConfigureAwait(false);
        return (status, fault == Fault.WebPage ? "<h1>Please sign in to this network</h1>" : text);
    }

    /// <summary>Sends a response to the game. Some faults change its encoding, or leave out its second half.</summary>
    static async Task SendResponse(NetworkStream stream, int status, string text, Fault fault)
    {
        var encoding = fault == Fault.OtherEncoding ? Encoding.Unicode : Encoding.UTF8;
        var content = encoding.GetBytes(text);

        // the word after the status has no meaning
        var charset = fault == Fault.UnknownEncoding ? "utf-99" : encoding.WebName;
        var head = $"HTTP/1.1 {status} x\r\n"
            + $"content-type: application/json; charset={charset}\r\n"
            + $"content-length: {content.Length}\r\n"
            + "connection: close\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head)).ConfigureAwait(false);

        var sentLength = fault == Fault.ClosedDuringResponse ? content.Length / 2 : content.Length;
        await stream.WriteAsync(content.AsMemory(0, sentLength)).ConfigureAwait(false);
    }

    /// <summary>Waits until a response is due. Returns false if the game has closed the connection before.</summary>
    async Task<bool> WaitUntilDue(NetworkStream stream, Fault fault)
    {
        // AdvanceStep completes this task when the response is due
        var arrival = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (pendingResponses)
        {
            var dueStep = fault == Fault.NoResponse ? Never : currentStep + DelaySteps;
            pendingResponses.Add((dueStep, arrival));
        }

        // the game sends nothing more, so reading only ends when it closes the connection
        var disconnection = stream.ReadAsync(new byte[1], cancellation.Token).AsTask();
        var firstEvent = await Task.WhenAny(arrival.Task, disconnection).ConfigureAwait(false);
        if (firstEvent == arrival.Task)
            return true;

        // the game no longer waits for this response
        lock (pendingResponses)
            pendingResponses.RemoveAll(response => response.Arrival == arrival);
        return false;
    }

    /// <summary>Reads until the request is complete. Its head consists of the first line and the headers.</summary>
    static async Task<(string Head, byte[] Body)> ReadRequest(NetworkStream stream)
    {
        const string endOfHead = "\r\n\r\n";
        var received = new MemoryStream();
        var buffer = new byte[8192];
        while (true)
        {
            var count = await stream.ReadAsync(buffer).ConfigureAwait(false);
            if (count == 0)
                throw new IOException("no request");

            received.Write(buffer, 0, count);
            var text = Encoding.Latin1.GetString(received.ToArray());
            var headLength = text.IndexOf(endOfHead, StringComparison.Ordinal);
            if (headLength < 0)
                continue;

            var head = text[..headLength];
            var bodyStart = headLength + endOfHead.Length;
            if (received.Length >= bodyStart + GetBodyLength(head))
                return (head, received.ToArray()[bodyStart..]);
        }
    }

    /// <summary>Returns the value of the header "content-length", or 0 if it is missing.</summary>
    static int GetBodyLength(string head)
    {
        const string headerStart = "content-length: ";
        var header = head.Split("\r\n").FirstOrDefault(static line => line.StartsWith(headerStart, StringComparison.OrdinalIgnoreCase));
        return header is null ? 0 : int.Parse(header[headerStart.Length..]);
    }

    /// <summary>Sends a request to the server, and returns the status and the text of its response.</summary>
    async Task<(int Status, string Text)> ForwardRequest(string head, byte[] body)
    {
        var serverAddress = ServerAddress;
        if (serverAddress is null)
            return ResponseWithoutServer;

        // the first line contains the method and the path, such as "GET /gallery/get-info HTTP/1.1"
        var lines = head.Split("\r\n");
        var firstLineParts = lines[0].Split(' ');
        var method = new HttpMethod(firstLineParts[0]);
        var path = firstLineParts[1];
        using var request = new HttpRequestMessage(method, new Uri(serverAddress, path));
        if (body.Length > 0)
            request.Content = new ByteArrayContent(body);

        // each of the other lines contains a header
        foreach (var line in lines.Skip(1).Where(MustForwardHeader))
        {
            var nameAndValue = line.Split(": ", 2);
            request.Headers.TryAddWithoutValidation(nameAndValue[0], nameAndValue[1]);
        }

        using var response = await client.SendAsync(request, cancellation.Token).ConfigureAwait(false);
        return ((int)response.StatusCode, await response.Content.ReadAsStringAsync().ConfigureAwait(false));
    }

    /// <summary>
    /// Returns whether a header of the game's request must be copied to the request to the server. The other headers describe the host and the content, for
    /// which the new request has headers of its own.
    /// </summary>
    /// <param name="line">The header's name and value, such as "Content-Length: 5".</param>
    static bool MustForwardHeader(string line)
    {
        var isOwnHeaderOfGame = line.StartsWith("x-", StringComparison.Ordinal);
        var isHost = line.StartsWith("Host", StringComparison.OrdinalIgnoreCase);
        var isAboutContent = line.Contains('-') && !isOwnHeaderOfGame;
        return !isHost && !isAboutContent;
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
