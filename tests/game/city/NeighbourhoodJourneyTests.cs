namespace Tests.Game.City;

/// <summary>Tests an advanced player who repairs the city, parks a vehicle in it and visits other players.</summary>
public sealed class NeighbourhoodJourneyTests : CityGameTest
{
    /// <summary>The ids of a house and a vehicle that the player owns.</summary>
    const string HouseId = "house", VehicleId = "car";

    [Fact]
    public void House_repair_and_road_trash_removal_are_each_charged_once()
    {
        const int InitialCoins = 20_000, HouseRepairPrice = 120, CleaningPrice = 40;
        StartInCityWith(AddDamage);

        // repairs the house
        var house = City.GetBuildingViewByPlayerBuildingId(HouseId)!;
        Tap(house);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press(World.Scenes.Find<CityRadialSubMenuView>()!.repairButton);
        RunUntil(() => IsCityIdle && house.GetBuildingStatus() == BuildingStatus.NORMAL);

        // opens the page about the trash, and cleans up both pieces there, one after the other
        var trash = World.Scenes.Find<CityMaintenanceSystem>()!.currentRoadMaintenances;
        Assert.Equal(2, trash.Count);
        var trashPage = OpenTrashPage(trash[1]);
        for (var remainingTrash = 1; remainingTrash >= 0; remainingTrash--)
        {
            RunUntil(() => trashPage.costTransition.hasEntered);
            StepWorld(70);
            Press(trashPage.costButton);
            RunUntil(() => trash.Count <= remainingTrash);
        }

        RunUntil(static () => IsCityIdle);
        AssertSameCurrenciesOnServer();

        // the player must have paid for one repair and for both pieces of trash
        Assert.Equal(InitialCoins - HouseRepairPrice - 2 * CleaningPrice, Player.playerWallet.Coins);
    }

    /// <summary>Adds a damaged house, and trash at two places of the roads.</summary>
    static void AddDamage(PlayerData player)
    {
        player.playerCity.buildingsData.Add(new()
        {
            playerBuildingId = HouseId,
            buildingConfigId = "rent_house_cottage_path",
            buildingType = BuildingType.RENT_HOUSE,
            level = 1,
            minorLevel = 0,
            lotConfigId = "26_lot",
            cityBuildingStatus = BuildingStatus.MAINTENANCE,
            collectDataStartTime = GameTimeController.GetServerCurrentTime(),
        });

        AddTrash(player, placeIds: ["3", "7"]);
        player.playerCityMaintenance.rentHouse.activeMaintenance = [new() { id = HouseId, costReward = "house_paint" }];
    }

    [Fact]
    public void Player_returns_home_after_visiting_two_cities_for_one_ticket_each()
    {
        StartInCityWith(static state => state.playerWallet.busTicket = 3);
        var ownCity = Player.playerCity;

        // moves the mouse to the place where the popup about a visit has its button
        var bus = World.Scenes.Find<BusCityObjectView>()!;
        bus.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);
        var visitButton = World.Scenes.Find<PopupVisitCity>()!.costButton;
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, visitButton.Rect.WorldBounds.Centre));
        Send(new TriggerClosePopup());
        RunUntil(static () => IsCityIdle);

        // a quick tap on this button is the second tap of a double tap on the bus, so it must not start a visit
        bus.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSteps(20);
        Press(visitButton);
        RunSeconds(1);
        Assert.Equal(CityPages.VisitPopup, Pages.GetCurrentPopup());
        Assert.Equal(3, Player.playerWallet.busTicket);

        // visits a city for one ticket
        PayForVisit();
        Assert.NotSame(ownCity, Player.currentCity);
        Assert.Equal(2, Player.playerWallet.busTicket);

        // goes on from there directly to another city, for one more ticket
        World.Scenes.Find<VisitingCityView>()!.VisitAnotherCity();
        PayForVisit();
        Assert.NotSame(ownCity, Player.currentCity);
        Assert.Equal(1, Player.playerWallet.busTicket);

        // cleans up a piece of trash there, for which the player gets a reward
        var trash = World.Scenes.Find<CityVisitMaintenanceSystem>()!.currentRoadMaintenances;
        var initialTrashCount = trash.Count;
        var initialSocialCoins = Player.playerWallet.socialCoin;
        var trashPage = OpenTrashPage(trash[0]);
        Press(trashPage.costButton);
        RunUntil(() => trash.Count == initialTrashCount - 1);
        Assert.True(Player.playerWallet.socialCoin > initialSocialCoins);

        // closes the page about the trash, and then returns home
        RunSeconds(3.5f);
        GoBack();
        RunUntil(static () => Pages.currentPage == CityPages.VisitedCity);

        // the gates must not open before the own city is loaded
        var haveGatesOpenedTooEarly = false;
        EventManager.Instance.AddListener<OnLoadingUI>(loading =>
            haveGatesOpenedTooEarly |= !City.isCityLoaded && !loading.showingLoadingScreens.Contains(UILoadingScreen.LoadingScreenType.GATE_TRANSITION));
        ReturnHome();
        Assert.False(haveGatesOpenedTooEarly);
        Assert.Same(ownCity, Player.currentCity);
        AssertSameCurrenciesOnServer();
    }

    /// <summary>Accepts the trip that a popup offers as soon as it is open, and waits until the other city has opened.</summary>
    void PayForVisit()
    {
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);
        Press(World.Scenes.Find<PopupVisitCity>()!.costButton);
        RunUntil(static () => Player.isVisitingCity && City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity && !Pages.HasPopupOpen);
        RunSeconds(2);
    }

    /// <summary>Leaves the visited city, and waits until the player can use the own one.</summary>
    void ReturnHome()
    {
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityIdle);
    }

    [Fact]
    public void Vehicle_can_be_parked_on_a_bought_parking_spot_and_removed_again()
    {
        StartInCityWith(AddVehicle);
        var initialCoins = Player.playerWallet.Coins;
        OpenParkingSpot();
        RunSeconds(1);
        var view = World.Scenes.Find<CityBuildingParkingSpotMenuView>()!;

        // two quick taps on an arrow must lead on by two parking spots, and two taps on the other arrow back again
        var spots = City.ParkingSpotView;
        var firstIndex = spots.IndexOf(City.SelectedParkingSpot!);
        TapTwice(view.lockedArrows.Find("right")!.Rect!.WorldBounds.Centre);
        Assert.Equal((firstIndex + 2) % spots.Count, spots.IndexOf(City.SelectedParkingSpot!));
        TapTwice(view.lockedArrows.Find("left")!.Rect!.WorldBounds.Centre);
        Assert.Equal(firstIndex, spots.IndexOf(City.SelectedParkingSpot!));
        RunSeconds(1);

        // buys the parking spot
        Press(view.purchaseControls.buyButton);
        RunUntil(static () => IsCityIdle && Player.playerCity.parkingSpotsSaveData.Count == 1);
        Assert.True(Player.playerWallet.Coins < initialCoins);

        // two quick taps on the left arrow must lead back by two spots, although the first tap also closes the inventory
        OpenParkingSpot();
        RunSeconds(1.5f);
        var ownSpot = City.SelectedParkingSpot;
        TapTwice(view.unlockedArrows.GetInBranch<Button>()!.Rect.WorldBounds.Centre);

        // from there, the second step forward must lead to the own spot again
        view.OnClickArrow(getBefore: false);
        Assert.NotEqual(ownSpot, City.SelectedParkingSpot);
        view.OnClickArrow(getBefore: false);
        Assert.Equal(ownSpot, City.SelectedParkingSpot);
        RunSeconds(1.5f);

        // after a refusal by the server, the vehicle must be back in the inventory, so that the second attempt to park it succeeds
        RunWithRefusal("city-building/add-to-parking", DragVehicleToSpot);
        DragVehicleToSpot();
        RunUntil(static () => Player.playerCity.parkingSpotsSaveData[0].HasItem());
        Assert.DoesNotContain(Player.playerInventory.itemsData, static item => item.playerItemId == VehicleId);

        // removes the vehicle from the spot
        RunSeconds(1.5f);
        Press(view.slotDropItem.buttonRemoveItem!);
        RunUntil(static () => !Player.playerCity.parkingSpotsSaveData[0].HasItem());
        Assert.Contains(Player.playerInventory.itemsData, static item => item.playerItemId == VehicleId);
        RunSeconds(1);

        // closes the inventory, and then the page
        GoBack();
        GoBackToCity();
        AssertSameCurrenciesOnServer();

        void DragVehicleToSpot()
        {
            var vehicle = view.inventory.Object.GetInBranch<ItemCell>()!;
            Drag(vehicle, view.slotDropItem.Rect.WorldBounds.Centre - vehicle.Rect.WorldBounds.Centre);
        }
    }

    /// <summary>Gives the player a vehicle, and a level that is high enough for parking spots.</summary>
    static void AddVehicle(PlayerData player)
    {
        player.playerStatus.level = 20;
        var vehicle = GameData.Items.CreateRuntimeItem(VehicleId, "red_roadster", default);

        // without this, parking the vehicle would open a popup about a new level of the player's net worth
        vehicle.networth = 0;
        player.playerInventory.itemsData.Add(vehicle);
    }

    /// <summary>Opens the page about the player's own empty parking spot, or about one for sale if the player has none.</summary>
    void OpenParkingSpot()
    {
        HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.VEHICLE);
        WaitForPage(CityPages.ParkingSpot);
    }

    [Fact]
    public void Repeated_city_visits_leak_no_components_listeners_or_memory()
    {
        var isLongCheck = Environment.GetEnvironmentVariable("LONG_CHECK") is not null;
        var visitCount = isLongCheck ? 20 : 4;
        StartInCityWith(static state => state.playerWallet.busTicket = 50);

        // counts components, listeners and used memory in the player's own city after each visit
        var measurements = new List<(int Components, int Listeners, long Bytes)>();
        for (var visit = 0; visit < visitCount; visit++)
        {
            VisitOtherCity();
            ReturnHome();
            RunSeconds(4);
            var componentCount = World.Scenes.FindAll<Component>(withInactive: true).Count;
            var listenerCount = EventManager.Instance.ListenerCount;
            var usedBytes = GC.GetTotalMemory(forceFullCollection: true);
            measurements.Add((componentCount, listenerCount, usedBytes));
        }

        var afterSecondVisit = measurements[1];
        var afterLastVisit = measurements[^1];
        Assert.Equal(afterSecondVisit.Components, afterLastVisit.Components);
        Assert.Equal(afterSecondVisit.Listeners, afterLastVisit.Listeners);

        // memory may grow a little, because the models of one city take up to 15 MB more than those of another
        var memoryAfterEachVisit = string.Join(", ", measurements.Select(static visit => $"{visit.Bytes / 1e6:0} MB"));
        Assert.True(afterLastVisit.Bytes - afterSecondVisit.Bytes < 30_000_000, memoryAfterEachVisit);
    }

    [Fact]
    public void Road_trash_is_rescheduled_each_time_it_becomes_due()
    {
        StartInCityWith(prepare: static _ => { });
        for (var times = 0; times < 2; times++)
        {
            // new trash has been due for a second
            Player.playerCityMaintenance.roadTrash.nextOccurrence = GameTimeController.GetServerCurrentTime().AddSeconds(-1);

            // the game must get a new date from the server, which lies in the future
            RunUntil(static () => Player.playerCityMaintenance.roadTrash.nextOccurrence > GameTimeController.GetServerCurrentTime());
            RunSeconds(1);
        }
    }

    [Fact]
    public void Random_visits_reach_every_player_and_ignore_taps_on_empty_lots()
    {
        StartInCityWith(static state => state.playerWallet.busTicket = 3);
        var visit = GameData.Get<RuntimeVisitCityScriptable>().Data;
        var realPlayerIds = visit.visitPlayerIds;

        // in six visits, each of six players must be chosen once
        visit.visitPlayerIds = ["a", "b", "c", "d", "e", "f"];
        var chosenIds = new List<string>();
        for (var times = 0; times < 6; times++)
            chosenIds.Add(WaitForTask(visit.ChooseRandomPlayerId())!);
        Assert.Equal(visit.visitPlayerIds, chosenIds.Order());

        // the player whose city is being visited must not be chosen
        visit.isVisiting = true;
        visit.playerId = "a";
        for (var times = 0; times < 30; times++)
            Assert.NotEqual("a", WaitForTask(visit.ChooseRandomPlayerId()));

        // taps three empty lots in the city of a real player; the page of the visited city must stay open
        visit.isVisiting = false;
        visit.visitPlayerIds = realPlayerIds;
        visit.playerId = "neighbour_velvet";
        var loading = visit.VisitCityAndReload();
        RunUntil(() => loading.IsCompleted);
        RunUntil(static () => City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity);
        RunSeconds(1);
        var emptyLots = World.Scenes.FindAll<LotView>().Where(static lot => !Player.currentCity.CheckLotIsInUse(lot.GetId())).Take(3);
        foreach (var lot in emptyLots)
        {
            HelperCore.GoToTarget(lot.Object);
            RunSeconds(2);
            World.Tap(World.Cameras.WorldToScreen(lot.Object.Position));
            RunSeconds(0.5f);
            Assert.Equal(CityPages.VisitedCity, Pages.currentPage);
        }
    }

    [Fact]
    public void Leaving_the_net_worth_page_returns_to_the_visited_city()
    {
        StartInCityWith(static player =>
        {
            player.playerStatus.level = 11;
            player.playerWallet.busTicket = 5;
        });
        VisitOtherCity();

        // all workshops of the visited city must look busy, although the player's own assembly halls are empty
        Assert.All(World.Scenes.FindAll<BuildingActivityCheckerComponent>(),
            static house => Assert.Equal(BuildingActivity.WORKING, house.GetActiveBuildingActivity()));

        // signs with names appear while the camera moves; the one above the house must name the owner of the visited city
        Drag(World.Ui.ScreenSizeInPixels / 2, new(150, 0));
        var nameSigns = World.Scenes.FindAll<Text>().FindAll(static text => text.Object.Parent?.Name == "name");
        var names = nameSigns.ConvertAll(static text => text.Content);
        Assert.Contains(Player.cityVisit.username, names);
        Assert.DoesNotContain(names, static name => name.StartsWith("Your", StringComparison.Ordinal));
        RunSeconds(1);

        // opens the page about a piece of trash, and from there the page about net worth
        var trash = World.Scenes.Find<CityVisitMaintenanceSystem>()!.currentRoadMaintenances[0];
        TapTrashSign(trash);
        RunSteps(100);
        Press("richest");
        WaitForPage("IN_NETWORTH");
        GoBack();

        // the camera must show the whole city again, and the trash must react to taps
        WaitForPage(CityPages.VisitedCity);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
        Assert.False(City.HasSelectedSomething());
        Assert.True(trash.cityObjController!.GetBaseCityObject()!.objCollider!.Enabled);
    }

    /// <summary>Taps the sign above a piece of trash, and waits until the page about the trash is open.</summary>
    void TapTrashSign(RoadMaintenanceCityObjController trash)
    {
        trash.maintenanceCityObjView!.OnInteractableObj();
        WaitForPage(CityPages.RoadTrash);
    }

    [Fact]
    public void City_visit_continues_after_the_computer_sleeps()
    {
        StartInCityWith(static state => state.playerWallet.busTicket = 1);
        VisitOtherCity();
        var initialTrashCount = Player.cityVisit.maintenancePoints.Length;

        // the computer sleeps; on some systems, the counter that the game's clock uses stands still meanwhile
        World.SetFocus(false);
        Clock.AddedToUtcNow = TimeSpan.FromMinutes(16);
        World.SetFocus(true);
        RunSeconds(4);

        // the visit must go on, and the game must have set its clock right
        Assert.True(Player.isVisitingCity);
        Assert.Equal(CityPages.VisitedCity, Pages.currentPage);
        var clockDifference = Clock.GetUtcNow().UtcDateTime - GameTimeController.GetServerCurrentTime();
        Assert.InRange(clockDifference.TotalSeconds, -1, 1);

        // cleans up a piece of trash, which must still be possible
        TapTrashSign(World.Scenes.Find<CityVisitMaintenanceSystem>()!.currentRoadMaintenances[0]);
        var view = World.Scenes.Find<CityBuildingRoadMaintenceView>()!;
        RunSteps(70);
        Press(view.costButton);
        RunUntil(() => Player.cityVisit.maintenancePoints.Length == initialTrashCount - 1 && view.costTransition.hasEntered);
        RunSteps(70);

        // closes the page about the trash, and then returns home
        GoBack();
        WaitForPage(CityPages.VisitedCity);
        GoBackToCity();
    }

    [Fact]
    public void Visit_to_an_unknown_player_shows_a_popup_and_costs_no_ticket()
    {
        expectsErrors = true;
        StartInCityWith(static state => state.playerWallet.busTicket = 2);

        // a visit to an unknown player must fail
        TryToVisit("nobody");
        Assert.False(Player.isVisitingCity);
        GoBackToCity();

        // the same must happen in another player's city; only the visit to that city may cost one of the two tickets
        VisitOtherCity();
        TryToVisit("nobody");
        RunSeconds(1);
        Assert.False(Player.isVisitingCity);
        Assert.Equal(1, Player.playerWallet.busTicket);
        Assert.Equal(1, ServerPlayer.playerWallet.busTicket);
        GoBackToCity();
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);

        // the player uses the last bus ticket, but the server's response never arrives
        FailNextRequests(4);
        TryToVisit("neighbour_velvet");
        RunUntil(static () => Player.playerWallet.busTicket == 0);
        GoBackToCity();

        // the next visit must be free, because the server has taken the ticket for the failed one
        World.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);
        Press(World.Scenes.Find<PopupVisitCity>()!.freeVisitButton);
        RunUntil(static () => Player.isVisitingCity && City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity);

        void TryToVisit(string playerId)
        {
            // opens the popup about a visit to this player, as the list of the richest players does
            Send(new TriggerSetupVisit(playerId, CityVisitOrigin.RANKING));
            Send(new TriggerOpenPopup(CityPages.VisitPopup));
            RunSeconds(1);

            // starts the visit, and waits for the popup that says that the visit has failed
            Press(World.Scenes.Find<PopupVisitCity>()!.costButton);
            RunUntil(static () => Pages.GetCurrentPopup() == CityVisitFailedPopup.PageName);
            RunSeconds(1);
        }
    }
}
