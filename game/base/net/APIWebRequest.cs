namespace Vantor.Web;

/// <summary>What is asked of the game server. Fill it, send it with <see cref="Request"/>, and await the typed answer.</summary>
public abstract class APIWebRequestBase(OperationPath operation)
{
    public readonly EndpointType endpointType = operation.Type;

    /// <summary>Sent with this request alone, in this order.</summary>
    public readonly List<KeyValuePair<string, string>> extraHeaders = [];

    /// <summary>The caller takes a failure back; otherwise a refusal ends in a popup, and a lasting failure in the disconnection screen.</summary>
    public bool canFail;

    /// <summary>How often one that can fail is repeated first; at most 5.</summary>
    public int canFailAutoRetriesCount;

    /// <summary>A staff operation: it goes without the player's headers.</summary>
    public bool isAdminEndpoint;

    /// <summary>Follows the operation's path: a slash and an id.</summary>
    public string extraURLPath = operation.Type == EndpointType.ByPath ? operation.Path : "";

    /// <summary>Shows the small loading screen while it waits or runs.</summary>
    public bool hasLoading = true;

    /// <summary>Which blocks of the answer are applied; none means the default ones.</summary>
    public GameUpdateSettings? gameUpdateSettings;

    public abstract HTTPVerb httpVerb { get; }

    protected abstract string GetJsonBody();

    public void AddHeader(string key, string value) => extraHeaders.Add(new(key, value));

    /// <summary>Sends it as it is now. The task ends on the main thread, when the answer's blocks have been applied;
    /// it ends as cancelled when the request is given up and a popup or failure screen takes over.</summary>
    public Task<WebResult<T>> Request<T>(Action<WebResult<T>>? requestCallback = null) where T : GameResponseBase
    {
        var (request, answer) = Prepare(requestCallback);
        Send(request);
        return answer;
    }

    /// <summary>The request as the road takes it, not sent yet, and what its caller awaits.</summary>
    public (TriggerWebRequest Request, Task<WebResult<T>> Answer) Prepare<T>(Action<WebResult<T>>? requestCallback = null) where T : GameResponseBase
    {
        var completion = new TaskCompletionSource<WebResult<T>>();
        ParsedAnswer<T>? parsed = null;
        var isQuiet = World.Current.Slot<QuietRequests>().AreMade;
        return (new TriggerWebRequest(httpVerb, endpointType, canFail || isQuiet, Complete, GetJsonBody(),
            isAdminEndpoint, extraURLPath, extraHeaders, canFailAutoRetriesCount, hasLoading && !isQuiet)
        {
            prepare = text => (parsed = GameSerializer.Parse<T>(text)).Value.Record is not null,
            abandoned = () => completion.TrySetCanceled(),
        }, completion.Task);

        void Complete(WebRequestController.WebRequestResponse response)
        {
            var record = GameSerializer.Apply(parsed ?? GameSerializer.Parse<T>(response.responseText), gameUpdateSettings);
            var result = new WebResult<T>(response, record, gameUpdateSettings);
            try
            {
                requestCallback?.Invoke(result);
            }
            finally
            {
                completion.TrySetResult(result);
            }
        }
    }
}

/// <summary>A request without a body: its parameters travel as headers.</summary>
public class GetAPIWebRequest(OperationPath operation) : APIWebRequestBase(operation)
{
    public override HTTPVerb httpVerb => HTTPVerb.GET;

    protected override string GetJsonBody() => "";
}

/// <summary>A request with a body: either single keys or one whole text.</summary>
public abstract class APIWebRequestBaseWithBody(OperationPath operation) : APIWebRequestBase(operation)
{
    OrderedDictionary<string, object?>? bodyDictionary;
    string? jsonBody;

    /// <summary>Fills the body inside an object initialiser; a key whose value is null is left out of it.</summary>
    public object? this[string key]
    {
        set
        {
            bodyDictionary ??= [];
            if (value is not null)
                AddBody(key, value);
        }
    }

    /// <summary>What the request says, as the record that the server reads; a member that is null is left out.</summary>
    public object Body
    {
        set => jsonBody = GameJson.WriteRequest(value);
    }

    public void AddBody(string key, object? value) => (bodyDictionary ??= [])[key] = value;

    public void AddSerializeObjectBody(object record) => jsonBody = GameJson.Write(record);

    public void AddJsonBody(string text) => jsonBody = text;

    protected override string GetJsonBody() => (bodyDictionary, jsonBody) switch
    {
        (not null, not null) => throw new InvalidOperationException("Multiple JsonBody!"),
        (not null, null) => GameJson.Write(bodyDictionary),
        _ => jsonBody ?? "",
    };
}

public class PostAPIWebRequest(OperationPath operation) : APIWebRequestBaseWithBody(operation)
{
    public override HTTPVerb httpVerb => HTTPVerb.POST;
}

public class PutAPIWebRequest(OperationPath operation) : APIWebRequestBaseWithBody(operation)
{
    public override HTTPVerb httpVerb => HTTPVerb.PUT;
}

public class DeleteAPIWebRequest(OperationPath operation) : APIWebRequestBaseWithBody(operation)
{
    public override HTTPVerb httpVerb => HTTPVerb.DELETE;
}
