namespace Vantor;

/// <summary>Sends all requests to the game server, one after another. Other code sends them as <see cref="TriggerWebRequest"/> events.</summary>
public sealed partial class WebRequestController : Singleton<WebRequestController>
{
    const int MAINTENANCE_ERROR_CODE = 40099;
    const int VERSION_LOCK_ERROR_CODE = 40004;
    const int UNKNOWN_CALLER_STATUS = 401;

    /// <summary>A response with at least this many characters is read on another thread, so that it doesn't delay a frame.</summary>
    const int longResponse = 30_000;

    const float ReloadDelaySeconds = 2;

    static readonly TimeSpan usualLimit = TimeSpan.FromSeconds(15);
    static readonly TimeSpan downloadLimit = TimeSpan.FromSeconds(60);

    readonly Listeners listeners = new();
    readonly Queue<TriggerWebRequest> queueRequests = [];
    readonly Dictionary<EndpointType, TriggerWebRequestAdditionalHeaders> additionalHeadersDictionary = [];
    readonly List<RequestMock> oneTimeMocks = [];

    /// <summary>Seconds before a mocked response arrives.</summary>
    public float oneTimeMockedRequestDelay = 0.2f;

    ServerConnection? connection;
    int dispatchers;
    int loadingCount;
    bool loadingIsEnable;
    bool allowSimultaneousRequests;
    bool isReloadingState;

    /// <summary>True if no request is being sent.</summary>
    public bool IsIdle => dispatchers == 0;

    /// <summary>Sets whether a request can be sent while another one is running.</summary>
    public void SetAllowSimultenousRequests(bool allow) => allowSimultaneousRequests = allow;

    protected override void OnEnabled()
    {
        connection = new ServerConnection(World.Clock);
        listeners.Add<TriggerWebRequest>(DoWebRequest)
            .Add<TriggerWebRequestAdditionalHeaders>(StoreHeaders)
            .Add<TriggerMockRequestOneTime>(StoreMock);
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        while (queueRequests.TryDequeue(out var request))
            EndRequest(request, isCompleted: false);
        connection?.Dispose();
    }

    void StoreHeaders(TriggerWebRequestAdditionalHeaders headers) => additionalHeadersDictionary[headers.endpoint] = headers;

    void StoreMock(TriggerMockRequestOneTime mock) => oneTimeMocks.Add(new(mock.endpoint, mock.json, mock.forceError));

    void DoWebRequest(TriggerWebRequest request)
    {
        queueRequests.Enqueue(request);
        if (request.hasLoading)
            loadingCount++;
        UpdateLoadingStatus();
        if (dispatchers == 0 || allowSimultaneousRequests)
            StartRoutine(Dispatch_Requests());
    }

    /// <summary>Shows the loading screen as long as any request that needs it is waiting or running, and hides the screen afterwards.</summary>
    void UpdateLoadingStatus()
    {
        if (loadingIsEnable == loadingCount > 0)
            return;
        loadingIsEnable = !loadingIsEnable;
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerLoadingUI(loadingIsEnable, UILoadingScreen.LoadingScreenType.MINIMAL));
    }

    IEnumerator Dispatch_Requests()
    {
        dispatchers++;
        try
        {
            // waits for the end of the frame, so that all requests of this frame are sent in their order
            yield return WaitEndOfFrame.Instance;
            while (queueRequests.TryDequeue(out var request))
            {
                if (RequestOrderRules.MustWaitForFirstRequest(request) && World.GetSingleton<RequestOrderRules>() is var unsent
                    && unsent.FindRequestToSendFirst() is { } firstRequest)
                {
                    yield return Routine_DoWebRequest(firstRequest);
                    if (unsent.FindRequestToSendFirst() is not null)
                    {
                        GiveUp(request);
                        continue;
                    }
                }

                yield return Routine_DoWebRequest(request);
            }
        }
        finally
        {
            dispatchers--;
        }
    }

    /// <summary>Sends a request, and repeats it until it has a response or is given up.</summary>
    IEnumerator Routine_DoWebRequest(TriggerWebRequest request)
    {
        var isCompleted = false;
        try
        {
            var headers = CreateHeaders(request);
            for (var number = 0; ; number++)
            {
                if (GameData.Get<SettingsGameConfigScriptable>().Data.forceMaintenanceOnGoogle)
                {
                    Dispatch(new TriggerServerMaintenance());
                    yield break;
                }

                if (oneTimeMocks.Find(mock => mock.endpoint == request.endpoint) is { } mock)
                {
                    yield return new WaitSeconds(oneTimeMockedRequestDelay);
                    oneTimeMocks.Remove(mock);
                    isCompleted = ProcessMockedRequest(request, mock);
                    yield break;
                }

                var sending = SendAttempt(request, headers);
                yield return sending;
                var result = sending.Result;

                // restarts a local server that hangs, because every repeat would time out, too
                if (result.HasTimedOut && World.Scenes.Find<LocalServer>() is { } server)
                    yield return server.RestartIfNotResponding();

                // logs an exception, because the crash reporter ignores other errors
                if (!result.IsSuccess && number > 0)
                    Log.Exception(new HttpRequestException($"Request failed: {GetActionName(request)} - {(result.StatusCode == 0 ? "" : result.StatusCode)}"));
                var isLast = number == Constants.NETWORK_RETRY_LIMIT;
                if (!result.IsSuccess && CheckExtraordinaryServerStatus(result, isLast))
                    yield break;

                var reading = ReadResponse(request, result.Text);
                if (!reading.IsCompleted)
                    yield return reading;
                var attempt = new RequestAttempt(request, number, result, reading.Result);
                if (attempt.IsLastAttempt)
                {
                    if (attempt.IsRefusedByServer)
                    {
                        // a refused request shows that the game's data is out of date, so it is loaded again
                        yield return Routine_DoWebRequest(CreateStateRequest().CreateRequest<FullGameStateResponse>().Request);
                        if (!request.canFail)
                        {
                            // several refused requests share one popup, until the player closes it
                            if (!GameData.Pages.IsTopPopup(GenericErrorPopup.PageName))
                                Dispatch(new TriggerOpenPopup(GenericErrorPopup.PageName));
                            Dispatch(new OnRequestRefused(GetActionName(request)));
                            yield break;
                        }
                    }

                    isCompleted = true;
                    CompleteAttempt(attempt);
                    yield return new WaitRealSeconds(0.05f);
                    yield break;
                }

                // a full disk is reported at once, because only the player can free space
                if (isLast || !request.canFail && ServerError.ParseServerStorageException(result.Text) is { Error: StorageError.DiskFull })
                {
                    ShowDisconnectionScreen(attempt);
                    yield break;
                }

                if (attempt.NeedsNewToken)
                {
                    var token = FirebaseController.GetToken();
                    yield return new WaitUntil(() => token.IsCompleted);
                }

                yield return new WaitSeconds((number + 1) * Constants.NETWORK_RETRY_BASE_DELAY);
            }
        }
        finally
        {
            EndRequest(request, isCompleted);
        }
    }

    void CompleteAttempt(RequestAttempt attempt)
    {
        var result = attempt.Result;
        var response = new WebRequestResponse(result.Text, attempt.IsSuccess, result.StatusCode, GetErrorText(result));
        CompleteRequest(attempt.Request, response);
        if (response.HasNoServerAnswer && attempt.Request.ChangesPlayerData)
            ReloadGameState().Forget();
    }

    /// <summary>Shows the disconnection screen, because the game can't continue without the response.</summary>
    static void ShowDisconnectionScreen(RequestAttempt attempt) => Dispatch(ServerError.ParseServerStorageException(attempt.Result.Text) is { } fault
        ? new TriggerPlayerDisconnected((int)fault.Error, fault.Path)
        : new TriggerPlayerDisconnected(attempt.Result.StatusCode, DescribeFailure(attempt.Request, attempt.Result)));

    /// <summary>
    /// Loads the player's game state as soon as the server can be reached. Needed after a request without a response, which the server may have executed.
    /// </summary>
    async Task ReloadGameState()
    {
        if (isReloadingState)
            return;

        isReloadingState = true;
        try
        {
            do
                await Wait.Seconds(ReloadDelaySeconds);
            // repeats until the game state is loaded; waits while another request must be sent first, because the state would lack that request's changes
            while (!IsDestroyed
                && (World.GetSingleton<RequestOrderRules>().FindRequestToSendFirst() is not null
                    || !(await CreateStateRequest().Request<FullGameStateResponse>()).isSuccess));
        }
        finally
        {
            isReloadingState = false;
        }
    }

    static GetAPIWebRequest CreateStateRequest() =>
        new(EndpointType.GetPlayerGameState) { canFail = true, hasLoading = false, gameUpdateSettings = new GameUpdateSettings().DelayMysteryBoxes() };

    /// <summary>Gives up a request, because it had to wait for an earlier request that has failed.</summary>
    void GiveUp(TriggerWebRequest request)
    {
        if (request.canFail)
            CompleteRequest(request, new("", false, 0, "The server is out of reach"));
        else
            Dispatch(new TriggerNoInternetError());
        EndRequest(request, isCompleted: request.canFail);
    }

    /// <summary>Updates the loading screen after a request has ended. Tells the request's sender if the request was given up.</summary>
    void EndRequest(TriggerWebRequest request, bool isCompleted)
    {
        if (request.hasLoading)
            loadingCount--;
        UpdateLoadingStatus();
        if (!isCompleted)
            request.onGivenUp?.Invoke();
    }

    /// <summary>Returns the headers for all attempts of a request, including those that were registered for its endpoint.</summary>
    List<KeyValuePair<string, string>> CreateHeaders(TriggerWebRequest request)
    {
        var headers = new List<KeyValuePair<string, string>> { new(RequestHeaderNames.RequestId, Guid.NewGuid().ToString("N")) };
        if (!request.isAdminEndpoint)
        {
            var segments = HvTestABTool.GetSegmentsQueryString();
            headers.AddRange(
            [
                new(RequestHeaderNames.ContentType, "application/json"),
                new(RequestHeaderNames.BundleId, Constants.BUNDLE_ID),
                new(RequestHeaderNames.GameVersion, Constants.VERSION),
                new(RequestHeaderNames.AbTestSegment, segments.Length > 0 ? segments : "no_segment"),
                new(RequestHeaderNames.ClientGroups, HvTestABTool.groups),
            ]);
        }

        headers.AddRange(request.extraHeaders ?? []);
        if (additionalHeadersDictionary.Remove(request.endpoint, out var registered))
            headers.AddRange(registered.extraHeaders);
        return headers;
    }

    Task<HttpResult> SendAttempt(TriggerWebRequest request, List<KeyValuePair<string, string>> headers)
    {
        // add the player's token, which can have changed since the last attempt; requests of the staff are sent without it
        IEnumerable<KeyValuePair<string, string>> all = request.isAdminEndpoint
            ? headers
            // the token comes first, so that a header of the same name in the request replaces it
            : [new(RequestHeaderNames.UserToken, FirebaseController.UserToken), .. headers];
        var limit = request.endpoint is EndpointType.GetConfigsForClient or EndpointType.GetPlayerGameState ? downloadLimit : usualLimit;
        return World.TrackTask(connection!.Send(HttpMethod.Parse(request.httpVerb.ToString()),
            Constants.GetEndpointURL(request.endpoint) + request.extraURLPath.Trim(), all, request.jsonBody, limit));
    }

    /// <summary>Returns whether the response has the format that the request expects.</summary>
    static Task<bool> ReadResponse(TriggerWebRequest request, string text) => request.readResponse switch
    {
        null => Task.FromResult(true),
        var prepare when text.Length >= longResponse => BackgroundWork.Run(() => prepare(text)),
        var prepare => Task.FromResult(prepare(text)),
    };

    /// <summary>Returns whether the text is a gateway's report of a lost connection, which can have a successful HTTP status.</summary>
    static bool ReportsLostConnection(string text)
    {
        return IsInside(text) && IsInside(ReadError(text) is { } error ? error.detail ?? "" : text);

        static bool IsInside(string text) => text.Contains("connect: connection refused") || text.Contains("connection reset by");
    }

    /// <summary>Reads the server's error description. Returns null if the text isn't a JSON object.</summary>
    public static WebRequestErrorResponse? ReadError(string text)
    {
        try
        {
            return GameJson.Deserialize<WebRequestErrorResponse>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Shows a screen for errors that concern the whole game. Returns true if the request is given up because of such an error.</summary>
    bool CheckExtraordinaryServerStatus(HttpResult result, bool isLast)
    {
        if (result.HasTimedOut)
        {
            if (isLast)
                Dispatch(new TriggerNoInternetError());
            return isLast;
        }

        switch (ReadError(result.Text)?.code)
        {
            case VERSION_LOCK_ERROR_CODE:
                Dispatch(new TriggerServerVersionLock());
                return true;
            case MAINTENANCE_ERROR_CODE:
                Dispatch(new TriggerServerMaintenance(FindExpectedReturn(result.Text)));
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Returns when the server expects to be available again, in the player's time zone and format. Returns an empty text if the response doesn't say it.
    /// </summary>
    static string FindExpectedReturn(string text)
    {
        const string label = "Expected return:";
        var start = text.IndexOf(label, StringComparison.Ordinal);
        if (start < 0)
            return "";

        var date = text[(start + label.Length)..].Split('"')[0];
        return DateTime.TryParse(date, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var expected)
            ? expected.ToLocalTime().ToString("G", CultureInfo.CurrentCulture)
            : "";
    }

    static string GetErrorText(HttpResult result) => result.ErrorMessage.Length > 0 ? result.ErrorMessage : result.Text;

    static string DescribeFailure(TriggerWebRequest request, HttpResult result) =>
        $"{request.endpoint}\n{GetErrorText(result)}\n{result.Text.Replace("\\n", "\n")}\n\nUserId: {World.Current.GetSingleton<PlayerSession>().UserID}";

    /// <summary>Completes a request with a mocked response. Returns false if the mock simulates an error that the request's caller can't handle.</summary>
    bool ProcessMockedRequest(TriggerWebRequest request, RequestMock mock)
    {
        const string message = "Request is mocked.";
        if (mock.forceError && !request.canFail)
        {
            Dispatch(new TriggerPlayerDisconnected(0, message));
            return false;
        }

        CompleteRequest(request, mock.forceError ? new("{}", false, 500, message) : new(mock.json, true, 200, ""));
        return true;
    }

    static void CompleteRequest(TriggerWebRequest request, WebRequestResponse response)
    {
        try
        {
            request.asyncReturn?.Invoke(response);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"Endpoint:{request.endpoint}");
        }

        try
        {
            EventManager.Instance.DispatchEvent(new OnWebRequestCompleted(request.endpoint, GetActionName(request), response.isSuccess));
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"Endpoint:{request.endpoint}");
        }
    }

    static string GetActionName(TriggerWebRequest request) => request.endpoint == EndpointType.ByPath ? request.extraURLPath : request.endpoint.ToString();

    static void Dispatch(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);
}
