namespace Tests.Game.City;

/// <summary>Taps at random in the city of an advanced player, while the connection fails and the player takes long breaks.</summary>
public sealed class RandomCityTapsTests : CityGameTest
{
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 2 : 40)];

    Random random = null!;

    /// <summary>How many requests the game must have sent before the next network fault may occur.</summary>
    int requestCountBeforeNextFault;

    T PickRandom<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void City_matches_the_server_after_random_taps_and_network_faults(int seed)
    {
        expectsErrors = true;
        random = new Random(seed);

        // the server responds after 1, 21 or 41 steps, depending on the seed
        Proxy.DelaySteps = 1 + seed % 3 * 20;
        StartInCity();
        LoadPreparedPlayer();

        askedQuestions.Clear();
        for (var times = 0; times < 200; times++)
        {
            PerformRandomAction();
            RunSteps(PickRandom([1, 10, 30, 120]));
        }

        // the network faults must not have disconnected the player
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);

        ReturnToCity();
        AssertSameWalletStatusAndCityOnServer();

        // closes the question about leaving the game, which the last press of Escape may have opened
        World.Scenes.Find<QuitGamePopup>()!.ClosePopup();
        RunSeconds(1);

        // a building must still react to a tap
        Tap(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        RunSeconds(0.5f);
        Assert.False(IsCityIdle, $"nothing happens; {World.Ui.Input.FindElementAt(World.Input.PointerPosition)?.Path} lies over the building");
    }

    /// <summary>Prepares the player for this test on the server, and restarts the game, which then loads the changes.</summary>
    void LoadPreparedPlayer()
    {
        var player = ServerPlayer;
        PreparePlayer(player);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(player)));
        ReopenGame();
        RunUntilCityIsIdle();
    }

    void AssertSameWalletStatusAndCityOnServer()
    {
        var serverPlayer = ServerPlayer;

        // this field isn't up to date on the client
        Player.playerWallet.energyTimerActive = serverPlayer.playerWallet.energyTimerActive;
        Assert.Equal(GameJson.Serialize(serverPlayer.playerWallet), GameJson.Serialize(Player.playerWallet));
        Assert.Equal(GameJson.Serialize(serverPlayer.playerStatus), GameJson.Serialize(Player.playerStatus));
        Assert.Equal(GameJson.Serialize(serverPlayer.playerCity), GameJson.Serialize(Player.playerCity));
    }

    /// <summary>Waits until all animations have ended, and closes everything that is open.</summary>
    void ReturnToCity()
    {
        RunSeconds(10);

        // the last taps may have started an ad
        CloseAd();
        for (var times = 0; !IsCityIdle; times++)
        {
            Assert.True(times < 20, $"can't leave {Pages.currentPage} {Pages.GetCurrentPopup()}; selected: {City.SelectedBuilding?.GetBuildingType()}");

            // the popup about a new level only closes when its rewards are collected
            if (Pages.IsTopPopup(LevelUpController.IN_LEVEL_UP_PAGE))
                Press(World.Scenes.Find<LevelUpFX>()!.claimButton);

            GoBack();
        }

        // closes the popups about new collections, which the rewards may have opened
        CloseNewCollectionPopups();
    }

    /// <summary>Gives the player money, houses, decorations and a statue, and puts the buildings into random states.</summary>
    void PreparePlayer(PlayerData player)
    {
        player.playerStatus.level = 18;
        player.playerWallet.Coins = 150_000;
        player.playerWallet.Gems = 400;
        player.playerWallet.materialsWallet.materialsData.ForEach(material => material.value = random.Next(100));
        ResetTutorials(player);

        AddHousesAndDecorations(player.playerCity);
        foreach (var building in player.playerCity.buildingsData)
            SetRandomState(building);
        PlaceStatue(player.playerCity);

        // the new buildings raise the net worth of the city
        player.playerStatus.UpdateCityNetworth(player.playerCity, GameData.Get<SettingsNetworthConfigScriptable>().Data,
            GameData.Get<SettingsMilestoneNetworthScriptable>().Data);
    }

    /// <summary>Gives the player twelve more lots, and builds two houses and three decorations on free lots.</summary>
    static void AddHousesAndDecorations(PlayerCityData city)
    {
        var lots = GameData.Get<DatabaseLotsScriptable>();
        var newLotIds = lots.RecordContainers.Select(static lot => lot.Data.id).Where(id => !city.HasLotSaveData(id)).Take(12);
        city.lotsData.AddRange([.. newLotIds.Select(static id => new LotSaveData { lotConfigId = id })]);

        string[] newBuildings =
            ["rent_house_cottage_path", "rent_house_row_path", "decoration_flowers_path", "decoration_pond_path", "decoration_flowers_path"];
        foreach (var buildingConfigId in newBuildings)
        {
            var uniqueId = $"{buildingConfigId}_{city.buildingsData.Count}";
            var freeLotId = city.GetFreeLotView();
            city.buildingsData.Add(new()
            {
                playerBuildingId = uniqueId,
                buildingConfigId = buildingConfigId,
                level = 1,
                minorLevel = 0,
                lotConfigId = freeLotId,
            });
        }

        // gives the new records the settings of their buildings and lots
        city.LinkToSettings(GameData.Get<DatabaseBuildingsScriptable>(), lots, GameData.Get<DatabaseStatueBuildingsScriptable>());
    }

    /// <summary>Leaves some ruins as they are. Makes all other buildings usable, and lets some of them be under construction or in an upgrade.</summary>
    void SetRandomState(BuildingSaveData building)
    {
        var now = Clock.GetUtcNow().UtcDateTime;
        var level = building.GetBuildingData()!;
        building.buildingType = level.buildingType;
        building.collectDataStartTime = now.AddMinutes(-random.Next(200));

        // a construction or upgrade ends soon, or has already ended
        DateTime endTime = now.AddMinutes(random.Next(-10, 40));

        var staysRuin = building.cityBuildingStatus == BuildingStatus.BROKEN && random.Next(4) == 0;
        if (staysRuin)
            return;

        var isUnderConstruction = random.Next(4) == 0;
        if (isUnderConstruction)
        {
            building.cityBuildingStatus = BuildingStatus.BUILDING;
            building.endDateTime = endTime;
            return;
        }

        // after its last minor level, a building can be in the upgrade to the next major level
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        var getsAllMinorLevels = level.HasMinorsLevels() && random.Next(2) == 0;
        if (getsAllMinorLevels)
        {
            building.minorLevel = level.GetLastMinorLevel();
            building.endDateTime = random.Next(2) == 0 ? endTime : null;
        }
    }

    void PlaceStatue(PlayerCityData city)
    {
        var square = city.buildingsData.First(static building => building.buildingType == BuildingType.STATUE_SQUARE);
        square.cityBuildingStatus = BuildingStatus.NORMAL;
        square.endDateTime = Clock.GetUtcNow().UtcDateTime;
        city.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = "garage_band", level = 2 });
    }

    void PerformRandomAction()
    {
        // returns towards the city with the Escape key if another page is open
        if (!HelperCity.IsPlayerInCity)
        {
            GoBack();
            return;
        }

        // hides the button in the corner, because it leads out of the city
        World.Scenes.FindObject("corner")?.SetActive(false);
        switch (random.Next(12))
        {
            case 0:
                GoBack();
                break;
            case 1:
                HelperCity.GoToBuilding(PickRandom(City.BuildingsView).GetBuildingType(), enterBuildingDirectly: random.Next(4) == 0);
                break;
            case 2:
                HelperCore.GoToTarget(PickRandom(City.BuildingsView).Object);
                break;
            case 3 when random.Next(3) == 0 && !IsCollectingIncome():
                TakeBreak(minutes: PickRandom([1, 6, 14, 14, 600]));
                break;
            case 4 when Proxy.ReceivedRequests.Count >= requestCountBeforeNextFault:
                DisturbNextRequest();
                break;
            case 5 when IsCityIdle:
                UpgradeOrArchive(PickRandom(City.BuildingsView));
                break;
            case < 7:
                TapRandomPoint();
                break;
            default:
                PressRandomButton();
                break;
        }
    }

    /// <summary>Returns whether an income is being collected that the server hasn't confirmed yet. It would refuse to pay this income after a break.</summary>
    static bool IsCollectingIncome() => City.BuildingsView.Exists(static view => view.doingPreCollect);

    /// <summary>Lets the next request fail in a random way.</summary>
    void DisturbNextRequest()
    {
        // the game tolerates only a few faults in a row, so some requests must succeed before the next fault
        const int failedRequests = 1, successfulRequests = 3;
        requestCountBeforeNextFault = Proxy.ReceivedRequests.Count + failedRequests + successfulRequests;
        Proxy.NextFaults.Enqueue(PickRandom(
        [
            FaultyProxy.Fault.NoResponse, FaultyProxy.Fault.ClosedBeforeResponse,
            FaultyProxy.Fault.ClosedDuringResponse, FaultyProxy.Fault.Status500, FaultyProxy.Fault.WebPage,
        ]));
    }

    void TapRandomPoint()
    {
        var fractionOfScreen = new Vector2(random.NextSingle(), random.NextSingle());
        World.TapAt(fractionOfScreen * World.Ui.ScreenSizeInPixels);
    }

    /// <summary>Advances the clock, without running the game meanwhile. After more than 15 minutes, the game restarts by itself.</summary>
    void TakeBreak(int minutes)
    {
        Clock.Advance(TimeSpan.FromMinutes(minutes));
        var mustRestart = minutes > 15;
        if (!mustRestart)
            return;

        // closes an ad that an earlier tap may have opened, and waits for the restart
        CloseAd();
        RunUntilCityLoaded();

        // a popup can open by itself before the player can use the city
        RunUntil(static () => IsCityIdle || City.isCityLoaded && Pages.HasPopupOpen);
    }

    /// <summary>Presses a random button. It first chooses a page at random, because the city has far more buttons than a page above it.</summary>
    void PressRandomButton()
    {
        var buttonsByPage = World.Scenes.FindAll<Button>().GroupBy(static button => button.Object.GetInParents<UIBasePage>()).ToArray();
        if (buttonsByPage.Length == 0)
            return;

        var buttonsOfOnePage = PickRandom(buttonsByPage);
        var button = PickRandom([.. buttonsOfOnePage]);
        World.TapAt(button.Rect.WorldBounds.Centre);
    }

    /// <summary>
    /// Upgrades a building if the player can pay for this, otherwise archives it if it is a decoration. If neither is possible, places an archived decoration
    /// again.
    /// </summary>
    static void UpgradeOrArchive(BuildingView view)
    {
        var building = view.buildingSaveData!;
        var isUsable = building is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null };
        if (!isUsable)
            return;

        GameData.UpgradingBuilding.SetSelectedSaveBuilding(building);
        if (CanBuyMinorLevel(building))
            Send(new TriggerUpgradeMinorBuilding(minorIncreased: 1));
        else if (CanBuyMajorLevel(building))
            Send(new TriggerUpgradeBuilding(boughtHc: false, boughtHcValue: 0));
        else if (building.buildingType == BuildingType.DECORATION)
        {
            City.SelectBuilding(view);
            Send(new TriggerArchiveDecorationBuilding());
        }
        else if (Player.playerCity.archivedBuildingsData.Count > 0)
            PlaceOnFreeLot(Player.playerCity.archivedBuildingsData[0]);
    }

    static bool CanBuyMinorLevel(BuildingSaveData building) =>
        building.IsDoingMinorLevels() && Player.playerWallet.CheckCosts(building.GetBuildingData()!.minorLevel!.costData);

    /// <summary>Returns whether the player can start the upgrade to the next major level. It comes after all minor levels.</summary>
    static bool CanBuyMajorLevel(BuildingSaveData building)
    {
        var hasNextLevel = building.GetBuildingData()!.GetNextLevelBuilding() is not null;
        return !building.IsDoingMinorLevels() && hasNextLevel && building.GetAmountUnfulfilledRequirementsAndCosts() == 0;
    }

    static void PlaceOnFreeLot(BuildingSaveData archivedDecoration)
    {
        var freeLotId = Player.playerCity.GetFreeLotView();
        City.SetSelectedLot(City.GetLotView(freeLotId));
        Send(new TriggerAddBuilding(archivedDecoration.GetBuildingData()!.id, archivedDecoration.playerBuildingId, BuildingType.DECORATION));
    }
}
