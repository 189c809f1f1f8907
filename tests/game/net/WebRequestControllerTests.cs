using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.Net;

public sealed class WebRequestControllerTests : NetworkFaultTest
{
    readonly List<GameEvent> receivedEvents = [];

    public WebRequestControllerTests()
    {
        // creates the controller, which sends the requests
        Assert.NotNull(WebRequestController.Instance);

        RecordEvents<TriggerLoadingUI>();
        RecordEvents<OnWebRequestCompleted>();
        RecordEvents<TriggerPlayerDisconnected>();
        RecordEvents<TriggerNoInternetError>();
        RecordEvents<TriggerServerMaintenance>();
        RecordEvents<TriggerServerVersionLock>();
    }

    void RecordEvents<T>() where T : GameEvent => EventManager.Instance.AddListener<T>(receivedEvents.Add);

    /// <summary>The events that show an error to the player.</summary>
    IEnumerable<GameEvent> FailureEvents => receivedEvents.Where(static gameEvent => gameEvent is not (TriggerLoadingUI or OnWebRequestCompleted));

    void AddFaults(Fault fault, int count)
    {
        for (; count > 0; count--)
            Proxy.NextFaults.Enqueue(fault);
    }

    /// <summary>Returns the method and path of a received request, for example "GET /gallery/get-info".</summary>
    static string GetMethodAndPath(string requestHead)
    {
        var firstLine = requestHead.Split("\r\n")[0];
        return firstLine.Replace(" HTTP/1.1", "");
    }

    WebResult<GameResponseBase> SendAndWait(APIWebRequestBase request)
    {
        var task = request.Request<GameResponseBase>();
        RunUntil(() => task.IsCompleted);
        return task.Result;
    }

    [Fact]
    public void Requests_go_one_after_another_under_one_loading_screen()
    {
        // sends three requests at once, and waits for their responses and all five events
        var first = new PostAPIWebRequest(EndpointType.PostRemoveMaterials).Request<GameResponseBase>();
        var second = new GetAPIWebRequest(EndpointType.GetGallery).Request<GameResponseBase>();
        var third = new PostAPIWebRequest("lighthouse/light").Request<GameResponseBase>();
        RunUntil(() => third.IsCompleted && receivedEvents.Count == 5);

        Assert.True(first.IsCompletedSuccessfully);
        Assert.True(second.IsCompletedSuccessfully);
        Assert.Equal(["POST /player/remove-materials", "GET /gallery/get-info", "POST /lighthouse/light"],
            Proxy.ReceivedRequests.Select(GetMethodAndPath));
        Assert.Equal([
            new TriggerLoadingUI(doShow: true, UILoadingScreen.LoadingScreenType.MINIMAL),
            new OnWebRequestCompleted(EndpointType.PostRemoveMaterials, "PostRemoveMaterials"),
            new OnWebRequestCompleted(EndpointType.GetGallery, "GetGallery"),
            new OnWebRequestCompleted(EndpointType.ByPath, "lighthouse/light"),
            new TriggerLoadingUI(doShow: false, UILoadingScreen.LoadingScreenType.MINIMAL),
        ], receivedEvents);
    }

    /// <param name="lostResponses">How many responses to the report of an auction are lost.</param>
    /// <param name="expectedRequests">The last parts of the paths of all sent requests.</param>
    [Theory]
    [InlineData(0, "finish,remove-materials")]
    [InlineData(1, "finish")]
    public void Unconfirmed_request_is_sent_first_and_blocks_others_if_it_fails(int lostResponses, string expectedRequests)
    {
        // the report of an auction must be sent again before any other request, until the server has confirmed it
        var isReportUnconfirmed = true;
        World.GetSingleton<RequestOrderRules>().FindRequestToSendFirst = () => isReportUnconfirmed ? CreateReport() : null;
        AddFaults(Fault.ClosedBeforeResponse, lostResponses);

        var result = SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { canFail = true });

        // the other request can only succeed after the report
        var wasReportConfirmed = !isReportUnconfirmed;
        Assert.Equal(wasReportConfirmed, result.isSuccess);
        var lastPathParts = Proxy.ReceivedRequests.Select(static head => GetMethodAndPath(head).Split('/')[^1]);
        Assert.Equal(expectedRequests, string.Join(',', lastPathParts));

        TriggerWebRequest CreateReport() => new PostAPIWebRequest(EndpointType.PostFinishAuction) { canFail = true }
            .CreateRequest<GameResponseBase>(response => isReportUnconfirmed = !response.isSuccess).Request;
    }

    /// <summary>
    /// After a lost response, the game loads the player's data again. It must send the auction's report first, because the server's data is too old without it.
    /// </summary>
    [Fact]
    public void Reload_after_a_lost_response_waits_for_unconfirmed_requests()
    {
        var isReportUnconfirmed = false;
        World.GetSingleton<RequestOrderRules>().FindRequestToSendFirst = () =>
            isReportUnconfirmed ? new PostAPIWebRequest(EndpointType.PostFinishAuction).CreateRequest<GameResponseBase>().Request : null;

        // the response to this request is lost
        Proxy.NextFaults.Enqueue(Fault.ClosedBeforeResponse);
        SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { canFail = true });

        // the game must not load the data during the next 10 seconds, because a report is unconfirmed
        isReportUnconfirmed = true;
        var remainingSteps = 10 * GameTime.StepsPerSecond;
        RunUntil(() => remainingSteps-- <= 0); // only counts the steps
        Assert.Single(Proxy.ReceivedRequests);

        // the server has confirmed the report, so the game must load the data now
        isReportUnconfirmed = false;
        RunUntil(() => Proxy.ReceivedRequests.Count == 2);
        Assert.Equal("GET /player/game-state", GetMethodAndPath(Proxy.ReceivedRequests[1]));
    }

    /// <param name="expectedSeconds">The pauses between the attempts take 0.5 + 1 + 1.5 + 2 + 2.5 = 7.5 seconds. Without a response, each of the five failed
    /// attempts also takes 15 seconds.</param>
    [Theory]
    [InlineData(Fault.ClosedBeforeResponse, 7.5)]
    [InlineData(Fault.ClosedDuringResponse, 7.5)]
    [InlineData(Fault.Status500, 7.5)]
    [InlineData(Fault.NoResponse, 82.5)]
    public void Failed_request_is_repeated_five_times_with_the_same_id(Fault fault, double expectedSeconds)
    {
        AddFaults(fault, count: 5);
        var startTime = Clock.GetTimestamp();
        var result = SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials));
        var elapsedSeconds = Clock.GetElapsedTime(startTime).TotalSeconds;

        // the last of the six attempts succeeds, and the player sees no error
        Assert.InRange(elapsedSeconds, expectedSeconds, expectedSeconds * 1.1);
        Assert.True(result.isSuccess);
        Assert.Equal(6, Proxy.ReceivedRequests.Count);
        Assert.Single(Proxy.ReceivedRequests.Select(GetIdHeader).Distinct());
        Assert.Empty(FailureEvents);

        static string GetIdHeader(string requestHead) =>
            requestHead.Split("\r\n").Single(static line => line.StartsWith(RequestHeaderNames.RequestId));
    }

    [Theory]
    [InlineData(Fault.ClosedBeforeResponse, typeof(TriggerPlayerDisconnected))]
    [InlineData(Fault.Status500, typeof(TriggerPlayerDisconnected))]
    [InlineData(Fault.NoResponse, typeof(TriggerNoInternetError))]
    public void Request_that_always_fails_shows_one_error_and_stops_its_caller(Fault fault, Type expectedEvent)
    {
        // the first attempt and all five repeats fail
        AddFaults(fault, count: 6);
        using var folder = new TemporaryFolder();
        var reportPath = Path.Combine(folder.FolderPath, "crashes.txt");
        using var reporter = new CrashReporter(reportPath);

        var hasCallerContinued = false;
        var hasCallerCleanedUp = false;
        SendAndRecordOutcome().Forget();
        var nextRequest = new GetAPIWebRequest(EndpointType.GetGallery).Request<GameResponseBase>();
        RunUntil(() => nextRequest.IsCompleted);

        // the player sees one error, and the method that has sent the request is cancelled
        Assert.Equal(expectedEvent, Assert.Single(FailureEvents).GetType());
        Assert.False(hasCallerContinued);
        Assert.True(hasCallerCleanedUp);

        // the next request must still be sent
        Assert.True(nextRequest.Result.isSuccess);

        Assert.True(File.Exists(reportPath), "the crash reporter has written no file");
        Assert.Contains("Request failed: PostRemoveMaterials", File.ReadAllText(reportPath));

        async Task SendAndRecordOutcome()
        {
            // the request fails, so this method must not continue after it, but still run its finally block
            try
            {
                await new PostAPIWebRequest(EndpointType.PostRemoveMaterials).Request<GameResponseBase>();
                hasCallerContinued = true;
            }
            finally
            {
                hasCallerCleanedUp = true;
            }
        }
    }

    /// <param name="retryCount">How often the request may be repeated.</param>
    /// <param name="expectedRequests">The first attempt and all repeats.</param>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(2, 3)]
    public void Request_with_canFail_returns_the_error_to_its_caller(int retryCount, int expectedRequests)
    {
        Proxy.ResponseWithoutServer = (409, """{"code":40010,"detail":"x"}""");
        var result = SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { canFail = true, canFailAutoRetriesCount = retryCount });

        Assert.False(result.isSuccess);
        Assert.Equal(409L, result.response.responseCode);
        Assert.Equal(40010, result.Result?.requestCode);

        // after the refusal, the game also loads the player's data, but with a GET request
        var postRequestCount = Proxy.ReceivedRequests.Count(static head => head.StartsWith("POST", StringComparison.Ordinal));
        Assert.Equal(expectedRequests, postRequestCount);
    }

    /// <summary>When the server refuses an action, the game must load the player's current data, because it believed that the action was possible.</summary>
    /// <param name="refusedPath">Path of the refused requests. In the last case, the request for the current data is refused, too.</param>
    [Theory]
    [InlineData(false, "remove-materials")]
    [InlineData(true, "remove-materials")]
    [InlineData(false, "player/")]
    public void Refused_request_reloads_the_player_data_and_does_not_end_the_game(bool canFail, string refusedPath)
    {
        RecordEvents<TriggerOpenPopup>();
        Proxy.RefusedPath = refusedPath;
        var request = new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { canFail = canFail, canFailAutoRetriesCount = 5 }.Request<GameResponseBase>();
        RunUntil(() => request.IsCompleted);

        // the request is only cancelled, and a popup only shown, if the caller can't handle the failure
        Assert.Equal(!canFail, request.IsCanceled);
        string[] expectedPopups = canFail ? [] : [GenericErrorPopup.PageName];
        Assert.Equal(expectedPopups, FailureEvents.Cast<TriggerOpenPopup>().Select(static command => command.targetPopup));

        // a refused request is repeated only twice, even if more repeats are allowed; then the player's data is loaded
        Assert.Equal(4, Proxy.ReceivedRequests.Count);
        Assert.Equal("GET /player/game-state", GetMethodAndPath(Proxy.ReceivedRequests[^1]));

        // afterwards, the game can send requests as usual
        Proxy.RefusedPath = null;
        Assert.True(SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials)).isSuccess);
    }

    [Fact]
    public void Request_with_canFail_is_repeated_only_once_if_it_times_out()
    {
        // the server never answers; for other errors, the request would be repeated up to five times
        AddFaults(Fault.NoResponse, count: 6);
        var result = SendAndWait(new PostAPIWebRequest(EndpointType.PostFinishAuction) { canFail = true, canFailAutoRetriesCount = 5 });

        // the first attempt and one repeat
        Assert.False(result.isSuccess);
        Assert.Equal(2, Proxy.ReceivedRequests.Count);
        Assert.Empty(FailureEvents);
    }

    [Fact]
    public void Request_without_a_response_is_not_successful()
    {
        Proxy.NextFaults.Enqueue(Fault.ClosedBeforeResponse);
        var result = SendAndWait(new GetAPIWebRequest(EndpointType.GetGallery) { canFail = true });
        Assert.False(result.isSuccess);
        Assert.Equal(0L, result.response.responseCode);
        Assert.Null(result.Result);
    }

    /// <param name="expectedReturn">A part of the text that says when the server will be available again. Empty if there is no such text.</param>
    [Theory]
    [InlineData("""{"code":40004}""", "")] // the server no longer accepts this version of the game
    [InlineData("""{"code":"40099","detail":"Expected return:2026-03-01T10:00:00Z"}""", "2026")]
    [InlineData("""{"code":40099,"detail":"soon"}""", "")] // maintenance without a known end
    [InlineData("""{"code":50001,"detail":"/a/full/disk"}""", "", 500)] // the server's disk is full
    public void Maintenance_version_and_disk_errors_are_reported_without_a_retry(string body, string expectedReturn, int status = 409)
    {
        Proxy.ResponseWithoutServer = (status, body);
        var task = new PostAPIWebRequest(EndpointType.PostRemoveMaterials).Request<GameResponseBase>();
        RunUntil(() => task.IsCompleted);

        Assert.True(task.IsCanceled);
        Assert.Single(Proxy.ReceivedRequests);
        var shownReturn = Assert.Single(FailureEvents) is TriggerServerMaintenance maintenance ? maintenance.expectedReturn : "";
        Assert.Contains(expectedReturn, shownReturn);
    }

    /// <param name="expectedCode">The code that the game reads in the response. Null if the response must count as a failure.</param>
    [Theory]
    [InlineData("""{"code":7,"rewardsData":[{"value":3}]}""", Fault.OtherEncoding, 7)]
    [InlineData("""{"code":7}""", Fault.UnknownEncoding, 7)]
    [InlineData("""{"code":8,"player":"connection reset by"}""", Fault.None, 8)]
    [InlineData("{}", Fault.WebPage, null)]
    [InlineData("""{"code":{}}""", Fault.None, null)]
    [InlineData("", Fault.None, null)]
    public void Response_is_successful_only_if_its_content_can_be_read(string body, Fault fault, int? expectedCode)
    {
        Proxy.ResponseWithoutServer = (200, body);
        Proxy.NextFaults.Enqueue(fault);
        var result = SendAndWait(new GetAPIWebRequest(EndpointType.GetGallery) { canFail = true });

        Assert.Equal(expectedCode is not null, result.isSuccess);
        Assert.Equal(expectedCode, result.Result?.requestCode);
        Assert.Single(Proxy.ReceivedRequests);
    }

    [Theory]
    [InlineData("upstream: connect: connection refused")]
    [InlineData("""{"detail":"read: connection reset by peer"}""")]
    public void Response_that_reports_a_lost_connection_counts_as_a_failure(string body)
    {
        Proxy.ResponseWithoutServer = (200, body);
        Assert.False(SendAndWait(new GetAPIWebRequest(EndpointType.GetGallery) { canFail = true }).isSuccess);
    }

    [Fact]
    public void Additional_headers_and_mocks_apply_only_to_the_next_request()
    {
        // the mock must answer the request, so that it isn't sent
        EventManager.Instance.DispatchEvent(new TriggerMockRequestOneTime(EndpointType.GetGallery, """{"code":5}"""));
        Assert.Equal(5, SendAndWait(new GetAPIWebRequest(EndpointType.GetGallery)).Result?.requestCode);
        Assert.Empty(Proxy.ReceivedRequests);

        // sends a request twice: only the first time, it may contain the additional header "ftuefree"
        EventManager.Instance.DispatchEvent(new TriggerWebRequestAdditionalHeaders(EndpointType.GetGallery, [new("ftuefree", "1")]));
        var request = new GetAPIWebRequest(EndpointType.GetGallery);

        // sets the same header twice, of which only the last value may be sent
        request.AddHeader(RequestHeaderNames.GameVersion, "0");
        request.AddHeader(RequestHeaderNames.GameVersion, "2");

        SendAndWait(request);
        SendAndWait(request);
        var haveAdditionalHeader = Proxy.ReceivedRequests.Select(static head => head.Contains("ftuefree: 1"));
        Assert.Equal([true, false], haveAdditionalHeader);
        Assert.All(Proxy.ReceivedRequests, static head => Assert.Contains($"{RequestHeaderNames.GameVersion}: 2", head));
    }

    [Fact]
    public void Request_with_both_body_keys_and_JSON_text_throws_an_exception()
    {
        var request = new PostAPIWebRequest(EndpointType.PostRemoveMaterials);
        request.AddBody("a", CurrencyType.HC);
        request.AddJsonBody("{}");
        Assert.Throws<InvalidOperationException>(() => request.Request<GameResponseBase>().Forget());
        Assert.Empty(receivedEvents);
    }

    [Fact]
    public void No_request_is_sent_during_forced_maintenance()
    {
        GameData.Get<SettingsGameConfigScriptable>().Data = new() { forceMaintenanceOnGoogle = true };
        var task = new GetAPIWebRequest(EndpointType.GetGallery) { canFail = true }.Request<GameResponseBase>();
        RunUntil(() => task.IsCompleted);
        Assert.Equal([new TriggerServerMaintenance()], FailureEvents);
        Assert.Empty(Proxy.ReceivedRequests);
    }

    [Fact]
    public void Unencrypted_connection_to_another_machine_is_refused()
    {
        APIEndpoints.SetAddresses(new ServerAddresses().WithDefaultAddress("http://example.com/"));
        var result = SendAndWait(new GetAPIWebRequest(EndpointType.GetGallery) { canFail = true });
        Assert.Contains("can only be reached over a secure connection", result.response.responseInfoMessage);
    }
}
