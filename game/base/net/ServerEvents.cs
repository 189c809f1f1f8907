namespace Vantor.Events;

/// <summary>Sends a request to the game server.</summary>
/// <param name="asyncReturn">Called once with the response. Not called if the request is given up.</param>
/// <param name="canFail">True if the caller handles a failure after <paramref name="canFailAutoRetriesCount"/> repeats.</param>
/// <param name="extraURLPath">Added to the operation's path.</param>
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
    /// <summary>
    /// Reads the response's text before <see cref="asyncReturn"/> is called. Long texts are read on another thread. Returns false if the text can't be read.
    /// </summary>
    public Func<string, bool>? readResponse { get; init; }

    /// <summary>Called when the request is given up and will never have a response.</summary>
    public Action? onGivenUp { get; init; }

    /// <summary>
    /// True if the request changes the player's data. This includes loading an auction, because the player then pays the entry fee, and the request for an ad's
    /// reward.
    /// </summary>
    public bool ChangesPlayerData => httpVerb != HTTPVerb.GET || endpoint is EndpointType.GetAuction or EndpointType.GetPlayerAdReward;
}

/// <summary>Adds headers to the next request to an endpoint.</summary>
public record TriggerWebRequestAdditionalHeaders(EndpointType endpoint, List<KeyValuePair<string, string>> extraHeaders) : GameEvent;

/// <summary>Answers the next request to an endpoint with the given JSON instead of sending it.</summary>
public record TriggerMockRequestOneTime(EndpointType endpoint, string json = "{}", bool forceError = false) : GameEvent;

/// <summary>Sent when a response has been read, so that the player's data is updated.</summary>
public record OnDeserializeGameResponse(GameResponseBase? response, GameUpdateSettings gameUpdateSettings) : GameEvent
{
    public OnDeserializeGameResponse(GameResponseBase? response) : this(response, new GameUpdateSettings()) { }
}

/// <param name="action">The endpoint's name, or the path if the endpoint has no name.</param>
public record OnWebRequestCompleted(EndpointType endpoint, string action = "", bool isSuccess = true) : GameEvent;

public record OnLoadedEndpoints(params OperationPath[] loadedEndpoints) : GameEvent;

public record TriggerLoadAgainEndpoint(OperationPath endpointType) : GameEvent;

/// <summary>Shows the disconnection screen after an error from which the game can't recover, for example when the server stays out of reach.</summary>
public record TriggerPlayerDisconnected(int errorCode, string errorMessage) : GameEvent;

public record TriggerNoInternetError : GameEvent;

public record TriggerServerMaintenance(string expectedReturn = "") : GameEvent;

/// <summary>Sent when the server no longer accepts this version of the game.</summary>
public record TriggerServerVersionLock : GameEvent;

/// <summary>Applies the updates of the player's data that were stored for later.</summary>
public record TriggerCheckAndUpdate : GameEvent;

public record OnCheckAndUpdateFinished : GameEvent;

/// <summary>Sent when a response has changed the player's data and the request's caller has handled it. Displays update themselves then.</summary>
public record OnPlayerDataChanged : GameEvent;
