namespace Tests.Game.City;

/// <summary>Tests an advanced player who repairs the city, parks a vehicle in it and visits other players.</summary>
public sealed class NeighbourhoodJourneyTests : CityGameTest
{
    const string HouseId = "house", VehicleId = "red_roadster";

    [Fact]
    public void House_repair_and_road_trash_removal_are_each_charged_once()
    {
        StartInCityWith(AddDamage);

        // repairs the house
        var house = City.GetBuildingViewByPlayerBuildingId(HouseId)!;
        Tap(house);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press(World.Scenes.Find<CityRadialSubMenuView>()!.repairButton);
        RunUntil(() => IsCityIdle && house.GetBuildingStatus() == BuildingStatus.NORMAL);

        // cleans up both pieces of trash, one after the other
        var system = World.Scenes.Find<CityMaintenanceSystem>()!;
        Assert.Equal(2, system.currentRoadMaintenances.Count);
        system.currentRoadMaintenances[1].cityObjController!.GetBaseCityObject()!.OnTapInteractableObj();
        WaitForPage(CityPages.RoadTrash);
        var view = World.Scenes.Find<CityBuildingRoadMaintenceView>()!;
        for (var trashCount = 2; trashCount > 0; trashCount--)
        {
            RunUntil(() => view.costTransition.hasEntered);
            StepWorld(70);
            Press(view.costButton);
            RunUntil(() => system.currentRoadMaintenances.Count < trashCount);
        }

        RunUntil(static () => IsCityIdle);
        AssertSameCurrenciesOnServer();

        // the player must have paid for one repair and for both pieces of trash
        const int InitialCoins = 20_000, HouseRepairPrice = 120, CleaningPrice = 40;
        Assert.Equal(InitialCoins - HouseRepairPrice - 2 * CleaningPrice, Player.playerWallet.Coins);
    }

    /// <summary>Adds a damaged house, and two old boats that lie on the roads as trash.</summary>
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

        // no other damage must follow during the test
        var afterTest = GameTimeController.GetServerCurrentTime().AddYears(20);
        player.playerCityMaintenance = new()
        {
            rentHouse = new() { nextOccurrence = afterTest, activeMaintenance = [new() { id = HouseId, costReward = "house_paint" }] },
            statueSquare = new() { nextOccurrence = afterTest },
            roadTrash = new() { nextOccurrence = afterTest, activeMaintenance = [CreateBoat(placeId: "3"), CreateBoat(placeId: "7")] },
        };

        static ActiveRoadMaintenance CreateBoat(string placeId) =>
            new() { id = placeId, costReward = "road_small", trashType = RoadTrashMaintenanceType.BOAT };
    }

    [Fact]
    public void Player_returns_home_after_visiting_two_cities_for_one_ticket_each()
    {
        StartInCityWith(static state => state.playerWallet.busTicket = 3);
        var ownCity = Player.playerCity;

        // opens the popup only to find out where its button is, and moves the mouse there
        var bus = World.Scenes.Find<BusCityObjectView>()!;
        bus.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);
        var visitButton = World.Scenes.Find<PopupVisitCity>()!.costButton;
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, visitButton.Rect.WorldBounds.Centre));
        Send(new TriggerClosePopup());
        RunUntil(static () => IsCityIdle);

        // opens the popup again, and presses its button like the second tap of a double tap on the bus; this must not start a visit
        bus.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSteps(20);
        Press(visitButton);
        RunSeconds(1);
        Assert.Equal(CityPages.VisitPopup, Pages.GetCurrentPopup());
        Assert.Equal(3, Player.playerWallet.busTicket);

        // visits two cities
        for (var visits = 1; visits <= 2; visits++)
        {
            RunUntilPopupOpens(CityPages.VisitPopup);
            RunSeconds(1);
            Press(World.Scenes.Find<PopupVisitCity>()!.costButton);
            RunUntil(() => Player.isVisitingCity && City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity && !Pages.HasPopupOpen);
            RunSeconds(2);
            Assert.NotSame(ownCity, Player.currentCity);
            Assert.Equal(3 - visits, Player.playerWallet.busTicket);

            // goes on from the first city directly to the second one
            if (visits == 1)
                World.Scenes.Find<VisitingCityView>()!.VisitAnotherCity();
        }

        // cleans up a piece of trash there, for which the player gets a reward
        var system = World.Scenes.Find<CityVisitMaintenanceSystem>()!;
        var initialTrashCount = system.currentRoadMaintenances.Count;
        var initialSocialCoins = Player.playerWallet.socialCoin;
        system.currentRoadMaintenances[0].cityObjController!.GetBaseCityObject()!.OnTapInteractableObj();
        WaitForPage(CityPages.RoadTrash);
        Press(World.Scenes.Find<CityBuildingRoadMaintenceView>()!.costButton);
        RunUntil(() => system.currentRoadMaintenances.Count == initialTrashCount - 1);
        Assert.True(Player.playerWallet.socialCoin > initialSocialCoins);

        // closes the page about the trash, and then returns home
        RunSeconds(3.5f);
        GoBack();
        RunUntil(static () => Pages.currentPage == CityPages.VisitedCity);
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityIdle);
        Assert.Same(ownCity, Player.currentCity);
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void Vehicle_can_be_parked_on_a_bought_parking_spot_and_removed_again()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 20;
            var car = GameData.Items.CreateRuntimeItem("car", VehicleId, default);

            // gives the vehicle no net worth, because parking it would open a popup about a new level otherwise
            car.networth = 0;
            state.playerInventory.itemsData.Add(car);
        });
        var initialCoins = Player.playerWallet.Coins;
        HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.VEHICLE);
        WaitForPage(CityPages.ParkingSpot);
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

        // buys the spot, and opens its page again
        Press(view.purchaseControls.buyButton);
        RunUntil(static () => IsCityIdle && Player.playerCity.parkingSpotsSaveData.Count == 1);
        Assert.True(Player.playerWallet.Coins < initialCoins);
        HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.VEHICLE);
        WaitForPage(CityPages.ParkingSpot);
        RunSeconds(1.5f);

        // two quick taps on the left arrow must lead back by two spots, although the first one closes the inventory
        var ownSpot = City.SelectedParkingSpot;
        TapTwice(view.unlockedArrows.GetInBranch<Button>()!.Rect.WorldBounds.Centre);

        // so the player must reach the own spot again after two steps forward, and not after one
        view.OnClickArrow(getBefore: false);
        Assert.NotEqual(ownSpot, City.SelectedParkingSpot);
        view.OnClickArrow(getBefore: false);
        Assert.Equal(ownSpot, City.SelectedParkingSpot);
        RunSeconds(1.5f);

        // parks the vehicle while the server refuses it; the vehicle must then be back in the inventory
        RunWithRefusal("city-building/add-to-parking", Park);

        // parks it again, which must succeed
        Park();
        RunUntil(static () => Player.playerCity.parkingSpotsSaveData[0].HasItem());
        Assert.DoesNotContain(Player.playerInventory.itemsData, static item => item.playerItemId == "car");

        // removes the vehicle from the spot
        RunSeconds(1.5f);
        Press(view.slotDropItem.buttonRemoveItem!);
        RunUntil(static () => !Player.playerCity.parkingSpotsSaveData[0].HasItem());
        Assert.Contains(Player.playerInventory.itemsData, static item => item.playerItemId == "car");
        RunSeconds(1);

        // goes back twice: the first time closes the inventory, the second time the page
        GoBack();
        GoBackToCity();
        AssertSameCurrenciesOnServer();

        // drags the vehicle from the inventory to the parking spot
        void Park()
        {
            var cell = view.inventory.Object.GetInBranch<ItemCell>()!;
            Drag(cell, view.slotDropItem.Rect.WorldBounds.Centre - cell.Rect.WorldBounds.Centre);
        }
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
            GoBack();
            RunUntil(static () => !Player.isVisitingCity && IsCityIdle);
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

        // chooses as many players as there are, so each must be chosen once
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
        visit.isVisiting = false;
        visit.visitPlayerIds = realPlayerIds;

        // visits a city, and taps three of its empty lots; the page of the visited city must stay open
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

        // all workshops in the other player's city must look busy, although the player's own assembly halls are empty
        Assert.All(World.Scenes.FindAll<BuildingActivityCheckerComponent>(),
            static house => Assert.Equal(BuildingActivity.WORKING, house.GetActiveBuildingActivity()));

        // moves the camera, after which the sign above a house must still name the owner of the visited city
        Drag(World.Ui.ScreenSizeInPixels / 2, new(150, 0));
        var nameSigns = World.Scenes.FindAll<Text>().FindAll(static text => text.Object.Parent?.Name == "name");
        var names = nameSigns.ConvertAll(static text => text.Content);
        Assert.Contains(Player.cityVisit.username, names);
        Assert.DoesNotContain(names, static name => name.StartsWith("Your", StringComparison.Ordinal));
        RunSeconds(1);

        // opens the page for a piece of trash, and from there the page about net worth
        var spot = World.Scenes.Find<CityVisitMaintenanceSystem>()!.currentRoadMaintenances[0];
        spot.maintenanceCityObjView!.OnInteractableObj();
        WaitForPage(CityPages.RoadTrash);
        RunSteps(100);
        Press("richest");
        WaitForPage("IN_NETWORTH");
        GoBack();

        // the camera must show the whole city again, and the trash must react to taps
        WaitForPage(CityPages.VisitedCity);
        Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
        Assert.False(City.HasSelectedSomething());
        Assert.True(spot.cityObjController!.GetBaseCityObject()!.objCollider!.Enabled);
    }

    [Fact]
    public void City_visit_continues_after_the_computer_sleeps()
    {
        StartInCityWith(static state => state.playerWallet.busTicket = 1);
        VisitOtherCity();
        var initialTrashCount = Player.cityVisit.maintenancePoints.Length;
        World.SetFocus(false);

        // the computer sleeps; on some systems, the counter that the game's clock uses stands still meanwhile
        Clock.AddedToUtcNow = TimeSpan.FromMinutes(16);
        World.SetFocus(true);
        RunSeconds(4);

        // the visit must go on, and the game must have set its clock right
        Assert.True(Player.isVisitingCity);
        Assert.Equal(CityPages.VisitedCity, Pages.currentPage);
        var clockDifference = Clock.GetUtcNow().UtcDateTime - GameTimeController.GetServerCurrentTime();
        Assert.InRange(clockDifference.TotalSeconds, -1, 1);

        // cleans up a piece of trash, which must still be possible
        World.Scenes.Find<CityVisitMaintenanceSystem>()!.currentRoadMaintenances[0].maintenanceCityObjView!.OnInteractableObj();
        WaitForPage(CityPages.RoadTrash);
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

        // tries to visit an unknown player from the own city
        TryToVisit("nobody");
        Assert.False(Player.isVisitingCity);
        GoBackToCity();

        // tries it again from another player's city; only the visit to that city may cost one of the two tickets
        VisitOtherCity();
        TryToVisit("nobody");
        RunSeconds(1);
        Assert.False(Player.isVisitingCity);
        Assert.Equal(1, Player.playerWallet.busTicket);
        Assert.Equal(1, ServerPlayer.playerWallet.busTicket);
        GoBackToCity();
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);

        // uses the last bus ticket while the connection fails, so that the response never arrives
        for (var times = 0; times < 4; times++)
            Proxy.NextFaults.Enqueue(Net.FaultyProxy.Fault.ClosedBeforeResponse);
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
