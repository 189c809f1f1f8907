namespace Vantor;

/// <summary>Sends all requests to the game server, one after another. Other code sends them as <see cref="TriggerWebRequest"/> events.</summary>
public sealed partial class WebRequestController : Singleton<WebRequestController>
{
    const int MAINTENANCE_ERROR_CODE = 40099;
    const int VERSION_LOCK_ERROR_CODE = 40004;
    const int UNKNOWN_CALLER_STATUS = 401;

    /// <summary>A response with at least this many characters is read on another thread, so that it doesn't delay a frame.</summary>
    const int LongResponseLength = 30_000;

    /// <summary>Seconds between two attempts to load the game state again.</summary>
    const float ReloadDelaySeconds = 2;

    /// <summary>Seconds between the end of a request and the start of the next one.</summary>
    const float PauseAfterRequestSeconds = 0.05f;

    static readonly TimeSpan usualTimeLimit = TimeSpan.FromSeconds(15);

    /// <summary>The time limit for requests with a long response, such as the full game state.</summary>
    static readonly TimeSpan downloadTimeLimit = TimeSpan.FromSeconds(60);

    readonly Listeners listeners = new();
    readonly Queue<TriggerWebRequest> queueRequests = [];

    /// <summary>Headers that are added to the next request to an endpoint.</summary>
    readonly Dictionary<EndpointType, TriggerWebRequestAdditionalHeaders> additionalHeadersDictionary = [];
    readonly List<RequestMock> oneTimeMocks = [];

    /// <summary>Seconds before a mocked response arrives.</summary>
    public float oneTimeMockedRequestDelay = 0.2f;

    ServerConnection? connection;

    /// <summary>How many <see cref="Dispatch_Requests"/> are running. At most 1, unless simultaneous requests are allowed.</summary>
    int dispatchers;

    /// <summary>How many of the waiting and running requests need the loading screen.</summary>
    int loadingCount;
    bool loadingIsEnable;
    bool allowSimultaneousRequests;
    bool isReloadingState;

    /// <summary>True while the message about a refused request waits until a room is loaded again.</summary>
    bool isRefusalMessagePending;

    /// <summary>True while the player reads that a request was refused, or will read it soon.</summary>
    public bool IsRefusalMessageOpen => isRefusalMessagePending || GameData.Pages.IsTopPopup(GenericErrorPopup.PageName);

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

    /// <summary>Adds a request to the queue, and starts to send the queue if this isn't already happening.</summary>
    void DoWebRequest(TriggerWebRequest request)
    {
        queueRequests.Enqueue(request);
        if (request.hasLoading)
            loadingCount++;
        UpdateLoadingStatus();

        // this routine sends all requests in the queue, so a second one is only needed for simultaneous requests
        var isQueueBeingSent = dispatchers > 0;
        if (!isQueueBeingSent || allowSimultaneousRequests)
            StartRoutine(Dispatch_Requests());
    }

    /// <summary>Shows the loading screen as long as any request that needs it is waiting or running, and hides the screen afterwards.</summary>
    void UpdateLoadingStatus()
    {
        var isLoadingNeeded = loadingCount > 0;
        if (loadingIsEnable == isLoadingNeeded)
            return;

        loadingIsEnable = isLoadingNeeded;
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerLoadingUI(loadingIsEnable, UILoadingScreen.LoadingScreenType.MINIMAL));
    }

    /// <summary>Sends all waiting requests, one after another.</summary>
    IEnumerator Dispatch_Requests()
    {
        dispatchers++;
        try
        {
            // waits for the end of the frame, so that all requests of this frame are sent in their order
            yield return WaitEndOfFrame.Instance;
            while (queueRequests.TryDequeue(out var request))
                yield return SendInOrder(request);
        }
        finally
        {
            dispatchers--;
        }
    }

    /// <summary>Sends a request. If the server must receive another one before, such as the report of an auction, sends that one first.</summary>
    IEnumerator SendInOrder(TriggerWebRequest request)
    {
        var firstRequest = FindRequestToSendBefore(request);
        if (firstRequest is not null)
        {
            yield return Routine_DoWebRequest(firstRequest);

            // a request that the server has confirmed isn't found again
            var hasFirstRequestFailed = FindRequestToSendBefore(request) is not null;
            if (hasFirstRequestFailed)
            {
                GiveUp(request);
                yield break;
            }
        }

        yield return Routine_DoWebRequest(request);
    }

    /// <summary>Returns an unconfirmed request, such as the report of an auction, if the server must receive it before this request. Null otherwise.</summary>
    TriggerWebRequest? FindRequestToSendBefore(TriggerWebRequest request) =>
        RequestOrderRules.MustWaitForFirstRequest(request) ? World.GetSingleton<RequestOrderRules>().FindRequestToSendFirst() : null;

    /// <summary>Sends a request, and repeats it until it has a response or is given up.</summary>
    IEnumerator Routine_DoWebRequest(TriggerWebRequest request)
    {
        var progress = new RequestProgress();
        try
        {
            var headers = CreateHeaders(request);
            for (var number = 0; progress.NeedsAttempt; number++)
            {
                // stays false unless this attempt finds out that the request must be repeated
                progress.NeedsAttempt = false;
                yield return RunAttempt(request, headers, number, progress);
            }
        }
        finally
        {
            EndRequest(request, progress.IsCompleted);
        }
    }

    /// <summary>Sends a request once, or answers it with a mock, and processes the result.</summary>
    /// <param name="headers">The headers that are the same for all attempts.</param>
    /// <param name="number">The number of the attempt, starting at 0.</param>
    IEnumerator RunAttempt(TriggerWebRequest request, List<KeyValuePair<string, string>> headers, int number, RequestProgress progress)
    {
        if (GameData.Get<SettingsGameConfigScriptable>().Data.forceMaintenanceOnGoogle)
        {
            Dispatch(new TriggerServerMaintenance());
            yield break;
        }

        var mock = oneTimeMocks.Find(candidate => candidate.endpoint == request.endpoint);
        if (mock is not null)
        {
            yield return new WaitSeconds(oneTimeMockedRequestDelay);
            oneTimeMocks.Remove(mock);
            progress.IsCompleted = ProcessMockedRequest(request, mock);
            yield break;
        }

        var sending = SendAttempt(request, headers);
        yield return sending;
        var result = sending.Result;

        // restarts a local server that hangs, because every repeat would time out, too
        if (result.HasTimedOut && World.Scenes.Find<LocalServer>() is { } server)
            yield return server.RestartIfNotResponding();

        var isRepeat = number > 0;
        if (!result.IsSuccess && isRepeat)
            LogFailure(request, result);
        if (!result.IsSuccess && CheckExtraordinaryServerStatus(result, isLast: number == Constants.NETWORK_RETRY_LIMIT))
            yield break;

        var reading = ReadResponse(request, result.Text);
        if (!reading.IsCompleted)
            yield return reading;

        var attempt = new RequestAttempt(request, number, result, IsReadable: reading.Result);
        if (attempt.IsFinal)
            yield return FinishRequest(attempt, progress);
        else
            yield return PrepareRepeat(attempt, progress);
    }

    /// <summary>Waits until the request can be repeated. If it was repeated too often, shows the disconnection screen instead.</summary>
    static IEnumerator PrepareRepeat(RequestAttempt attempt, RequestProgress progress)
    {
        // a full disk is reported at once, because only the player can free space
        var mustReportFullDisk = !attempt.Request.canFail && ReportsFullDisk(attempt.Result);
        if (attempt.Number == Constants.NETWORK_RETRY_LIMIT || mustReportFullDisk)
        {
            ShowDisconnectionScreen(attempt);
            yield break;
        }

        yield return WaitBeforeRepeat(attempt);
        progress.NeedsAttempt = true;
    }

    /// <summary>Gives the result of the last attempt to the request's sender. If the sender doesn't handle refusals, tells the player about them.</summary>
    IEnumerator FinishRequest(RequestAttempt attempt, RequestProgress progress)
    {
        if (attempt.IsRefusedByServer)
            yield return UpdateOutdatedData();

        // EndRequest then tells the sender that the request was given up
        var isGivenUp = attempt.IsRefusedByServer && !attempt.Request.canFail;
        if (isGivenUp)
        {
            ReportRefusal(attempt.Request);
            yield break;
        }

        progress.IsCompleted = true;
        CompleteAttempt(attempt);
        yield return new WaitRealSeconds(PauseAfterRequestSeconds);
    }

    /// <summary>Loads the player's full game state. Needed after a refused request, which shows that the game's data is out of date.</summary>
    IEnumerator UpdateOutdatedData()
    {
        var request = CreateStateRequest().CreateRequest<FullGameStateResponse>().Request;
        return Routine_DoWebRequest(request);
    }

    /// <summary>Logs a failed attempt. Logs it as an exception, because the crash reporter ignores other errors.</summary>
    static void LogFailure(TriggerWebRequest request, HttpResult result)
    {
        var statusText = result.StatusCode == 0 ? "" : result.StatusCode.ToString(CultureInfo.InvariantCulture);
        Log.Exception(new HttpRequestException($"Request failed: {GetActionName(request)} - {statusText}"));
    }

    static bool ReportsFullDisk(HttpResult result) => ServerError.ParseServerStorageException(result.Text) is { Error: StorageError.DiskFull };

    /// <summary>Waits before a request is repeated, longer after each attempt. Loads a new token first if the old one may be the problem.</summary>
    static IEnumerator WaitBeforeRepeat(RequestAttempt attempt)
    {
        if (attempt.NeedsNewToken)
        {
            var tokenTask = FirebaseController.GetToken();
            yield return new WaitUntil(() => tokenTask.IsCompleted);
        }

        // the first attempt has the number 0
        var attempts = attempt.Number + 1;
        yield return new WaitSeconds(attempts * Constants.NETWORK_RETRY_BASE_DELAY);
    }

    /// <summary>Tells the player, and then the rest of the game, that the server has refused a request.</summary>
    void ReportRefusal(TriggerWebRequest request)
    {
        // several refused requests share one popup, until the player closes it
        if (!IsRefusalMessageOpen)
        {
            var isInsideBuilding = World.Scenes.FindAll<ScenePages>().Exists(static pages => pages.isSceneInsideBuilding);
            if (isInsideBuilding)
                StartRoutine(OpenRefusalMessageInRoom());
            else
                OpenRefusalMessage();
        }

        Dispatch(new OnRequestRefused(GetActionName(request)));
    }

    static void OpenRefusalMessage() => Dispatch(new TriggerOpenPopup(GenericErrorPopup.PageName));

    /// <summary>
    /// After a refused request, a room is loaded again with the new game state. Opens the message afterwards, because the loading screen would cover it.
    /// </summary>
    IEnumerator OpenRefusalMessageInRoom()
    {
        const float secondsUntilLoadingStarts = 0.2f, secondsUntilRoomIsVisible = 0.4f;
        isRefusalMessagePending = true;
        try
        {
            yield return new WaitRealSeconds(secondsUntilLoadingStarts);
            yield return new WaitWhile(IsLoadingRoom);
            yield return new WaitRealSeconds(secondsUntilRoomIsVisible);
        }
        finally
        {
            isRefusalMessagePending = false;
        }

        OpenRefusalMessage();

        bool IsLoadingRoom() => World.Scenes.Find<UILoadingScreen>()?.IsShow(UILoadingScreen.LoadingScreenType.GATE_TRANSITION) == true;
    }

    /// <summary>Gives the response to the request's sender. If the server hasn't answered, also loads the game state again.</summary>
    void CompleteAttempt(RequestAttempt attempt)
    {
        var result = attempt.Result;
        var response = new WebRequestResponse(result.Text, attempt.IsSuccess, result.StatusCode, GetErrorText(result));
        CompleteRequest(attempt.Request, response);
        if (response.HasNoServerResponse && attempt.Request.ChangesPlayerData)
            ReloadGameState().Forget();
    }

    /// <summary>Shows the disconnection screen, because the game can't continue without the response.</summary>
    static void ShowDisconnectionScreen(RequestAttempt attempt)
    {
        var result = attempt.Result;
        if (ServerError.ParseServerStorageException(result.Text) is { } fileError)
            Dispatch(new TriggerPlayerDisconnected((int)fileError.Error, fileError.Path));
        else
            Dispatch(new TriggerPlayerDisconnected(result.StatusCode, DescribeFailure(attempt.Request, result)));
    }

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
            var isLoaded = false;
            while (!isLoaded)
            {
                await Wait.Seconds(ReloadDelaySeconds);
                if (IsDestroyed)
                    return;

                // the game state would lack the changes of a request that the server hasn't received yet
                var hasUnsentRequest = World.GetSingleton<RequestOrderRules>().FindRequestToSendFirst() is not null;
                if (hasUnsentRequest)
                    continue;

                // this response also updates the player's data
                var response = await CreateStateRequest().Request<FullGameStateResponse>();
                isLoaded = response.isSuccess;
            }
        }
        finally
        {
            isReloadingState = false;
        }
    }

    /// <summary>Creates a request for the player's full game state. It runs in the background, without a loading screen.</summary>
    static GetAPIWebRequest CreateStateRequest() =>
        new(EndpointType.GetPlayerGameState) { canFail = true, hasLoading = false, gameUpdateSettings = new GameUpdateSettings().DelayMysteryBoxes() };

    /// <summary>Gives up a request, because it had to wait for an earlier request that has failed.</summary>
    void GiveUp(TriggerWebRequest request)
    {
        if (request.canFail)
            CompleteRequest(request, new(responseText: "", isSuccess: false, responseCode: 0, "The server is out of reach"));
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
        // by this ID, the server recognises a repeated request and doesn't execute it again
        var headers = new List<KeyValuePair<string, string>> { new(RequestHeaderNames.RequestId, Guid.NewGuid().ToString("N")) };
        if (!request.isAdminEndpoint)
            headers.AddRange(GetClientHeaders());
        headers.AddRange(request.extraHeaders ?? []);

        // these headers were registered for only one request
        if (additionalHeadersDictionary.Remove(request.endpoint, out var registered))
            headers.AddRange(registered.extraHeaders);
        return headers;
    }

    /// <summary>Returns the headers that describe this client. Requests of the staff don't have them.</summary>
    static KeyValuePair<string, string>[] GetClientHeaders()
    {
        var segments = HvTestABTool.GetSegmentsQueryString();
        return
        [
            new(RequestHeaderNames.ContentType, "application/json"),
            new(RequestHeaderNames.BundleId, Constants.BUNDLE_ID),
            new(RequestHeaderNames.GameVersion, Constants.VERSION),
            new(RequestHeaderNames.AbTestSegment, segments.Length > 0 ? segments : "no_segment"),
            new(RequestHeaderNames.ClientGroups, HvTestABTool.groups),
        ];
    }

    /// <summary>Sends a request once.</summary>
    /// <param name="headers">The headers that are the same for all attempts.</param>
    Task<HttpResult> SendAttempt(TriggerWebRequest request, List<KeyValuePair<string, string>> headers)
    {
        // the token is added for each attempt, because it can have changed
        if (!request.isAdminEndpoint)
            headers = [new(RequestHeaderNames.UserToken, FirebaseController.UserToken), .. headers];

        var method = HttpMethod.Parse(request.httpVerb.ToString());
        var address = Constants.GetEndpointURL(request.endpoint) + request.extraURLPath.Trim();
        var hasLongResponse = request.endpoint is EndpointType.GetConfigsForClient or EndpointType.GetPlayerGameState;
        var timeLimit = hasLongResponse ? downloadTimeLimit : usualTimeLimit;
        return World.TrackTask(connection!.Send(method, address, headers, request.jsonBody, timeLimit));
    }

    /// <summary>Reads a response with the method that the request contains. Returns whether the response has the expected format.</summary>
    static Task<bool> ReadResponse(TriggerWebRequest request, string text)
    {
        var readResponse = request.readResponse;
        if (readResponse is null)
            return Task.FromResult(true);

        return text.Length >= LongResponseLength ? BackgroundWork.Run(() => readResponse(text)) : Task.FromResult(readResponse(text));
    }

    /// <summary>Returns whether the text is a gateway's report of a lost connection, which can have a successful HTTP status.</summary>
    static bool ReportsLostConnection(string text)
    {
        if (!MentionsLostConnection(text))
            return false;

        // in a JSON text, only the error description counts, because a player's name can contain the same words by chance
        var error = ReadError(text);
        return error is null || MentionsLostConnection(error.detail ?? "");
    }

    static bool MentionsLostConnection(string text) => text.Contains("connect: connection refused") || text.Contains("connection reset by");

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
    /// <param name="isLast">False if the request can be repeated.</param>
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

        // the date ends at the quotation mark that closes the JSON text
        var textAfterLabel = text[(start + label.Length)..];
        var date = textAfterLabel.Split('"')[0];
        var isDate = DateTime.TryParse(date, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var expectedReturn);
        return isDate ? expectedReturn.ToLocalTime().ToString("G", CultureInfo.CurrentCulture) : "";
    }

    static string GetErrorText(HttpResult result) => result.ErrorMessage.Length > 0 ? result.ErrorMessage : result.Text;

    static string DescribeFailure(TriggerWebRequest request, HttpResult result) =>
        $"{request.endpoint}\n{GetErrorText(result)}\n{result.Text.Replace("\\n", "\n")}\n\nUserId: {World.Current.GetSingleton<PlayerSession>().UserID}";

    /// <summary>Completes a request with a mocked response. Returns false if the mock simulates an error that the request's caller can't handle.</summary>
    static bool ProcessMockedRequest(TriggerWebRequest request, RequestMock mock)
    {
        if (!mock.forceError)
        {
            CompleteRequest(request, new(mock.json, isSuccess: true, responseCode: 200, responseInfoMessage: ""));
            return true;
        }

        const string errorMessage = "Request is mocked.";
        if (request.canFail)
        {
            CompleteRequest(request, new(responseText: "{}", isSuccess: false, responseCode: 500, errorMessage));
            return true;
        }

        // shows the disconnection screen
        Dispatch(new TriggerPlayerDisconnected(errorCode: 0, errorMessage));
        return false;
    }

    /// <summary>Gives the response to the request's sender, and then to all listeners of <see cref="OnWebRequestCompleted"/>.</summary>
    static void CompleteRequest(TriggerWebRequest request, WebRequestResponse response)
    {
        RunAndLogErrors(() => request.asyncReturn?.Invoke(response));
        RunAndLogErrors(() => Dispatch(new OnWebRequestCompleted(request.endpoint, GetActionName(request), response.isSuccess)));

        void RunAndLogErrors(Action action)
        {
            try
            {
                action();
            }
            catch (Exception failure)
            {
                Log.Exception(failure, $"Endpoint:{request.endpoint}");
            }
        }
    }

    /// <summary>Returns the name of a request for logs and events: the endpoint's name, or the path if the endpoint has no name.</summary>
    static string GetActionName(TriggerWebRequest request) => request.endpoint == EndpointType.ByPath ? request.extraURLPath : request.endpoint.ToString();

    static void Dispatch(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    /// <summary>What is known about a request between its attempts.</summary>
    sealed class RequestProgress
    {
        /// <summary>True if the request must be sent for the first time or again.</summary>
        public bool NeedsAttempt = true;

        /// <summary>True if the request's sender has received a response. Otherwise the request was given up.</summary>
        public bool IsCompleted;
    }
}
