using System.Text.Json.Nodes;
using Vantor.Theatre;
using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.App;

/// <summary>Tests the whole start of the game while its requests fail in different ways.</summary>
public sealed class StartTests : GameTest
{
    /// <summary>Number of requests that the game sends during a start.</summary>
    const int startRequestCount = 12;

    /// <summary>Returns each request of the start, by its index, with the faults that happen to it in the tests.</summary>
    public static IEnumerable<object[]> Faults()
    {
        var testsAllFaults = Environment.GetEnvironmentVariable("LONG_CHECK") is not null;
        Fault[] faults = [.. Enum.GetValues<Fault>().Where(static fault => fault != Fault.None)];
        for (var request = 0; request < startRequestCount; request++)
        {
            // tests each request with only one type of fault, unless LONG_CHECK is set
            var testedFaults = testsAllFaults ? faults : [faults[request % faults.Length]];
            foreach (var fault in testedFaults)
                yield return [request, fault];
        }
    }

    /// <summary>Starts the game with an empty scene in place of the real city.</summary>
    void StartWithEmptyCity() => StartGame(loadsCity: false);

    /// <summary>Runs the game until the city is loaded. Restarts it after each connection error, as a player would.</summary>
    void RestartAfterErrorsUntilCityLoaded() => RunUntilCityLoaded();

    /// <param name="requestIndex">Which of the requests during the start fails. The first one has the index 0.</param>
    [Theory]
    [MemberData(nameof(Faults))]
    public void Start_reaches_the_city_despite_a_failed_request(int requestIndex, Fault fault)
    {
        var startTime = Clock.GetUtcNow().UtcDateTime;

        // lets the requests before this one succeed
        for (var earlierRequest = 0; earlierRequest < requestIndex; earlierRequest++)
            Proxy.NextFaults.Enqueue(Fault.None);
        Proxy.NextFaults.Enqueue(fault);
        StartWithEmptyCity();
        RestartAfterErrorsUntilCityLoaded();

        // a new player must have been created during this start
        Assert.NotEmpty(SaveGameController.UserID);
        Assert.InRange(HelperCore.GetUserCreationDate(), startTime, Clock.GetUtcNow().UtcDateTime);
        Assert.NotEmpty(GameData.Player.playerCity.buildingsData);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Game_restart_shows_no_sign_in_or_privacy_popup_and_leaks_nothing(bool isSoftReset)
    {
        StartGame();
        RunUntilCityLoaded();
        Assert.Equal([nameof(TriggerSignInSelection), nameof(TriggerPrivacyPopup)], askedQuestions);
        askedQuestions.Clear();

        // the third restart must leave as many objects as the second one
        RestartAndCountObjects(isSoftReset);
        var countsAfterSecondRestart = RestartAndCountObjects(isSoftReset);
        var countsAfterThirdRestart = RestartAndCountObjects(isSoftReset);
        Assert.Empty(askedQuestions);
        Assert.Equal(countsAfterSecondRestart, countsAfterThirdRestart);

        AssertStoreUsesReloadedPlayer();
        AssertEachFeaturePreloadsDataOnce();
    }

    /// <summary>Each restart loads the player's data into new objects. The store must not keep the old ones.</summary>
    static void AssertStoreUsesReloadedPlayer()
    {
        Assert.NotNull(IAPController.InstanceOrNull);
        var playerStatusInStore = Vantor.StoreCustomer.Current.LevelAndNetworth;
        Assert.Same(GameData.PlayerStatus, playerStatusInStore);
    }

    static void AssertEachFeaturePreloadsDataOnce()
    {
        var featureNames = GameData.PreloadState.preloadEndpointsData.Select(static endpoint => endpoint.preloadConfigData.featureName);
        Assert.Distinct(featureNames);
    }

    (int Components, int Listeners, int Assets) RestartAndCountObjects(bool isSoftReset)
    {
        SetSoftResetsEnabled(isSoftReset);
        HelperCore.ResetGame();
        RunUntilCityLoaded();
        StepWorld(240);

        // the objects that show items from boxes must still have the containers for their 3D models
        Assert.DoesNotContain(World.Scenes.FindAll<Item3DUI>(withInactive: true), static view => view.container3DItem.IsDestroyed);
        return (World.Scenes.FindAll<Component>(withInactive: true).Count, EventManager.Instance.ListenerCount, World.Assets.UnreleasedHandleCount);
    }

    /// <summary>With soft resets, a restart only loads the data and the city again. Without them, it restarts everything.</summary>
    static void SetSoftResetsEnabled(bool isEnabled) => GameData.Get<SettingsFeatureTogglesScriptable>().Data = new()
    {
        features = [new() { id = FeatureToggle.SOFT_RESET, enabled = isEnabled }],
    };

    /// <summary>
    /// Tests two restarts at almost the same time: the game restarts by itself after a long break, just when the player presses "start again".
    /// </summary>
    /// <param name="stepsBetween">Game steps between the two restarts. A second has 60.</param>
    /// <param name="isSoftReset">True if a restart only loads the data and the city again, false if it restarts everything.</param>
    [Theory]
    [InlineData(0, true)]
    [InlineData(45, false)]
    public void Two_restarts_at_almost_the_same_time_load_one_city(int stepsBetween, bool isSoftReset)
    {
        StartWithEmptyCity();
        RunUntilCityLoaded();
        SetSoftResetsEnabled(isSoftReset);

        HelperCore.ResetGame();
        StepWorld(stepsBetween);
        HelperCore.ResetGame();

        // the loading screen must disappear, and only one city may be loaded
        RunUntilCityLoaded();
        RunUntil(() => !World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.FULL_SCREEN));
        Assert.Single(World.Scenes.Loaded, static scene => scene.Name == GameSceneNames.City);
    }

    /// <summary>Tests a player who restarts the game while a step of the old start is still waiting for the server.</summary>
    [Fact]
    public void After_a_restart_the_player_sees_no_error_of_the_old_start()
    {
        // without the server's address, the first start fails
        expectsErrors = true;
        APIEndpoints.SetAddresses(new());
        StartWithEmptyCity();

        // after a minute, when the sign-in of the first start has given up, a restarted game can reach the server
        SetServerAddressAfterSeconds(60).Forget();
        RestartAfterErrorsUntilCityLoaded();

        // the restarted game must not report the failed sign-in of the first start
        Assert.DoesNotContain(nameof(TriggerSignInError), askedQuestions);
    }

    async Task SetServerAddressAfterSeconds(float seconds)
    {
        await Wait.Seconds(seconds);
        APIEndpoints.SetAddresses(new ServerAddresses().WithDefaultAddress(Proxy.Address));
    }

    [Fact]
    public void Accepted_terms_and_chosen_language_are_saved_immediately()
    {
        // waits until the terms have been accepted, which this test does automatically
        StartWithEmptyCity();
        RunUntil(static () => GameData.PlayerConfigs.hasSawPrivacyPopup);

        // changes the language while the game is still starting
        GameData.PlayerConfigs.languageCode = "de";
        StringTables.Language = "de";

        var savedConfigs = ReadSavedPlayerConfigs();
        Assert.True(savedConfigs["hasSawPrivacyPopup"]!.GetValue<bool>());
        Assert.Equal("de", savedConfigs["languageCode"]!.GetValue<string>());
    }

    static JsonNode ReadSavedPlayerConfigs()
    {
        // the save file contains the saved data as a JSON text inside of JSON
        var saveFile = JsonNode.Parse(File.ReadAllText(DataFolder.GetFilePath("vantor4_v2.sv")))!;
        var savedData = JsonNode.Parse(saveFile["json"]!.GetValue<string>())!;
        return savedData["playerConfigs"]!;
    }

    /// <summary>The game must restart after a break of 15 minutes, or if the computer's clock was set back by as much.</summary>
    /// <param name="secondsAway">How long the game is in the background.</param>
    /// <param name="isMachineAsleep">True if the computer sleeps during the break.</param>
    /// <param name="clockChangeSeconds">By how much the computer's clock is changed during the break.</param>
    [Theory]
    [InlineData(15 * 60 - 5, false, false)]
    [InlineData(15 * 60 + 1, true, false)]
    [InlineData(15 * 60 + 1, true, true)]
    [InlineData(0, true, true, -15 * 60 - 1)]
    public void Game_restarts_after_a_long_break_or_a_backward_clock_change(int secondsAway,
        bool shouldRestart, bool isMachineAsleep, int clockChangeSeconds = 0)
    {
        StartGame();
        RunUntilCityLoaded();
        var city = World.Scenes.Find(GameSceneNames.City);

        // a computer that goes to sleep doesn't report that the game has lost the focus
        if (!isMachineAsleep)
            World.SetFocus(false);
        Clock.Advance(TimeSpan.FromSeconds(secondsAway));
        Clock.AddedToUtcNow = TimeSpan.FromSeconds(clockChangeSeconds);
        World.SetFocus(true);

        if (shouldRestart)
            RunUntilCityLoaded();
        else
            StepWorld(120);
        Assert.Equal(shouldRestart, World.Scenes.Find(GameSceneNames.City) != city);
    }

    [Fact]
    public void Server_time_is_correct_after_a_short_sleep_of_the_computer()
    {
        StartGame();
        RunUntilCityLoaded();
        StepWorld(60);

        // The computer sleeps for ten minutes. On some systems, only its date and time go on then, but not the counter that the game's clock uses.
        Clock.AddedToUtcNow = TimeSpan.FromMinutes(10);

        // two seconds later, the server time in the game must have caught up
        StepWorld(2 * GameTime.StepsPerSecond);
        var difference = Clock.GetUtcNow().UtcDateTime - GameTimeController.GetServerCurrentTime();
        Assert.InRange(difference.TotalSeconds, -1, 1);
    }

    [Fact]
    public void Disabled_music_stays_off_during_and_after_a_failed_restart()
    {
        StartWithEmptyCity();
        RunUntilCityLoaded();
        GameData.PlayerConfigs.enabledMusic = false;
        StepWorld(1);

        // observes whether the music can be heard in any step from now on
        const float silentDecibels = -60;
        var isMusicHeard = false;
        World.StepEnds += () => isMusicHeard |= World.Audio.GetChannelDecibels("BGMVolume") > silentDecibels;

        // the first restart must fail and report an error, after which the game is restarted again
        FailNextRequestAndItsRepetitions();
        HelperCore.ResetGame();
        RestartAfterErrorsUntilCityLoaded();
        Assert.Contains(nameof(TriggerPlayerDisconnected), askedQuestions);
        Assert.False(isMusicHeard);
        Assert.False(GameData.PlayerConfigs.enabledMusic);

        // the loading screen must disappear after the second restart
        StepWorld(4 * GameTime.StepsPerSecond);
        Assert.False(World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.FULL_SCREEN));
    }

    void FailNextRequestAndItsRepetitions()
    {
        // the game also requests a new token between the repetitions
        const int tokenRequests = 1;
        const int failedRequests = 1 + Constants.NETWORK_RETRY_LIMIT + tokenRequests;
        for (var request = 0; request < failedRequests; request++)
            Proxy.NextFaults.Enqueue(Fault.Status500);
    }

    [Fact]
    public void Restart_with_open_mystery_boxes_closes_popups_and_keeps_the_balance()
    {
        StartGame();
        RunUntilCityLoaded();
        StepWorld(60);
        var coinsOnServer = GameData.Wallet.Coins;
        var areMysteryBoxesClosed = false;
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => areMysteryBoxesClosed = true);

        // the game restarts while the first of two mystery boxes is open
        ReceiveTwoMysteryBoxesAndOneCoin();
        OpenSettingsErrorQuitPopupAndAd();
        HelperCore.ResetGame();
        RunUntilCityLoaded();
        AssertPopupsAndAdAreClosed();

        // the second mystery box must open now, and the player must be able to close it
        var mysteryBoxView = World.Scenes.FindAll<RewardsView>().Find(static view => view.listenEvents)!;
        RunUntil(() =>
        {
            mysteryBoxView.CloseRewardsPage();
            return areMysteryBoxesClosed;
        });
        Assert.Equal(coinsOnServer, GameData.Wallet.Coins);
    }

    void AssertPopupsAndAdAreClosed()
    {
        Assert.False(World.Scenes.Find<PopupSettings>()!.Object.Get<UIPage>()!.isPageEnabled);
        Assert.False(World.Scenes.Find<UIServerMaintenanceError>()!.popup.hasEntered);
        Assert.False(World.Scenes.Find<QuitGamePopup>()!.thisPopup.isPageEnabled);
        Assert.Null(World.Scenes.Find<FakeMediationCanvas>());
    }

    /// <summary>
    /// Simulates a response with two mystery boxes and a balance of one coin. The game would show this balance after the boxes, but a restart must drop it.
    /// </summary>
    static void ReceiveTwoMysteryBoxesAndOneCoin()
    {
        var box = new MysteryBoxData
        {
            mysteryboxConfigId = "bronze_box",
            rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 5 }],
        };
        var response = new GameResponseBase { playerWallet = new() { Coins = 1 }, mysteryboxData = [box, box] };
        Send(new OnDeserializeGameResponse(response));
    }

    void OpenSettingsErrorQuitPopupAndAd()
    {
        Send(new TriggerOpenPopup(CityPages.Settings));
        World.Scenes.Find<UIServerMaintenanceError>()!.popup.Show();
        World.Scenes.Find<QuitGamePopup>()!.thisPopup.DoPageOpen();
        FakeMediationCanvas.OpenTheatre(PuppetPlay.AllPlays[0], isFree: false);
        StepWorld(60);
    }
}
