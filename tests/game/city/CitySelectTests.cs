namespace Tests.Game.City;

/// <summary>Tests selecting buildings by taps and events, in a city with a pawnshop and an airport.</summary>
public sealed class CitySelectTests : CitySceneTest
{
    const string PawnshopPage = "IN_PAWNSHOP";

    List<TriggerChangePage> pageChanges = [];

    string LastPage => pageChanges[^1].pageState;

    /// <summary>The first building: a pawnshop, unless the test asks for another one.</summary>
    static BuildingView TestedBuilding => City.BuildingsView[0];

    static BuildingView AirportView => City.BuildingsView[1];

    /// <summary>Shows a city with two buildings: the tested one, normally a pawnshop, and an airport. From then on, records all changes of pages.</summary>
    void StartCity(BuildingStatus status = BuildingStatus.NORMAL, string buildingConfigId = "pawnshop_path", string lotId = "1_lot")
    {
        new CityFeature().AddTo(World);
        new InputFeature().AddTo(World);
        CitySystemRegistry.RegisterSystem<CityScenePages>(World);

        // adds the pages that can open in these tests
        string[] pageNames = [CityPages.Main, CityPages.BuildingRadialMenu, CityPages.BuildingRepair, CityPages.ParkingSpot, PawnshopPage];
        foreach (var name in pageNames)
            AddEmptyPage(name);

        // adds the components that open the pages and delay taps; they must still exist after the city is loaded again
        var pageSystems = new SceneObject("pages");
        pageSystems.Add<PagesController>();
        pageSystems.Add<PageDelayController>();
        pageSystems.KeepAcrossScenes();

        LoadCity(CreateBuilding(buildingConfigId, status, lotId), CreateBuilding("airport_path", BuildingStatus.NORMAL, "2_lot"));

        // for a second after each change of pages, the city doesn't react to taps
        StepWorld(90);
        pageChanges = RecordEvents<TriggerChangePage>();
    }

    void Tap(BuildingView building, int steps = 120)
    {
        Tap(building.Object);
        StepWorld(steps);
    }

    static void AssertCityIsIdle()
    {
        Assert.False(City.HasSelectedSomething());
        Assert.Equal(CityBuildingStatus.FREE, City.CityBuildingStatus);
        Assert.False(GameData.CityAnimation.IsRunning);
    }

    [Fact]
    public void Selected_building_stays_selected_until_the_city_page_returns()
    {
        StartCity();
        Tap(TestedBuilding);
        Assert.Equal(TestedBuilding, City.SelectedBuilding);
        Assert.Equal(CityPages.BuildingRadialMenu, LastPage);

        // a tap on another building must not change the selection
        Tap(AirportView);
        Assert.Equal(TestedBuilding, City.SelectedBuilding);

        // when the city's page returns, the building must no longer be selected
        HelperCity.GoToCityPage();
        AssertCityIsIdle();

        // a tap just after a change of pages must take effect later
        Tap(AirportView, steps: 3);
        AssertCityIsIdle();
        StepWorld(120);
        Assert.Equal(AirportView, City.SelectedBuilding);
    }

    [Fact]
    public void Repair_page_opens_with_a_delay_after_tapping_a_broken_building()
    {
        StartCity(BuildingStatus.BROKEN);

        // the building is selected at once, but its page must open later
        Tap(TestedBuilding, steps: 3);
        Assert.Equal(TestedBuilding, City.SelectedBuilding);
        Assert.Empty(pageChanges);

        StepWorld(120);
        Assert.Equal(CityPages.BuildingRepair, LastPage);
    }

    [Fact]
    public void Tapping_a_lot_without_a_build_menu_leaves_the_city_idle()
    {
        StartCity();
        Player.playerCity.lotsData.Add(new() { lotConfigId = "5_lot" });

        // a tap on a free lot opens the build menu, but this city has none
        Tap(City.GetLotView("5_lot")!.Object);
        StepWorld(10);
        Assert.Empty(pageChanges);
        AssertCityIsIdle();
    }

    [Fact]
    public void City_stays_usable_when_two_upgrades_end_in_quick_succession()
    {
        StartCity();

        // completes the upgrade of the airport; for a second, the game can't complete another one
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(AirportView.buildingSaveData, upgradeWithoutFeedback: true);
        Send(new TriggerUpgradeCompleteBuilding());

        // the upgrade of the pawnshop has just ended, too, and there is no income that a tap would collect instead
        var now = GameTimeController.GetServerCurrentTime();
        var pawnshop = TestedBuilding.buildingSaveData!;
        pawnshop.endDateTime = now.AddSeconds(-1);
        pawnshop.collectDataStartTime = now;

        // the tap comes too early to complete the upgrade, but it must not block the city
        Tap(TestedBuilding, steps: 30);
        Assert.Equal(CityPages.Main, LastPage);
        AssertCityIsIdle();
    }

    [Fact]
    public void Reloading_the_city_clears_the_selected_building()
    {
        StartCity();
        var previousCity = City;

        // a building is selected, and an animation is running
        City.SelectBuilding(TestedBuilding);
        GameData.CityAnimation.BlockTaps();

        // the new city must have the same two buildings, but neither a selected one nor an animation
        World.Scenes.Load("city");
        StepWorld(90);
        Assert.NotSame(previousCity, City);
        Assert.Equal(2, City.BuildingsView.Count);
        AssertCityIsIdle();
    }

    [Fact]
    public void City_accepts_taps_again_after_a_timeout_if_an_animation_never_ends()
    {
        StartCity();

        // the city ignores taps, because a lot is selected and an animation never ends
        City.SetSelectedLot(City.GetLotView("5_lot"));
        GameData.CityAnimation.BlockTaps();

        // an ad covers the city for 20 seconds, which must not count towards the timeout of 15 seconds
        Component ad = TestedBuilding; // any component can take this role
        World.Cameras.SetScreenCovered(ad);
        StepWorld(20 * GameTime.StepsPerSecond);
        World.Cameras.SetScreenCovered(ad, isCovered: false);

        // 10 seconds after the ad, the city must still ignore taps
        StepWorld(10 * GameTime.StepsPerSecond);
        Assert.False(CitySelectSystem.AcceptsTaps);

        // 16 seconds after the ad, it must accept them again
        StepWorld(6 * GameTime.StepsPerSecond);
        AssertCityIsIdle();
        Tap(AirportView);
        Assert.Equal(AirportView, City.SelectedBuilding);
    }

    [Fact]
    public void Tap_does_not_select_a_building_hidden_behind_another()
    {
        // on this lot, the gallery stands behind the clock tower
        StartCity(buildingConfigId: "maingallery_path", lotId: "17_lot");
        var gallery = TestedBuilding.modelComponent!.mainCollider!.WorldBounds;
        var tower = World.Scenes.FindAll<ModelView>().Single(static view => view.ModelName == "clock_tower").WorldBounds;

        // a tap on the tower must not select the gallery behind it
        World.Tap(FindCommonPixel(tower, gallery));
        StepWorld(60);
        AssertCityIsIdle();
        Assert.DoesNotContain(pageChanges, static change => change.pageState == CityPages.BuildingRadialMenu);
    }

    /// <summary>Returns a pixel of the front building behind which the other building lies.</summary>
    Vector3 FindCommonPixel(Box3 frontBuilding, Box3 hiddenBuilding)
    {
        // goes up the front building in 40 steps, and takes the middle one of the suitable pixels
        var commonPixels = new List<Vector3>();
        for (var step = 0; step < 40; step++)
        {
            var height = frontBuilding.Max.Y * step / 40;
            var pixel = World.Cameras.WorldToScreen(frontBuilding.Centre with { Y = height });
            var isOtherBehind = World.Cameras.GetRay(new(pixel.X, pixel.Y)).FindDistanceTo(hiddenBuilding) is not null;
            if (isOtherBehind)
                commonPixels.Add(pixel);
        }

        return commonPixels[commonPixels.Count / 2];
    }

    [Fact]
    public void Tapping_the_water_of_a_boat_parking_spot_selects_the_spot()
    {
        StartCity();
        var berth = World.Scenes.FindAll<ParkingSpotView>().Find(static spot => spot.id == "7_parking_spot")!;

        // the player hasn't bought the parking spot, so there is no save data
        berth.Fill(parkingSpotData: new(), parkingSpotSaveData: null);

        // moves the camera there
        HelperCore.GoToTarget(berth.Object);
        StepWorld(120);

        // while a tutorial blocks all taps, nothing must happen
        InteractionManager.Instance.SetEnableComponents(false);
        TapWater();
        Assert.Null(City.SelectedParkingSpot);

        // without the tutorial, the tap must select the parking spot
        InteractionManager.Instance.SetEnableComponents(true);
        TapWater();
        Assert.Equal(berth, City.SelectedParkingSpot);

        void TapWater()
        {
            World.Tap(World.Cameras.WorldToScreen(berth.Object.Position));
            StepWorld(2);
        }
    }

    [Fact]
    public void Tapping_a_building_sign_selects_its_own_building()
    {
        StartCity(BuildingStatus.BROKEN);
        var sign = World.Scenes.FindObject("sign of building")!.GetInBranch<Button>()!;
        var buildingOfSign = World.Scenes.Find<CitySelectSystem>()!.FindBuildingAt(sign.Rect.WorldBounds.Centre);
        Assert.Equal(TestedBuilding, buildingOfSign);
    }

    [Fact]
    public void Tutorial_allows_taps_only_on_the_requested_building()
    {
        StartCity();

        // a tutorial asks the player to tap the pawnshop
        Send(new TriggerOnlyOpenTypeBuilding(BuildingType.PAWNSHOP));

        // a tap on the airport must do nothing, and lots can't be tapped either
        Tap(AirportView);
        Assert.False(CanTapLots());
        AssertCityIsIdle();

        // a tap on the pawnshop must select it, and end the restriction
        Tap(TestedBuilding);
        Assert.Equal(TestedBuilding, City.SelectedBuilding);
        Assert.True(CanTapLots());

        // asks whether the tutorial allows a tap on something that is neither a building nor another object of the city
        bool CanTapLots() => World.Scenes.Find<CitySelectSystem>()!.CheckOnlyOpenTypeBuilding(view: null, cityObject: null);
    }

    [Fact]
    public void City_ignores_taps_while_a_building_is_being_entered()
    {
        StartCity();
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);

        // taps the airport while the camera still moves to the pawnshop
        Assert.True(City.enteringBuilding);
        Tap(AirportView, steps: 1);

        // the game must enter the pawnshop nevertheless
        StepWorld(240);
        Assert.Equal(PawnshopPage, LastPage);
        Assert.False(City.enteringBuilding);
        AssertCityIsIdle();
    }

    [Fact]
    public void Going_to_a_building_without_an_interior_shows_it_in_the_city()
    {
        StartCity(buildingConfigId: "rent_house_cottage_path");

        // the house begins to earn income only now, so there is none that the game could collect
        TestedBuilding.buildingSaveData!.collectDataStartTime = GameTimeController.GetServerCurrentTime();

        // the house has no page that the player could enter, so the city's page must return
        HelperCity.GoToBuilding(BuildingType.RENT_HOUSE, enterBuildingDirectly: true);
        StepWorld(120);
        Assert.Equal(CityPages.Main, LastPage);
        AssertCityIsIdle();
    }

    [Fact]
    public void Closing_a_building_menu_can_lead_to_another_building_once()
    {
        StartCity();

        // when the player closes the menu inside a building, the game must go to the airport
        var goToAirport = new ActionBeforeClose(ActionBeforeCloseBuildingMenuType.SEND_TO_BUILDING, "airport_path");
        City.SetActionBeforeCloseBuildingMenu(goToAirport);
        CloseBuildingMenu();
        Assert.Equal(AirportView, City.SelectedBuilding);
        HelperCity.GoToCityPage();

        // the next time, it must stay in the city
        CloseBuildingMenu();
        Assert.Null(City.SelectedBuilding);

        void CloseBuildingMenu()
        {
            // each menu sends this event when the player closes it
            Send(new TriggerActionBeforeCloseBuildingMenu());
            StepWorld(120);
        }
    }

    [Fact]
    public void Building_preview_disappears_when_the_player_goes_to_another_building()
    {
        StartCity();

        // shows the preview of a new flower bed on a lot
        City.SetSelectedLot(City.GetLotView("5_lot"));
        Send(new TriggerAddBuilding("002_flower_bed", playerBuildingId: null, BuildingType.DECORATION));

        HelperCity.GoToBuilding(BuildingType.AIRPORT);
        StepWorld(60);
        Assert.Null(World.Scenes.Find<CityEditSystem>()!.previewBuilding);
        Assert.Equal(CityPages.BuildingRadialMenu, LastPage);
    }

    /// <summary>Shows the city as that of another player, whose gallery can be entered. Call it before the city is loaded.</summary>
    void VisitNeighbour()
    {
        var visit = GameData.Get<RuntimeVisitCityScriptable>().Data;
        visit.playerId = "neighbour";
        visit.isVisiting = true;
        Player.otherCity = Player.playerCity;
        World.Scenes.Register("GalleryScene", static _ => { });
        CitySystemRegistry.RegisterSystem<CityVisitSelectSystem>(World);
    }

    /// <param name="galleryCount">How many galleries the visited player has.</param>
    [Theory]
    [InlineData(BuildingStatus.NORMAL, 1, true)]
    [InlineData(BuildingStatus.NORMAL, 0, false)]
    [InlineData(BuildingStatus.BROKEN, 1, false)]
    public void Visitor_can_enter_only_an_intact_gallery_with_content(BuildingStatus status, int galleryCount, bool canEnter)
    {
        VisitNeighbour();
        StartCity(status, "gallery_path");
        var requests = RecordEvents<TriggerWebRequest>();
        List<string> sceneChanges = [];
        EventManager.Instance.AddListener<TriggerUnloadScene>(unload => sceneChanges.Add($"unload {unload.sceneName}"));
        EventManager.Instance.AddListener<TriggerLoadScene>(load => sceneChanges.Add($"load {load.sceneName}"));

        // a tap on another building must do nothing
        Tap(AirportView);
        Assert.Empty(requests);

        // two taps on an intact gallery must send a single request
        Tap(TestedBuilding);
        Tap(TestedBuilding);
        if (status == BuildingStatus.NORMAL)
            AnswerGalleryRequest(Assert.Single(requests), galleryCount);

        string[] expectedSceneChanges = canEnter ? ["unload CityBuildingScene", "load GalleryScene"] : [];
        Assert.Equal(expectedSceneChanges, sceneChanges);
        Assert.Equal(canEnter, GameData.Get<RuntimeVisitCityScriptable>().Data.hasVisitedGallery);
        AssertCityIsIdle();
    }

    /// <summary>Answers the question how many galleries the neighbour has.</summary>
    void AnswerGalleryRequest(TriggerWebRequest request, int galleryCount)
    {
        Assert.Equal(new("playerId", "neighbour"), Assert.Single(request.extraHeaders!));
        var response = new OthersGalleryInfoResponse { galleryList = [.. Enumerable.Repeat(new GalleryData(), galleryCount)] };
        request.asyncReturn!(new(GameJson.Serialize(response), isSuccess: true, responseCode: 200, responseInfoMessage: ""));
        StepWorld();
    }

    /// <summary>Commands that try to go to a place in the city, but can't. Each has a name for the list of tests.</summary>
    public static TheoryData<string, Action> FailingNavigations => new()
    {
        { "nothing is meant", static () => Send(new TriggerOpenBuilding("")) },
        { "no such building", static () => HelperCity.GoToBuilding("nobody's") },
        { "no such lot", static () => HelperCity.GoToLot("nobody's", moveCamera: true) },
        { "no such parking spot", static () => HelperCity.GoToEmptyOrRandomParkingSpot(FrameType.AIRCRAFT) },
        { "a feedback plays", static () =>
        {
            GameData.CityAnimation.BlockTaps();
            HelperCity.GoToBuilding(BuildingType.AIRPORT);
            GameData.CityAnimation.AllowTaps();
        } },
        { "another is selected", static () =>
        {
            City.SelectBuilding(TestedBuilding);
            Send(new TriggerOpenBuilding(BuildingType.AIRPORT));
        } },
        { "income waits there", static () =>
        {
            AirportView.buildingSaveData!.settingsBuildingScriptable = GameData.Get<Vantor.Databases.DatabaseBuildingsScriptable>()
                .GetBuildingPathById("rent_house_cottage_path")!.Data.GetFirstLevel();
            AirportView.buildingSaveData.collectDataStartTime = LoadTime.AddHours(-12);
            HelperCity.GoToBuilding(BuildingType.AIRPORT);
        } },
    };

    [Theory]
    [MemberData(nameof(FailingNavigations), DisableDiscoveryEnumeration = true)]
    public void City_page_returns_when_a_navigation_target_cannot_be_reached(string caseName, Action tryToNavigate)
    {
        StartCity();

        // this empty page is open while the game takes the player to a place
        Send(new TriggerChangePage(CityPages.EmptyPage));
        tryToNavigate();

        // the place can't be reached, so the city's page must open again
        StepWorld(120);
        Assert.True(LastPage == CityPages.Main, $"{caseName}: the page {LastPage} is open");
        AssertCityIsIdle();
    }
}
