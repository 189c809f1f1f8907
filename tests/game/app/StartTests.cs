using System.Text.Json.Nodes;
using Vantor.Theatre;
using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.App;

/// <summary>Tests the whole start of the game while its requests fail in different ways.</summary>
public sealed class StartTests : GameTest
{
    /// <summary>Number of requests that the game sends during a start.</summary>
    const int startRequestCount = 12;

    public static IEnumerable<object[]> Faults()
    {
        var faults = Enum.GetValues<Fault>();
        for (var request = 0; request < startRequestCount; request++)
            foreach (var fault in faults)
                // tests each request with only one type of fault, unless LONG_CHECK is set
                if (fault != Fault.None && (Environment.GetEnvironmentVariable("LONG_CHECK") is not null || (int)fault == request % (faults.Length - 1) + 1))
                    yield return [request, fault];
    }

    [Theory]
    [MemberData(nameof(Faults))]
    public void Start_reaches_the_city_despite_a_failed_request(int requestIndex, Fault fault)
    {
        var startTime = Clock.GetUtcNow().UtcDateTime;
        for (var before = 0; before < requestIndex; before++)
            Proxy.NextFaults.Enqueue(Fault.None);
        Proxy.NextFaults.Enqueue(fault);
        StartGame(loadsCity: false);
        RunUntilCityLoaded();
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
        var counts = new List<(int Components, int Listeners, int Assets)>();
        for (var round = 0; round < 3; round++)
        {
            GameData.Get<SettingsFeatureTogglesScriptable>().Data = new() { features = [new() { id = FeatureToggle.SOFT_RESET, enabled = isSoftReset }] };
            HelperCore.ResetGame();
            RunUntilCityLoaded();
            StepWorld(240);

            // the objects that show items from boxes must still have the containers for their 3D models
            Assert.DoesNotContain(World.Scenes.FindAll<Item3DUI>(withInactive: true), static view => view.container3DItem.IsDestroyed);
            counts.Add((World.Scenes.FindAll<Component>(withInactive: true).Count, EventManager.Instance.ListenerCount, World.Assets.UnreleasedHandleCount));
        }

        Assert.Empty(askedQuestions);
        Assert.Equal(counts[1], counts[2]);
        Assert.NotNull(IAPController.InstanceOrNull);
        Assert.Same(GameData.PlayerStatus, Vantor.StoreCustomer.Current.LevelAndNetWorth);
        Assert.Distinct(GameData.PreloadState.preloadEndpointsData
            .Select(static endpoint => endpoint.preloadConfigData.featureName));
    }

    /// <summary>
    /// Tests two restarts at almost the same time: the game restarts by itself after a long break, just when the player presses "start again".
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(45, false)]
    public void Two_restarts_at_almost_the_same_time_load_one_city(int stepsBetween, bool isSoftReset)
    {
        StartGame(loadsCity: false);
        RunUntilCityLoaded();
        GameData.Get<SettingsFeatureTogglesScriptable>().Data = new() { features = [new() { id = FeatureToggle.SOFT_RESET, enabled = isSoftReset }] };
        HelperCore.ResetGame();
        StepWorld(stepsBetween);
        HelperCore.ResetGame();
        RunUntilCityLoaded();
        RunUntil(() => !World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.FULL_SCREEN));
        Assert.Single(World.Scenes.Loaded, static scene => scene.Name == GameSceneNames.City);
    }

    /// <summary>Tests a player who restarts the game while a step of the old start is still waiting for the server.</summary>
    [Fact]
    public void After_a_restart_the_player_sees_no_error_of_the_old_start()
    {
        expectsErrors = true;
        APIEndpoints.SetAddresses(new());
        StartGame(loadsCity: false);
        StartServerLater().Forget();
        RunUntilCityLoaded();
        Assert.DoesNotContain(nameof(TriggerSignInError), askedQuestions);

        async Task StartServerLater()
        {
            // by then, the player has restarted the game, and the sign-in of the old start has given up
            await Wait.Seconds(60);
            APIEndpoints.SetAddresses(new ServerAddresses().WithDefaultAddress(Proxy.Address));
        }
    }

    [Fact]
    public void Accepted_terms_and_chosen_language_are_saved_immediately()
    {
        StartGame(loadsCity: false);
        RunUntil(static () => GameData.PlayerConfigs.hasSawPrivacyPopup);
        StringTables.Language = GameData.PlayerConfigs.languageCode = "de";
        var saved = JsonNode.Parse(File.ReadAllText(DataFolder.GetFilePath("vantor4_v2.sv")))!["json"]!.GetValue<string>();
        var configs = JsonNode.Parse(saved)!["playerConfigs"]!;
        Assert.True(configs["hasSawPrivacyPopup"]!.GetValue<bool>());
        Assert.Equal("de", configs["languageCode"]!.GetValue<string>());
    }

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

        // on some systems, the counter that the game's clock uses stands still while the computer is asleep
        Clock.AddedToUtcNow = TimeSpan.FromMinutes(10);
        StepWorld(120);
        Assert.InRange((Clock.GetUtcNow().UtcDateTime - GameTimeController.GetServerCurrentTime()).TotalSeconds, -1, 1);
    }

    [Fact]
    public void Disabled_music_stays_off_during_and_after_a_failed_restart()
    {
        StartGame(loadsCity: false);
        RunUntilCityLoaded();
        GameData.PlayerConfigs.enabledMusic = false;
        StepWorld(1);
        var isHeard = false;
        World.StepEnds += () => isHeard |= World.Audio.GetChannelDecibels("BGMVolume") > -60;

        // lets the first request fail with all its repetitions, and also the request for a new token that they need
        for (var fault = 0; fault <= Constants.NETWORK_RETRY_LIMIT + 1; fault++)
            Proxy.NextFaults.Enqueue(Fault.Status500);
        HelperCore.ResetGame();
        RunUntilCityLoaded();
        Assert.Contains(nameof(TriggerPlayerDisconnected), askedQuestions);
        Assert.False(isHeard || GameData.PlayerConfigs.enabledMusic);
        StepWorld(240);
        Assert.False(World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.FULL_SCREEN));
    }

    [Fact]
    public void Restart_with_open_mystery_boxes_closes_popups_and_keeps_the_balance()
    {
        StartGame();
        RunUntilCityLoaded();
        StepWorld(60);
        var coins = GameData.Wallet.Coins;
        var areAllClosed = false;
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => areAllClosed = true);
        var box = new MysteryBoxData
        {
            mysteryboxConfigId = "bronze_box",
            rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 5 }],
        };
        EventManager.Instance.DispatchEvent(
            new OnDeserializeGameResponse(new GameResponseBase { playerWallet = new() { Coins = 1 }, mysteryboxData = [box, box] }));
        Send(new TriggerOpenPopup(CityPages.Settings));
        World.Scenes.Find<UIServerMaintenanceError>()!.popup.DoTween(true);
        World.Scenes.Find<QuitGamePopup>()!.thisPopup.DoPageOpen();
        FakeMediationCanvas.OpenTheatre(PuppetPlay.AllPlays[0], isFree: false);
        StepWorld(60);
        HelperCore.ResetGame();
        RunUntilCityLoaded();
        Assert.False(World.Scenes.Find<PopupSettings>()!.Object.Get<UIPage>()!.isPageEnabled);
        Assert.False(World.Scenes.Find<UIServerMaintenanceError>()!.popup.hasEntered);
        Assert.False(World.Scenes.Find<QuitGamePopup>()!.thisPopup.isPageEnabled);
        Assert.Null(World.Scenes.Find<FakeMediationCanvas>());
        var view = World.Scenes.FindAll<RewardsView>().Find(static rewardsView => rewardsView.listenEvents)!;
        RunUntil(() =>
        {
            view.CloseFirstPage();
            return areAllClosed;
        });
        Assert.Equal(coins, GameData.Wallet.Coins);
    }
}
