namespace Tests.Game.City;

/// <summary>Tests what players do in the city every day: collecting income, repairing ruins and entering buildings.</summary>
public sealed class CityJourneyTests : CityGameTest
{
    static float CameraZoom => GameData.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom();

    [Fact]
    public void Pinching_zooms_the_city_and_the_remaining_finger_moves_it()
    {
        const int LeftFinger = 5, RightFinger = 6;
        StartInCity();
        var initialZoom = CameraZoom;

        // puts two fingers beside the middle of the screen, and moves them apart
        SendFinger(InputKind.PointerDown, LeftFinger, offset: -40);
        SendFinger(InputKind.PointerDown, RightFinger, offset: 40);
        for (var distance = 40; distance <= 200; distance += 4)
        {
            // both fingers move in the same step of the game
            SendFinger(InputKind.PointerMove, LeftFinger, offset: -distance, steps: 0);
            SendFinger(InputKind.PointerMove, RightFinger, offset: distance);
        }

        // the camera must come much nearer, for which its zoom value becomes smaller
        Assert.InRange(CameraZoom, 1, initialZoom - 10);

        // lifts the left finger, and moves the other one back to the middle
        SendFinger(InputKind.PointerUp, LeftFinger, offset: -200);
        RunSeconds(1);
        var cameraTarget = World.Scenes.Find<CityCameraController>()!.cameraTarget;
        var previousPosition = cameraTarget.Position;
        for (var distance = 200; distance >= 0; distance -= 20)
            SendFinger(InputKind.PointerMove, RightFinger, offset: distance);
        RunSeconds(1);

        // the camera must have followed this finger, by 5 to 30 metres
        var movedDistance = Vector3.Distance(previousPosition, cameraTarget.Position);
        Assert.InRange(movedDistance, 5, 30);

        // none of this may count as a tap on a building
        SendFinger(InputKind.PointerUp, RightFinger, offset: 0);
        Assert.True(IsCityIdle);
    }

    /// <summary>Moves, presses or lifts a finger, and then runs the game for some steps.</summary>
    /// <param name="offset">Distance to the right of the screen's centre, in pixels.</param>
    void SendFinger(InputKind kind, int finger, float offset, int steps = 1)
    {
        var position = World.Ui.ScreenSizeInPixels / 2 + new Vector2(offset, 0);
        World.Input.AddEvent(new InputEvent(kind, position, Finger: finger));
        StepWorld(steps);
    }

    [Fact]
    public void Repaired_pawnshop_earns_income_and_can_be_entered()
    {
        StartInCity();
        var wallet = Player.playerWallet;
        var initialCoins = wallet.Coins;
        var initialNetworth = Player.playerStatus.GetTotalNetWorth();
        var shop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        var repairPrice = Assert.Single(shop.GetInitialCosts()).price;

        // the player chooses another zoom
        TurnMouseWheel();
        RunSeconds(1);
        var chosenZoom = CameraZoom;

        // the page about the repair changes the zoom, which must return when the page closes
        OpenRepairPage(shop);
        Assert.NotEqual(chosenZoom, CameraZoom);
        GoBack();
        Assert.Equal(chosenZoom, CameraZoom);

        // repairs the pawnshop for coins
        StartRepair(shop);
        Assert.Equal(BuildingStatus.BUILDING, shop.GetBuildingStatus());
        Assert.Equal(initialCoins - repairPrice, wallet.Coins);
        Assert.Equal(chosenZoom, CameraZoom);

        SkipConstructionTime(shop);

        // the popup of a gift must wait a moment, so that the player sees the repaired building first
        SupportRefundsPopup.AddRefunds([new() { rewardsData = [] }]);
        RunSteps(45);
        Assert.False(Pages.HasPopupOpen);
        RunUntilPopupOpens(StorePageNames.SupportRefunds);
        RunSeconds(1);
        GoBackToCity();

        // the pawnshop must add to the player's net worth
        Assert.Equal(initialNetworth + shop.GetNetworth(), Player.playerStatus.GetTotalNetWorth());

        // collects the first income, which is ready after six minutes
        Clock.Advance(TimeSpan.FromMinutes(6));
        RunUntil(shop.CanCollect);
        var income = shop.buildingSaveData!.GetCurrentCollectValue()!.Value;
        var coinsBeforeIncome = wallet.Coins;
        Tap(shop);
        RunUntil(() => wallet.Coins > coinsBeforeIncome && !shop.doingPreCollect);
        var coinsAfterIncome = initialCoins - repairPrice + income;
        Assert.Equal(coinsAfterIncome, wallet.Coins);

        // no coins may be left that the server hasn't confirmed
        Assert.Equal(0, wallet.tempSC);

        // the next income must also be paid, although the responses of the server get lost seven times
        Clock.Advance(TimeSpan.FromMinutes(6));
        RunUntil(() => IsCityIdle && shop.CanCollect());
        FailNextRequests(7);
        Tap(shop);
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RunUntil(() => !shop.CanCollect());
        Assert.True(wallet.Coins > coinsAfterIncome);
        AssertSameCurrenciesOnServer();

        // enters the pawnshop
        RunUntil(static () => IsCityIdle);
        Tap(shop);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press("enter");
        RunUntil(static () => World.Current.Scenes.Find<PawnshopBuildingMenu>() is not null);
        RunSeconds(1.5f);
        GoBackToCity();
    }

    /// <summary>Turns the mouse wheel by one notch, with the pointer in the middle of the screen.</summary>
    void TurnMouseWheel()
    {
        var middleOfScreen = World.Ui.ScreenSizeInPixels / 2;
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, middleOfScreen));
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, middleOfScreen, ScrollNotches: new(0, -1)));
    }

    void OpenRepairPage(BuildingView ruin)
    {
        Tap(ruin);
        WaitForPage(CityPages.BuildingRepair);
    }

    /// <summary>Pays for the repair of a ruin, and waits until the player can use the city again. The repair then takes some time.</summary>
    void StartRepair(BuildingView ruin)
    {
        OpenRepairPage(ruin);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Taps a building under construction, and presses the button that completes it at once.</summary>
    void SkipConstructionTime(BuildingView building)
    {
        Tap(building);
        WaitForPage(CityPages.ConstructionTimer);
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(() => IsCityIdle && building.GetBuildingStatus() == BuildingStatus.NORMAL);
    }

    [Fact]
    public void Building_countdown_continues_after_a_visit_to_the_map()
    {
        StartInCity();

        // starts the repair of the laundry, above which a countdown then appears
        var laundry = City.GetBuildingViewByType(BuildingType.CLEANING)!;
        StartRepair(laundry);

        // opens the map without moving to an auction, and returns to the city
        HelperCore.GoToGameplayPin(auctionId: null, pinId: null, skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        Send(new TriggerMapGoToCity());
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);

        // the countdown must still be running
        Assert.False(laundry.GetUIBaseBuildingView()!.timer!.IsStopped());

        // the player must pay gems to skip the remaining time
        var gems = Player.playerWallet.Gems;
        SkipConstructionTime(laundry);
        Assert.True(Player.playerWallet.Gems < gems);
    }

    /// <summary>Places a flower bed on a lot. Returns null if the player can't pay for it.</summary>
    /// <param name="archivedBuildingId">Id of a flower bed from the storage; null to buy a new one.</param>
    BuildingView? PlaceFlowerBed(string lotId, string? archivedBuildingId = null)
    {
        City.SetSelectedLot(City.GetLotView(lotId));
        Send(new TriggerAddBuilding("002_flower_bed", archivedBuildingId, BuildingType.DECORATION));
        StepWorld(10);
        RunUntil(static () => IsCityIdle || Pages.currentPage == CityPages.BuildMenu);
        return City.BuildingsView.Find(view => view.GetLotId() == lotId);
    }

    [Fact]
    public void A_decoration_is_bought_put_away_and_placed_elsewhere()
    {
        const int FlowerBedPrice = 120;
        StartInCity();
        var initialCoins = Player.playerWallet.Coins;

        // without coins, nothing must be placed; the game then opens the building menu
        Player.playerWallet.Coins = 0;
        Assert.Null(PlaceFlowerBed("26_lot"));
        RunSeconds(1);
        GoBack();

        // with enough coins, the flower bed must be built and paid for
        Player.playerWallet.Coins = initialCoins;
        var flowers = PlaceFlowerBed("26_lot")!;
        Assert.Equal(BuildingStatus.BUILDING, flowers.GetBuildingStatus());
        Assert.Equal(initialCoins - FlowerBedPrice, Player.playerWallet.Coins);

        // waits for the end of the construction, and completes it
        RunUntil(flowers.CheckEndDateTime);
        Send(new TriggerCompleteBuilding(flowers, boughtHc: false));
        RunUntil(() => flowers.GetBuildingStatus() == BuildingStatus.NORMAL);

        // hides the city and shows it again, as if the player had been inside a building
        var cityRoots = World.Scenes.FindAll<CityBuildingRootTag>();
        cityRoots.ForEach(static root => root.Object.SetActive(false));
        RunSeconds(3.5f);
        cityRoots.ForEach(static root => root.Object.SetActive(true));
        Send(new TriggerChangePage(CityPages.Main));
        RunUntil(static () => IsCityIdle);

        // moves the flower bed into the storage, after which its lot must be free
        City.SelectBuilding(flowers);
        Send(new TriggerArchiveDecorationBuilding());
        RunUntil(static () => IsCityIdle);
        Assert.True(flowers.IsDestroyed);
        Assert.False(Player.playerCity.CheckLotIsInUse("26_lot"));

        // the lot's pin appears when balloons have carried the flower bed away
        RunUntil(static () => World.Current.Scenes.FindObject("sign of 26_lot")?.GetInBranch<Button>() is not null);

        // places the same flower bed on another lot, where the sound of a finished building must be played only once
        var successSoundCount = 0;
        EventManager.Instance.AddListener<TriggerAudio>(sound => successSoundCount += sound.data.audioClip == AudioList.REPAIR_SUCCESS ? 1 : 0);
        var storedId = Assert.Single(Player.playerCity.archivedBuildingsData).playerBuildingId;
        var placedFlowers = PlaceFlowerBed("28_lot", storedId)!;
        Assert.Equal(storedId, placedFlowers.GetPlayerBuildingId());
        Assert.Empty(Player.playerCity.archivedBuildingsData);
        Assert.Equal(1, successSoundCount);
    }

    [Fact]
    public void Buildings_are_entered_and_left()
    {
        // the server refuses requests from buildings that are only repaired in the game
        expectsErrors = true;
        StartInCity();
        EnterAndLeave(BuildingType.DEPOSIT, "IN_DEPOSIT");
        EnterAndLeave(BuildingType.PAWNSHOP, "IN_PAWNSHOP");
    }

    /// <summary>Repairs a building in the game only, enters it, and checks that the camera returns to the city afterwards.</summary>
    void EnterAndLeave(BuildingType building, string page)
    {
        RepairOnlyInGame(building);
        HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
        RunUntil(() => Pages.currentPage == page && !City.enteringBuilding);
        RunSeconds(1);

        // in the city, the building's own camera must no longer be active
        GoBackToCity();
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
    }

    [Fact]
    public void Player_can_go_directly_from_inside_one_building_to_another()
    {
        // the server refuses requests from buildings that are only repaired in the game
        expectsErrors = true;
        StartInCity();
        RepairOnlyInGame(BuildingType.PAWNSHOP);

        // enters the pawnshop
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<PawnshopBuildingMenu>() is not null);
        RunSeconds(1.5f);

        // follows a link to the storage, which must lead out of the pawnshop and select the storage in the city
        HelperCity.GoToBuilding(BuildingType.DEPOSIT);
        WaitForPage(CityPages.BuildingRadialMenu);
        Assert.Equal(BuildingType.DEPOSIT, City.SelectedBuilding!.GetBuildingType());
    }
}
