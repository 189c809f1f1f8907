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

    /// <summary>Shows a city with a building, normally a pawnshop, and an airport. Then records all changes of pages.</summary>
    void StartCity(BuildingStatus status = BuildingStatus.NORMAL, string buildingConfigId = "pawnshop_path", string lotId = "1_lot")
    {
        new CityFeature().AddTo(World);
        new InputFeature().AddTo(World);
        CitySystemRegistry.RegisterSystem<CityScenePages>(World);

        // adds the pages that can open in these tests; they have no content
        string[] pageNames = [CityPages.Main, CityPages.BuildingRadialMenu, CityPages.BuildingRepair, CityPages.ParkingSpot, PawnshopPage];
        foreach (var name in pageNames)
            ScenePages.AddPage(World, new(name, canvas => new SceneObject(name, canvas).Add<UIPage>()));

        // these components open the pages, and delay taps after each change; they must still exist after the city is loaded again
        var pageSystems = new SceneObject("pages");
        pageSystems.Add<PagesController>();
        pageSystems.Add<PageDelayController>();
        pageSystems.KeepAcrossScenes();

        LoadCity(CreateBuilding(buildingConfigId, status, lotId), CreateBuilding("airport_path", BuildingStatus.NORMAL, "2_lot"));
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

        HelperCity.GoToCityPage();
        AssertCityIsIdle();

        // taps right after a change of pages, when the city doesn't select buildings yet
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

        // taps a free lot of the player
        Player.playerCity.lotsData.Add(new() { lotConfigId = "5_lot" });
        Tap(City.GetLotView("5_lot")!.Object);
        StepWorld(10);
        Assert.Empty(pageChanges);
        AssertCityIsIdle();
    }

    [Fact]
    public void City_stays_usable_when_two_upgrades_end_in_quick_succession()
    {
        StartCity();

        // completes the upgrade of the airport, as on a page inside a building
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(AirportView.buildingSaveData, upgradeWithoutFeedback: true);
        Send(new TriggerUpgradeCompleteBuilding());

        // taps the pawnshop, whose upgrade ended a second ago, and which has no income to collect
        var pawnshop = TestedBuilding.buildingSaveData!;
        pawnshop.collectDataStartTime = GameTimeController.GetServerCurrentTime();
        pawnshop.endDateTime = GameTimeController.GetServerCurrentTime().AddSeconds(-1);
        Tap(TestedBuilding, steps: 30);
        Assert.Equal(CityPages.Main, LastPage);
        AssertCityIsIdle();
    }

    [Fact]
    public void Reloading_the_city_clears_the_selected_building()
    {
        StartCity();
        var previousCity = City;
        City.SelectBuilding(TestedBuilding);
        GameData.CityAnimation.BlockTaps();

        World.Scenes.Load("city");
        StepWorld(90);
        Assert.NotSame(previousCity, City);
        Assert.Equal(2, City.BuildingsView.Count);
        AssertCityIsIdle();
    }

    [Fact]
    public void City_accepts_taps_again_after_a_timeout_if_an_animation_never_ends()
    {
        const int StepsPerSecond = 60;
        StartCity();

        // selects a lot, and starts an animation that never ends
        City.SetSelectedLot(City.GetLotView("5_lot"));
        GameData.CityAnimation.BlockTaps();

        // covers the city for 20 seconds, as an ad does; this time must not count towards the timeout of 15 seconds
        World.Cameras.SetScreenCovered(TestedBuilding);
        StepWorld(20 * StepsPerSecond);
        World.Cameras.SetScreenCovered(TestedBuilding, isCovered: false);

        // after 10 seconds, the city must still ignore taps
        StepWorld(10 * StepsPerSecond);
        Assert.False(CitySelectSystem.AcceptsTaps);

        // after 16 seconds, it must accept them again
        StepWorld(6 * StepsPerSecond);
        AssertCityIsIdle();
        Tap(AirportView);
        Assert.Equal(AirportView, City.SelectedBuilding);
    }

    [Fact]
    public void Tap_does_not_select_a_building_hidden_behind_another()
    {
        StartCity(buildingConfigId: "maingallery_path", lotId: "17_lot");
        var gallery = TestedBuilding.modelComponent!.mainCollider!.WorldBounds;
        var tower = World.Scenes.FindAll<ModelView>().Single(static view => view.ModelName == "clock_tower").WorldBounds;

        // finds the screen positions on the clock tower, from its foot to its top, behind which the gallery lies
        var positionsOnTower = Enumerable.Range(0, 40)
            .Select(step => World.Cameras.WorldToScreen(tower.Centre with { Y = tower.Max.Y * step / 40 }));
        var positionsBeforeGallery = positionsOnTower
            .Where(position => World.Cameras.GetRay(new(position.X, position.Y)).FindDistanceTo(gallery) is not null).ToList();

        // taps the middle one, which must not select the gallery
        World.Tap(positionsBeforeGallery[positionsBeforeGallery.Count / 2]);
        StepWorld(60);
        AssertCityIsIdle();
        Assert.DoesNotContain(pageChanges, static change => change.pageState == CityPages.BuildingRadialMenu);
    }

    [Fact]
    public void Tapping_the_water_of_a_boat_parking_spot_selects_the_spot()
    {
        StartCity();
        var berth = World.Scenes.FindAll<ParkingSpotView>().Find(static spot => spot.id == "7_parking_spot")!;
        berth.Fill(new(), parkingSpotSaveData: null);

        // moves the camera there
        HelperCore.GoToTarget(berth.Object);
        StepWorld(120);

        // taps the parking spot while a tutorial blocks it, which must do nothing, and once more when it doesn't
        foreach (var isFree in (bool[])[false, true])
        {
            InteractionManager.Instance.SetEnableComponents(isFree);
            World.Tap(World.Cameras.WorldToScreen(berth.Object.Position));
            StepWorld(2);
            Assert.Equal(isFree ? berth : null, City.SelectedParkingSpot);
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
        var select = World.Scenes.Find<CitySelectSystem>()!;
        Send(new TriggerOnlyOpenTypeBuilding(BuildingType.PAWNSHOP));

        // a tap on another building must do nothing
        Tap(AirportView);
        Assert.False(select.CheckOnlyOpenTypeBuilding(view: null, cityObject: null));
        AssertCityIsIdle();

        // after the right building was tapped, all buildings must be allowed again
        Tap(TestedBuilding);
        Assert.Equal(TestedBuilding, City.SelectedBuilding);
        Assert.True(select.CheckOnlyOpenTypeBuilding(view: null, cityObject: null));
    }

    [Fact]
    public void City_ignores_taps_while_a_building_is_being_entered()
    {
        StartCity();
        HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
        Assert.Equal(CityPages.Transition, LastPage);

        // taps another building while the camera moves to the pawnshop; the game must still enter the pawnshop
        StepWorld(30);
        Tap(AirportView, steps: 1);
        StepWorld(240);
        Assert.Equal(PawnshopPage, LastPage);
        Assert.False(City.enteringBuilding);
        AssertCityIsIdle();
    }

    [Fact]
    public void Going_to_a_building_without_an_interior_shows_it_in_the_city()
    {
        StartCity(buildingConfigId: "rent_house_cottage_path");
        // the house has no income yet, which would otherwise be collected
        TestedBuilding.buildingSaveData!.collectDataStartTime = GameTimeController.GetServerCurrentTime();
        HelperCity.GoToBuilding(BuildingType.RENT_HOUSE, enterBuildingDirectly: true);
        StepWorld(120);
        Assert.Equal(CityPages.Main, LastPage);
        AssertCityIsIdle();
    }

    [Fact]
    public void Closing_a_building_menu_can_lead_to_another_building_once()
    {
        StartCity();

        // the game must go to the airport when the player has left a building
        City.SetActionBeforeCloseBuildingMenu(new(ActionBeforeCloseBuildingMenuType.SEND_TO_BUILDING, "airport_path"));
        CloseBuildingMenu();
        Assert.Equal(AirportView, City.SelectedBuilding);
        HelperCity.GoToCityPage();

        // the next time, it must stay in the city
        CloseBuildingMenu();
        Assert.Null(City.SelectedBuilding);

        void CloseBuildingMenu()
        {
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

    [Theory]
    [InlineData(BuildingStatus.NORMAL, 1, "CityBuildingScene GalleryScene")]
    [InlineData(BuildingStatus.NORMAL, 0, "")]
    [InlineData(BuildingStatus.BROKEN, 1, "")]
    public void Visitor_can_enter_only_an_intact_gallery_with_content(BuildingStatus status, int galleryCount, string expectedScenes)
    {
        // shows the city as that of another player
        var visit = GameData.Get<RuntimeVisitCityScriptable>().Data;
        visit.playerId = "neighbour";
        visit.isVisiting = true;
        Player.otherCity = Player.playerCity;
        World.Scenes.Register("GalleryScene", static _ => { });
        CitySystemRegistry.RegisterSystem<CityVisitSelectSystem>(World);
        StartCity(status, "gallery_path");

        // records the requests to the server, and the names of all scenes that are unloaded or loaded
        var requests = RecordEvents<TriggerWebRequest>();
        List<string> scenes = [];
        EventManager.Instance.AddListener<TriggerUnloadScene>(unload => scenes.Add(unload.sceneName));
        EventManager.Instance.AddListener<TriggerLoadScene>(load => scenes.Add(load.sceneName));

        // other buildings can't be entered
        Tap(AirportView);
        Assert.Empty(requests);

        // an intact gallery asks the server for its content; a second tap must send no second request
        Tap(TestedBuilding);
        Tap(TestedBuilding);
        if (status == BuildingStatus.NORMAL)
        {
            var request = Assert.Single(requests);
            Assert.Equal(new("playerId", "neighbour"), Assert.Single(request.extraHeaders!));

            // answers the request, as the server does
            var response = new OthersGalleryInfoResponse { galleryList = [.. Enumerable.Repeat(new GalleryData(), galleryCount)] };
            request.asyncReturn!(new(GameJson.Serialize(response), isSuccess: true, responseCode: 200, responseInfoMessage: ""));
            StepWorld();
        }

        // to enter the gallery, the game unloads the city's scene and loads that of the gallery
        Assert.Equal(expectedScenes, string.Join(' ', scenes));
        Assert.Equal(expectedScenes.Length > 0, visit.hasVisitedGallery);
        AssertCityIsIdle();
    }

    public static TheoryData<string, Action> ImpossibleTargets => new()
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
    [MemberData(nameof(ImpossibleTargets), DisableDiscoveryEnumeration = true)]
    public void City_page_returns_when_a_navigation_target_cannot_be_reached(string caseName, Action navigate)
    {
        // the name only appears in the list of tests
        Assert.NotEmpty(caseName);
        StartCity();

        // this page is open while the game takes the player to a building
        Send(new TriggerChangePage(CityPages.Transition));
        navigate();
        StepWorld(120);
        Assert.Equal(CityPages.Main, LastPage);
        AssertCityIsIdle();
    }
}
