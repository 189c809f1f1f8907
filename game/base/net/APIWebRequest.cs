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

    /// <summary>Returns the body that is sent with the request, or an empty text. Called once, when the request is created.</summary>
    protected abstract string GetJsonBody();

    /// <summary>Adds a header to this request. It replaces a common header with the same name.</summary>
    public void AddHeader(string key, string value) => extraHeaders.Add(new(key, value));

    /// <summary>
    /// Sends the request. The returned task ends on the main thread, after the response has updated the player's data. The task is cancelled if the game gives
    /// up the request.
    /// </summary>
    /// <param name="requestCallback">Called with the response just before the task ends.</param>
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
        ParsedResponse<T>? parsedResponse = null;
        var isInBackground = World.Current.GetSingleton<SilentRequestScope>().IsActive;
        var request = new TriggerWebRequest(httpVerb, endpointType, canFail: canFail || isInBackground, asyncReturn: Complete, GetJsonBody(),
            isAdminEndpoint, extraURLPath, extraHeaders, canFailAutoRetriesCount, hasLoading: hasLoading && !isInBackground)
        {
            readResponse = ReadText,
            onGivenUp = () => completion.TrySetCanceled(),
        };
        return (request, completion.Task);

        bool ReadText(string text)
        {
            var response = GameSerializer.ParseResponse<T>(text);
            parsedResponse = response;
            return response.Response is not null;
        }

        void Complete(WebRequestController.WebRequestResponse response)
        {
            // ReadText has already read the response, unless the request wasn't sent, for example because it is mocked
            parsedResponse ??= GameSerializer.ParseResponse<T>(response.responseText);

            // updates the player's data
            var data = GameSerializer.ApplyResponse(parsedResponse.Value, gameUpdateSettings);
            var result = new WebResult<T>(response, data, gameUpdateSettings);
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

    /// <summary>Adds a value to the JSON body of this request, even if the value is null.</summary>
    public void AddBody(string key, object? value)
    {
        bodyDictionary ??= [];
        bodyDictionary[key] = value;
    }

    /// <summary>Sets the body to an object that is sent as JSON, with all its members.</summary>
    public void AddSerializeObjectBody(object record) => jsonBody = GameJson.Serialize(record);

    /// <summary>Sets the body to a JSON text.</summary>
    public void AddJsonBody(string text) => jsonBody = text;

    protected override string GetJsonBody()
    {
        if (bodyDictionary is null)
            return jsonBody ?? "";

        // the caller has set both single values and the whole body
        if (jsonBody is not null)
            throw new InvalidOperationException("Multiple JsonBody!");
        return GameJson.Serialize(bodyDictionary);
    }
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
