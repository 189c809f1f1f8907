namespace Tests.Game.City;

/// <summary>Tests what players do in the city every day: collecting income, repairing ruins and entering buildings.</summary>
public sealed class CityJourneyTests : CityGameTest
{
    static float CameraZoom => GameData.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom();

    [Fact]
    public void Pinching_zooms_the_city_and_the_remaining_finger_moves_it()
    {
        StartInCity();
        var centre = World.Ui.ScreenSizeInPixels / 2;
        var zoom = CameraZoom;
        var target = World.Scenes.Find<CityCameraController>()!.cameraTarget;
        SendFinger(InputKind.PointerDown, 5, -40);
        SendFinger(InputKind.PointerDown, 6, 40);
        for (var distance = 40; distance <= 200; distance += 4)
        {
            SendFinger(InputKind.PointerMove, 5, -distance, steps: 0);
            SendFinger(InputKind.PointerMove, 6, distance);
        }

        Assert.InRange(CameraZoom, 1, zoom - 10);
        SendFinger(InputKind.PointerUp, 5, -200);
        StepWorld(60);
        var position = target.Position;
        for (var distance = 200; distance >= 0; distance -= 20)
            SendFinger(InputKind.PointerMove, 6, distance);
        StepWorld(60);
        Assert.InRange(Vector3.Distance(position, target.Position), 5, 30);
        SendFinger(InputKind.PointerUp, 6, 0);
        Assert.True(IsCityIdle);

        void SendFinger(InputKind kind, int finger, float offset, int steps = 1)
        {
            World.Input.AddEvent(new InputEvent(kind, centre + new Vector2(offset, 0), Finger: finger));
            StepWorld(steps);
        }
    }

    [Fact]
    public void Repaired_pawnshop_earns_income_and_can_be_entered()
    {
        StartInCity();
        var wallet = Player.playerWallet;
        var coins = wallet.Coins;
        var gems = wallet.Gems;
        var worth = Player.playerStatus.GetTotalNetWorth();
        var shop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        var price = Assert.Single(shop.GetInitialCosts()).price;

        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, World.Ui.ScreenSizeInPixels / 2));
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, World.Ui.ScreenSizeInPixels / 2, ScrollNotches: new(0, -1)));
        StepWorld(60);
        var zoom = CameraZoom;
        Tap(shop);
        WaitForPage(CityPages.BuildingRepair);
        Assert.NotEqual(zoom, CameraZoom);
        GoBack();
        Assert.Equal(zoom, CameraZoom);

        Tap(shop);
        WaitForPage(CityPages.BuildingRepair);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);
        Assert.Equal(BuildingStatus.BUILDING, shop.GetBuildingStatus());
        Assert.Equal(coins - price, wallet.Coins);
        Assert.Equal(zoom, CameraZoom);

        Tap(shop);
        WaitForPage(CityPages.ConstructionTimer);
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(() => IsCityIdle && shop.GetBuildingStatus() == BuildingStatus.NORMAL);

        // adds a gift whose popup must wait a moment, so that the player sees the repaired building first
        SupportRefundsPopup.AddRefunds([new() { rewardsData = [] }]);
        RunSteps(45);
        Assert.False(Pages.HasPopupOpen);
        RunUntilPopupOpens(StorePageNames.SupportRefunds);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.True(wallet.Gems < gems);
        Assert.Equal(worth + shop.GetNetworth(), Player.playerStatus.GetTotalNetWorth());

        Clock.Advance(TimeSpan.FromMinutes(6));
        RunUntil(shop.CanCollect);
        var income = shop.buildingSaveData!.GetCurrentCollectValue()!.Value;
        var before = wallet.Coins;
        Tap(shop);
        RunUntil(() => wallet.Coins > before && !shop.doingPreCollect);
        Assert.Equal(coins - price + income, wallet.Coins);
        Assert.Equal(0, wallet.tempSC);

        // waits for the next income and collects it, while all responses of the server get lost
        Clock.Advance(TimeSpan.FromMinutes(6));
        RunUntil(() => IsCityIdle && shop.CanCollect());
        for (var times = 0; times < 7; times++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        Tap(shop);
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RunUntil(() => !shop.CanCollect());
        Assert.True(wallet.Coins > coins - price + income);
        AssertSameCurrenciesOnServer();

        RunUntil(static () => IsCityIdle);
        Tap(shop);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press("enter");
        RunUntil(static () => World.Current.Scenes.Find<PawnshopBuildingMenu>() is not null);
        RunSeconds(1.5f);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Building_countdown_continues_after_a_visit_to_the_map()
    {
        StartInCity();
        var shop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        Tap(shop);
        WaitForPage(CityPages.BuildingRepair);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);
        HelperCore.GoToMap(skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        Send(new TriggerMapGoToCity());
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
        Assert.False(shop.GetUIBaseBuildingView()!.timer!.IsStopped());
    }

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
        StartInCity();
        var coins = Player.playerWallet.Coins;
        Player.playerWallet.Coins = 0;
        Assert.Null(PlaceFlowerBed("26_lot"));
        StepWorld(60);
        GoBack();
        Player.playerWallet.Coins = coins;
        var flowers = PlaceFlowerBed("26_lot")!;
        Assert.Equal(BuildingStatus.BUILDING, flowers.GetBuildingStatus());
        Assert.Equal(coins - 120, Player.playerWallet.Coins);
        RunUntil(flowers.CheckEndDateTime);
        Send(new TriggerCompleteBuilding(flowers, false));
        RunUntil(() => flowers.GetBuildingStatus() == BuildingStatus.NORMAL);

        // hides the city and shows it again, as the interior of a building does
        var roots = World.Scenes.FindAll<CityBuildingRootTag>();
        roots.ForEach(static root => root.Object.SetActive(false));
        RunSteps(200);
        roots.ForEach(static root => root.Object.SetActive(true));
        Send(new TriggerChangePage(CityPages.Main));
        RunUntil(static () => IsCityIdle);

        City.SetSelectedBuilding(flowers, true);
        Send(new TriggerArchiveDecorationBuilding());
        RunUntil(static () => IsCityIdle);
        Assert.True(flowers.IsDestroyed);
        Assert.False(Player.playerCity.CheckLotIsInUse("26_lot"));
        Assert.NotNull(World.Scenes.FindObject("sign of 26_lot")!.GetInBranch<Button>());
        var archived = Assert.Single(Player.playerCity.archivedBuildingsData).playerBuildingId;
        Assert.Equal(archived, PlaceFlowerBed("28_lot", archived)!.GetPlayerBuildingId());
        Assert.Empty(Player.playerCity.archivedBuildingsData);
    }

    [Fact]
    public void Buildings_are_entered_and_left()
    {
        expectsErrors = true;
        StartInCity();
        foreach (var (type, page) in ((BuildingType, string)[])[(BuildingType.DEPOSIT, "IN_DEPOSIT"), (BuildingType.PAWNSHOP, "IN_PAWNSHOP")])
        {
            City.GetBuildingViewByType(type)!.SetBuildingStatus(BuildingStatus.NORMAL);
            HelperCity.GoToBuilding(type, enterBuildingDirectly: true);
            RunUntil(() => Pages.currentPage == page && !City.enteringBuilding);
            StepWorld(60);
            GoBack();
            RunUntil(static () => IsCityIdle);
            Assert.Null(World.Scenes.Find<CameraManager>()!.activeSecondaryVirtualCamera);
        }
    }

    [Fact]
    public void Player_can_go_directly_from_inside_one_building_to_another()
    {
        expectsErrors = true;
        StartInCity();
        City.GetBuildingViewByType(BuildingType.PAWNSHOP)!.SetBuildingStatus(BuildingStatus.NORMAL);
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
        RunUntil(static () => World.Current.Scenes.Find<PawnshopBuildingMenu>() is not null);
        RunSeconds(1.5f);
        HelperCity.GoToBuilding(BuildingType.DEPOSIT);
        WaitForPage(CityPages.BuildingRadialMenu);
        Assert.Equal(BuildingType.DEPOSIT, City.SelectedBuilding!.GetBuildingType());
    }
}
