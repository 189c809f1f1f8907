namespace Vantor.Events;

/// <summary>Asks the game server for something.</summary>
/// <param name="asyncReturn">Called once, when the request has completed; never for one that was given up.</param>
/// <param name="canFail">The caller takes a failure back after <paramref name="canFailAutoRetriesCount"/> repeats.</param>
/// <param name="extraURLPath">Follows the path of the operation.</param>
public record TriggerWebRequest(
    HTTPVerb httpVerb,
    EndpointType endpoint,
    bool canFail,
    WebRequestController.WebRequestResponseReaction? asyncReturn = null,
    string jsonBody = "",
    bool isAdminEndpoint = false,
    string extraURLPath = "",
    List<KeyValuePair<string, string>>? extraHeaders = null,
    int canFailAutoRetriesCount = 0,
    bool hasLoading = true) : GameEvent
{
    /// <summary>Reads the answer's text before <see cref="asyncReturn"/> hears it, a long one on another thread. False when it is no answer.</summary>
    public Func<string, bool>? prepare { get; init; }

    /// <summary>Told when the request is given up: its caller never hears an answer.</summary>
    public Action? abandoned { get; init; }

    /// <summary>Whoever goes into an auction pays for it, though he only asks for its lot.</summary>
    public bool IsDeed => httpVerb != HTTPVerb.GET || endpoint == EndpointType.GetAuction;
}

/// <summary>Sends further headers with the next request to an operation.</summary>
public record TriggerWebRequestAdditionalHeaders(EndpointType endpoint, List<KeyValuePair<string, string>> extraHeaders) : GameEvent;

/// <summary>Answers the next request to an operation without the server.</summary>
public record TriggerMockRequestOneTime(EndpointType endpoint, string json = "{}", bool forceError = false) : GameEvent;

/// <summary>An answer has been read; the game-update step applies its blocks now.</summary>
public record OnDeserializeGameResponse(GameResponseBase? response, GameUpdateSettings gameUpdateSettings) : GameEvent
{
    public OnDeserializeGameResponse(GameResponseBase? response) : this(response, new GameUpdateSettings()) { }
}

/// <param name="action">The operation's name, or its path if it has none.</param>
public record OnWebRequestCompleted(EndpointType endpoint, string action = "", bool isSuccess = true) : GameEvent;

public record OnLoadedEndpoints(params OperationPath[] loadedEndpoints) : GameEvent;

public record TriggerLoadAgainEndpoint(OperationPath endpointType) : GameEvent;

/// <summary>The connection to the game server is lost for good.</summary>
public record TriggerPlayerDisconnected(int errorCode, string errorMessage) : GameEvent;

public record TriggerNoInternetError : GameEvent;

public record TriggerServerMaintenance(string expectedReturn = "") : GameEvent;

/// <summary>The server no longer accepts this version of the game.</summary>
public record TriggerServerVersionLock : GameEvent;

/// <summary>Applies the blocks that were held back.</summary>
public record TriggerCheckAndUpdate : GameEvent;

public record OnCheckAndUpdateFinished : GameEvent;

/// <summary>An answer has changed what the player has, and whoever asked for it has gone on. Signs, numbers and marks look again.</summary>
public record OnRecordsChanged : GameEvent;
