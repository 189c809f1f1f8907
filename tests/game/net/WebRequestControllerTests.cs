using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.Net;

public sealed class WebRequestControllerTests : NetworkFaultTest
{
    /// <summary>The events about requests, in the order in which the game has sent them.</summary>
    readonly List<GameEvent> receivedEvents = [];

    public WebRequestControllerTests()
    {
        // the first use of this property creates the controller that sends all requests
        Assert.NotNull(WebRequestController.Instance);

        // the events of successful requests
        RecordEvents<TriggerLoadingUI>();
        RecordEvents<OnWebRequestCompleted>();

        // the events that show an error to the player
        RecordEvents<TriggerPlayerDisconnected>();
        RecordEvents<TriggerNoInternetError>();
        RecordEvents<TriggerServerMaintenance>();
        RecordEvents<TriggerServerVersionLock>();
    }

    /// <summary>Adds all future events of a type to <see cref="receivedEvents"/>.</summary>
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

    void RunSeconds(int seconds)
    {
        var remainingSteps = seconds * GameTime.StepsPerSecond;
        RunUntil(() => remainingSteps-- <= 0);
    }

    [Fact]
    public void Requests_go_one_after_another_under_one_loading_screen()
    {
        // the expected events: the loading screen appears once, each request is completed, and the loading screen disappears
        GameEvent[] expectedEvents =
        [
            new TriggerLoadingUI(doShow: true, UILoadingScreen.LoadingScreenType.MINIMAL),
            new OnWebRequestCompleted(EndpointType.PostRemoveMaterials, "PostRemoveMaterials"),
            new OnWebRequestCompleted(EndpointType.GetGallery, "GetGallery"),
            new OnWebRequestCompleted(EndpointType.ByPath, "lighthouse/light"),
            new TriggerLoadingUI(doShow: false, UILoadingScreen.LoadingScreenType.MINIMAL),
        ];

        // sends three requests at once; the third one names its path itself
        var first = new PostAPIWebRequest(EndpointType.PostRemoveMaterials).Request<GameResponseBase>();
        var second = new GetAPIWebRequest(EndpointType.GetGallery).Request<GameResponseBase>();
        var third = new PostAPIWebRequest("lighthouse/light").Request<GameResponseBase>();
        RunUntil(() => third.IsCompleted && receivedEvents.Count == expectedEvents.Length);

        Assert.True(first.IsCompletedSuccessfully);
        Assert.True(second.IsCompletedSuccessfully);
        Assert.Equal(["POST /player/remove-materials", "GET /gallery/get-info", "POST /lighthouse/light"],
            Proxy.ReceivedRequests.Select(GetMethodAndPath));
        Assert.Equal(expectedEvents, receivedEvents);
    }

    /// <summary>The game must send the report of an auction before any other request, until the server has confirmed the report.</summary>
    /// <param name="lostResponses">How many responses to the report are lost.</param>
    /// <param name="expectedRequests">The last parts of the paths of all sent requests.</param>
    [Theory]
    [InlineData(0, "finish,remove-materials")]
    [InlineData(1, "finish")]
    public void Unconfirmed_request_is_sent_first_and_blocks_others_if_it_fails(int lostResponses, string expectedRequests)
    {
        // before each request, the game asks this function whether another request must be sent first
        var isReportConfirmed = false;
        World.GetSingleton<RequestOrderRules>().FindRequestToSendFirst = CreateReportUnlessConfirmed;

        // sends another request, for which the game must first send the report
        AddFaults(Fault.ClosedBeforeResponse, lostResponses);
        var result = SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { canFail = true });
        var lastPathParts = Proxy.ReceivedRequests.Select(static head => GetMethodAndPath(head).Split('/')[^1]);
        Assert.Equal(expectedRequests, string.Join(',', lastPathParts));

        // if the report isn't confirmed, the other request must fail, too
        Assert.Equal(isReportConfirmed, result.isSuccess);

        TriggerWebRequest? CreateReportUnlessConfirmed()
        {
            if (isReportConfirmed)
                return null;

            var report = new PostAPIWebRequest(EndpointType.PostFinishAuction) { canFail = true };
            return report.CreateRequest<GameResponseBase>(response => isReportConfirmed = response.isSuccess).Request;
        }
    }

    /// <summary>
    /// After a lost response, the game loads the player's data again. It must wait until the server has received the report of the last auction, because the
    /// server's data is too old before.
    /// </summary>
    [Fact]
    public void Reload_after_a_lost_response_waits_for_unconfirmed_requests()
    {
        // sends a request whose response is lost, so that the game wants to load the data
        Proxy.NextFaults.Enqueue(Fault.ClosedBeforeResponse);
        SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { canFail = true });

        // while a report is unconfirmed, the game must not load the data, so there must be no second request
        var unconfirmedReport = new PostAPIWebRequest(EndpointType.PostFinishAuction).CreateRequest<GameResponseBase>().Request;
        var orderRules = World.GetSingleton<RequestOrderRules>();
        orderRules.FindRequestToSendFirst = () => unconfirmedReport;
        RunSeconds(10);
        Assert.Single(Proxy.ReceivedRequests);

        // as soon as the report is confirmed, the game must load the data
        orderRules.FindRequestToSendFirst = static () => null;
        RunUntil(() => Proxy.ReceivedRequests.Count == 2);
        Assert.Equal("GET /player/game-state", GetMethodAndPath(Proxy.ReceivedRequests[1]));
    }

    /// <param name="secondsPerFailure">How long the game waits for the response before an attempt fails.</param>
    [Theory]
    [InlineData(Fault.ClosedBeforeResponse, 0)]
    [InlineData(Fault.ClosedDuringResponse, 0)]
    [InlineData(Fault.Status500, 0)]
    [InlineData(Fault.NoResponse, 15)]
    public void Failed_request_is_repeated_five_times_with_the_same_id(Fault fault, int secondsPerFailure)
    {
        const int Failures = 5;

        // the game waits half a second before the first repeat, and half a second longer before each further one
        const double PauseSeconds = 0.5 + 1 + 1.5 + 2 + 2.5;
        var expectedSeconds = PauseSeconds + Failures * secondsPerFailure;

        AddFaults(fault, Failures);
        var startTime = Clock.GetTimestamp();
        var result = SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials));
        var elapsedSeconds = Clock.GetElapsedTime(startTime).TotalSeconds;
        Assert.InRange(elapsedSeconds, expectedSeconds, expectedSeconds * 1.1);

        // the attempt after the failures must succeed, and the player must see no error
        Assert.True(result.isSuccess);
        Assert.Equal(Failures + 1, Proxy.ReceivedRequests.Count);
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

        var callerSteps = new List<string>();
        SendRequestAndRecordSteps(callerSteps).Forget();
        var nextRequest = new GetAPIWebRequest(EndpointType.GetGallery).Request<GameResponseBase>();
        RunUntil(() => nextRequest.IsCompleted);

        // the player must see one error, and the method that has sent the request must not continue after it
        Assert.Equal(expectedEvent, Assert.Single(FailureEvents).GetType());
        Assert.Equal(["cleaned up"], callerSteps);

        // the next request must still be sent
        Assert.True(nextRequest.Result.isSuccess);

        // the failed request must be in the crash report
        Assert.True(File.Exists(reportPath), "the crash reporter has written no file");
        Assert.Contains("Request failed: PostRemoveMaterials", File.ReadAllText(reportPath));
    }

    /// <summary>Sends a request, as a part of the game does it. If the request fails, the game cancels the awaited task.</summary>
    /// <param name="steps">Receives "continued" if the method continues after the request, and "cleaned up" at its end.</param>
    static async Task SendRequestAndRecordSteps(List<string> steps)
    {
        try
        {
            await new PostAPIWebRequest(EndpointType.PostRemoveMaterials).Request<GameResponseBase>();
            steps.Add("continued");
        }
        finally
        {
            steps.Add("cleaned up");
        }
    }

    /// <param name="retryCount">How often the request may be repeated.</param>
    /// <param name="expectedRequests">The first attempt and all repeats.</param>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(2, 3)]
    public void Request_with_canFail_returns_the_error_to_its_caller(int retryCount, int expectedRequests)
    {
        // the server refuses every request with this error
        Proxy.ResponseWithoutServer = (409, """{"code":40010,"detail":"x"}""");
        var result = SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { canFail = true, canFailAutoRetriesCount = retryCount });

        // the caller must receive the status and the code of the error
        Assert.False(result.isSuccess);
        Assert.Equal(409L, result.response.responseCode);
        Assert.Equal(40010, result.Result?.requestCode);

        // after a refusal, the game also loads the player's data, but this is a GET request and doesn't count
        var postRequestCount = Proxy.ReceivedRequests.Count(static head => head.StartsWith("POST", StringComparison.Ordinal));
        Assert.Equal(expectedRequests, postRequestCount);
    }

    /// <summary>When the server refuses an action, the game must load the player's current data, because it believed that the action was possible.</summary>
    /// <param name="canFail">True if the caller of the request handles the refusal itself.</param>
    /// <param name="refusedPath">A part of the paths of all refused requests.</param>
    [Theory]
    [InlineData(false, "remove-materials")]
    [InlineData(true, "remove-materials")]
    [InlineData(false, "player/")] // also refuses the request that loads the player's data
    public void Refused_request_reloads_the_player_data_and_does_not_end_the_game(bool canFail, string refusedPath)
    {
        RecordEvents<TriggerOpenPopup>();
        Proxy.RefusedPath = refusedPath;
        var action = new PostAPIWebRequest(EndpointType.PostRemoveMaterials) { canFail = canFail, canFailAutoRetriesCount = 5 };
        var task = action.Request<GameResponseBase>();
        RunUntil(() => task.IsCompleted);

        // if the caller doesn't handle the refusal, its task must be cancelled, and a popup must tell the player
        Assert.Equal(!canFail, task.IsCanceled);
        string[] expectedPopups = canFail ? [] : [GenericErrorPopup.PageName];
        Assert.Equal(expectedPopups, FailureEvents.Cast<TriggerOpenPopup>().Select(static command => command.targetPopup));

        // the game must try the action three times, although more repeats are allowed, and then load the player's data
        const string Attempt = "POST /player/remove-materials";
        Assert.Equal([Attempt, Attempt, Attempt, "GET /player/game-state"], Proxy.ReceivedRequests.Select(GetMethodAndPath));

        // afterwards, the game can send requests as usual
        Proxy.RefusedPath = null;
        Assert.True(SendAndWait(new PostAPIWebRequest(EndpointType.PostRemoveMaterials)).isSuccess);
    }

    [Fact]
    public void Request_with_canFail_is_repeated_only_once_if_it_times_out()
    {
        // the request may be repeated five times, and would never get a response
        AddFaults(Fault.NoResponse, count: 6);
        var result = SendAndWait(new PostAPIWebRequest(EndpointType.PostFinishAuction) { canFail = true, canFailAutoRetriesCount = 5 });

        // the game must give up after the first attempt and one repeat, and leave it to the caller to report this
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

    /// <param name="showsReturnDate">True if the player sees when the server will be available again.</param>
    [Theory]
    [InlineData("""{"code":40004}""", false)] // the server no longer accepts this version of the game
    [InlineData("""{"code":"40099","detail":"Expected return:2026-03-01T10:00:00Z"}""", true)] // maintenance with a known end
    [InlineData("""{"code":40099,"detail":"soon"}""", false)] // maintenance without a known end
    [InlineData("""{"code":50001,"detail":"/a/full/disk"}""", false, 500)] // the server's disk is full
    public void Maintenance_version_and_disk_errors_are_reported_without_a_retry(string body, bool showsReturnDate, int status = 409)
    {
        Proxy.ResponseWithoutServer = (status, body);
        var task = new PostAPIWebRequest(EndpointType.PostRemoveMaterials).Request<GameResponseBase>();
        RunUntil(() => task.IsCompleted);

        // the request must have been sent once, and its caller must not continue
        Assert.Single(Proxy.ReceivedRequests);
        Assert.True(task.IsCanceled);

        // the player must see one error; only the one about maintenance can contain a date
        var error = Assert.Single(FailureEvents);
        var shownDate = error is TriggerServerMaintenance maintenance ? maintenance.expectedReturn : "";
        Assert.Equal(showsReturnDate, shownDate.Contains("2026"));
    }

    /// <param name="expectedCode">The code that the game reads in the response. Null if the response must count as a failure.</param>
    [Theory]
    [InlineData("""{"code":7,"rewardsData":[{"value":3}]}""", Fault.OtherEncoding, 7)]
    [InlineData("""{"code":7}""", Fault.UnknownEncoding, 7)]
    [InlineData("""{"code":8,"player":"connection reset by"}""", Fault.None, 8)] // a name that looks like a network error
    [InlineData("{}", Fault.WebPage, null)]
    [InlineData("""{"code":{}}""", Fault.None, null)] // the code isn't a number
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
        // registers a fake response; it must answer the next request, which must therefore not be sent
        EventManager.Instance.DispatchEvent(new TriggerMockRequestOneTime(EndpointType.GetGallery, """{"code":5}"""));
        Assert.Equal(5, SendAndWait(new GetAPIWebRequest(EndpointType.GetGallery)).Result?.requestCode);
        Assert.Empty(Proxy.ReceivedRequests);

        // registers a header for the next request, and sends two requests
        EventManager.Instance.DispatchEvent(new TriggerWebRequestAdditionalHeaders(EndpointType.GetGallery, [new("ftuefree", "1")]));
        var request = new GetAPIWebRequest(EndpointType.GetGallery);
        request.AddHeader(RequestHeaderNames.GameVersion, "0");
        request.AddHeader(RequestHeaderNames.GameVersion, "2"); // replaces the 0
        SendAndWait(request);
        SendAndWait(request);

        // only the first request may contain the registered header
        Assert.Equal(2, Proxy.ReceivedRequests.Count);
        Assert.Contains("ftuefree: 1", Proxy.ReceivedRequests[0]);
        Assert.DoesNotContain("ftuefree: 1", Proxy.ReceivedRequests[1]);

        // both must contain the last value of their own header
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
