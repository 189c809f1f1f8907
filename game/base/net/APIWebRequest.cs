namespace Vantor.Web;

/// <summary>A request to the game server. Set its properties, send it with <see cref="Request"/>, and await the response.</summary>
public abstract class APIWebRequestBase(OperationPath operation)
{
    public readonly EndpointType endpointType = operation.Type;

    /// <summary>Headers that are sent only with this request, in this order.</summary>
    public readonly List<KeyValuePair<string, string>> extraHeaders = [];

    /// <summary>
    /// True if the caller handles a failure. Otherwise a refused request shows a popup, and a lasting failure shows the disconnection screen.
    /// </summary>
    public bool canFail;

    /// <summary>How often a request with <see cref="canFail"/> is repeated before it fails. At most 5.</summary>
    public int canFailAutoRetriesCount;

    /// <summary>True for operations of the staff, which are sent without the player's headers.</summary>
    public bool isAdminEndpoint;

    /// <summary>The end of the URL: the whole path for <see cref="EndpointType.ByPath"/>, otherwise an optional id with a slash before it.</summary>
    public string extraURLPath = operation.Type == EndpointType.ByPath ? operation.UrlPath : "";

    /// <summary>True to show the small loading screen until the request has ended.</summary>
    public bool hasLoading = true;

    /// <summary>Selects the parts of the game state that the response updates. Null uses the default selection.</summary>
    public GameUpdateSettings? gameUpdateSettings;

    public abstract HTTPVerb httpVerb { get; }

    protected abstract string GetJsonBody();

    public void AddHeader(string key, string value) => extraHeaders.Add(new(key, value));

    /// <summary>
    /// Sends the request. The returned task ends on the main thread, after the response has updated the player's data. The task is cancelled if the game gives
    /// up the request.
    /// </summary>
    public Task<WebResult<T>> Request<T>(Action<WebResult<T>>? requestCallback = null) where T : GameResponseBase
    {
        var (request, answer) = CreateRequest(requestCallback);
        Send(request);
        return answer;
    }

    /// <summary>Creates the event that sends the request, and the task that ends with its response.</summary>
    public (TriggerWebRequest Request, Task<WebResult<T>> Answer) CreateRequest<T>(Action<WebResult<T>>? requestCallback = null) where T : GameResponseBase
    {
        var completion = new TaskCompletionSource<WebResult<T>>();
        ParsedResponse<T>? parsed = null;
        var isQuiet = World.Current.GetSingleton<SilentRequestScope>().IsActive;
        return (new TriggerWebRequest(httpVerb, endpointType, canFail || isQuiet, Complete, GetJsonBody(),
            isAdminEndpoint, extraURLPath, extraHeaders, canFailAutoRetriesCount, hasLoading && !isQuiet)
        {
            readResponse = text => (parsed = GameSerializer.ParseResponse<T>(text)).Value.Response is not null,
            onGivenUp = () => completion.TrySetCanceled(),
        }, completion.Task);

        void Complete(WebRequestController.WebRequestResponse response)
        {
            var record = GameSerializer.ApplyResponse(parsed ?? GameSerializer.ParseResponse<T>(response.responseText), gameUpdateSettings);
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

/// <summary>A request without a body. Its parameters are sent as headers.</summary>
public class GetAPIWebRequest(OperationPath operation) : APIWebRequestBase(operation)
{
    public override HTTPVerb httpVerb => HTTPVerb.GET;

    protected override string GetJsonBody() => "";
}

/// <summary>A request with a body. The caller either adds single values to the body, or sets the whole body at once.</summary>
public abstract class APIWebRequestBaseWithBody(OperationPath operation) : APIWebRequestBase(operation)
{
    OrderedDictionary<string, object?>? bodyDictionary;
    string? jsonBody;

    /// <summary>Adds a value to the JSON body of this request. Null values are left out. Meant for object initializers.</summary>
    public object? this[string key]
    {
        set
        {
            bodyDictionary ??= [];
            if (value is not null)
                AddBody(key, value);
        }
    }

    /// <summary>Sets the body to an object that is sent as JSON. Members that are null are left out.</summary>
    public object Body
    {
        set => jsonBody = GameJson.SerializeRequestOmittingNulls(value);
    }

    public void AddBody(string key, object? value) => (bodyDictionary ??= [])[key] = value;

    public void AddSerializeObjectBody(object record) => jsonBody = GameJson.Serialize(record);

    public void AddJsonBody(string text) => jsonBody = text;

    protected override string GetJsonBody() => (bodyDictionary, jsonBody) switch
    {
        (not null, not null) => throw new InvalidOperationException("Multiple JsonBody!"),
        (not null, null) => GameJson.Serialize(bodyDictionary),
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
