namespace Tests.Game.City;

public sealed class CityLoadTests : CitySceneTest
{
    [Fact]
    public void Loaded_city_matches_the_saved_buildings_and_lots()
    {
        Player.playerCity.statuesData.Add(new() { statueConfigId = "lost_temple", cityBuildingStatus = BuildingStatus.BROKEN, lotConfigId = "73_lot" });
        LoadCity(
            CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot"),
            CreateBuilding("statue_square_path", BuildingStatus.BROKEN, "12_lot"),
            CreateBuilding("cleaning_path", BuildingStatus.BUILDING, "3_lot"));

        // the buildings must have the models of their states, and the right types
        var modelNames = City.BuildingsView.Select(static view => view.currentModelAddressableId);
        Assert.Equal(["pawnshop", "statue_square_broken", "construction_4x4"], modelNames);
        Assert.IsType<SquareStatueBuildingView>(City.GetBuildingViewByType(BuildingType.STATUE_SQUARE));
        Assert.Equal("lost_temple", Assert.Single(City.StatueBuildingsView).GetSettingBuildingId());

        // each building must stand on its own lot, and the player may own only these lots
        Assert.All(City.BuildingsView, static view => Assert.Equal(City.GetLotView(view.GetLotId())!.GetCenterPosition(), view.Object.Position));
        var ownedLots = City.LotsView.Where(static lot => lot.unlocked).Select(static lot => lot.GetId());
        Assert.Equal(["1_lot", "3_lot", "12_lot"], ownedLots);

        // no two lots may be at the same place
        Assert.Distinct(City.LotsView.Select(static lot => lot.GetCenterPosition()));
    }

    [Fact]
    public void City_loads_with_a_placeholder_for_a_building_without_a_model()
    {
        LoadCity(CreateBuilding("unknown_path", BuildingStatus.NORMAL, "1_lot"), CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "2_lot"));
        Assert.All(City.BuildingsView, static view => Assert.NotNull(view.modelComponent));
    }

    /// <summary>Gives a building a new status, and updates its model.</summary>
    /// <param name="onModelLoaded">Called when another model has been loaded.</param>
    static void ChangeStatus(BuildingView view, BuildingStatus newStatus, Action<BuildingView>? onModelLoaded = null)
    {
        var lastStatus = view.GetBuildingStatus();
        view.SetBuildingStatus(newStatus);
        view.CheckChangeState(onModelLoaded, lastStatus);
    }

    [Fact]
    public void Repair_replaces_the_building_model_but_maintenance_only_changes_its_look()
    {
        LoadCity(CreateBuilding("pawnshop_path", BuildingStatus.BROKEN, "1_lot"));
        var view = City.BuildingsView[0];
        var brokenModel = view.modelComponent!;

        // the repair must load another model, and show the broken one until then
        BuildingView? repairedView = null;
        ChangeStatus(view, BuildingStatus.NORMAL, onModelLoaded: loadedView => repairedView = loadedView);
        RunUntil(() =>
        {
            var isRepaired = repairedView is not null;
            Assert.True(isRepaired || !brokenModel.IsDestroyed, "the broken model disappeared before the repaired one was shown");
            return isRepaired;
        });
        Assert.Same(view, repairedView);
        Assert.True(brokenModel.IsDestroyed);
        Assert.Equal("pawnshop", view.currentModelAddressableId);

        // damage must only change the look of the model
        var repairedModel = view.modelComponent!;
        ChangeStatus(view, BuildingStatus.MAINTENANCE);
        Assert.Same(repairedModel, view.modelComponent);
        Assert.Equal(ModelLook.Maintenance, repairedModel.buildingModel.Get<ModelView>()!.Look);

        // after the repair of the damage, the same model must look normal again
        ChangeStatus(view, BuildingStatus.NORMAL);
        Assert.Same(repairedModel, view.modelComponent);
        Assert.Equal(ModelLook.Normal, repairedModel.buildingModel.Get<ModelView>()!.Look);
    }

    [Theory]
    [InlineData(BuildingStatus.NORMAL, 1)]
    [InlineData(BuildingStatus.MAINTENANCE, 0)]
    public void Success_sound_plays_for_a_finished_building_but_not_for_maintenance(BuildingStatus status, int expectedSuccessSounds)
    {
        LoadCity(CreateBuilding("pawnshop_path", status, "1_lot"));
        var playedSounds = RecordEvents<TriggerAudio>();
        City.BuildingsView[0].DoEndEditModelBuildingFeedback();
        Assert.Equal(expectedSuccessSounds, playedSounds.Count(static sound => sound.data.audioClip == AudioList.REPAIR_SUCCESS));
    }

    [Theory]
    [InlineData("pawnshop_path", BuildingStatus.NORMAL)]
    [InlineData("airport_path", BuildingStatus.BUILDING)] // a ruin that is repaired; the camera must still show the whole ruin
    public void Building_camera_keeps_its_position_when_the_model_is_replaced(string buildingConfigId, BuildingStatus newStatus)
    {
        // moves the camera to a ruin
        LoadCity(CreateBuilding(buildingConfigId, BuildingStatus.BROKEN, "1_lot"));
        var view = City.BuildingsView[0];
        view.SetBuildingCamera();
        StepWorld(60);
        var previousPosition = World.Cameras.CurrentView.Position;

        // replaces the model; the camera must not jump
        ChangeStatus(view, newStatus);
        Assert.InRange(Vector3.Distance(previousPosition, World.Cameras.CurrentView.Position), 0, 0.01f);

        // the new model has a camera of its own, which may stand a little elsewhere
        StepWorld(60);
        Assert.Same(view.modelComponent!.buildingCamera, World.Cameras.ActiveCamera);
        Assert.InRange(Vector3.Distance(previousPosition, World.Cameras.CurrentView.Position), 0, 1);
    }

    [Fact]
    public void View_moves_on_smoothly_to_a_building_whose_model_is_replaced_meanwhile()
    {
        LoadCity(CreateBuilding("pawnshop_path", BuildingStatus.BROKEN, "1_lot"));
        var view = City.BuildingsView[0];
        var startPosition = World.Cameras.CurrentView.Position;
        view.SetBuildingCamera();
        StepWorld(5);

        // the view must not reach the building in a single step when the new model appears
        ChangeStatus(view, BuildingStatus.NORMAL);
        var longestStep = 0f;
        for (var step = 0; step < 60; step++)
        {
            var previousPosition = World.Cameras.CurrentView.Position;
            StepWorld();
            longestStep = MathF.Max(longestStep, Vector3.Distance(previousPosition, World.Cameras.CurrentView.Position));
        }

        var wholeDistance = Vector3.Distance(startPosition, World.Cameras.CurrentView.Position);
        Assert.InRange(longestStep, 0, wholeDistance / 4);
    }

    [Fact]
    public void Building_upgrade_ends_with_the_completed_stage_and_a_notification()
    {
        // a building keeps the status NORMAL during an upgrade; only the end time shows that there is one
        var upgradedShop = CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot");
        upgradedShop.endDateTime = LoadTime.AddSeconds(30);
        LoadCity(upgradedShop);
        var view = City.BuildingsView[0];
        Assert.Equal(UpgradingAnimationStage.UPGRADING, view.modelComponent!.upgradeAnimator!.Stage);

        // two seconds after the end of the upgrade, the building must show it
        StepWorld(32 * GameTime.StepsPerSecond);
        Assert.True(view.uIBuildingView!.hasNotification);
        Assert.Equal(UpgradingAnimationStage.COMPLETED, view.modelComponent.upgradeAnimator.Stage);
    }

    [Fact]
    public void Building_shows_a_notification_when_income_or_a_repair_is_available()
    {
        var house = CreateBuilding("rent_house_cottage_path", BuildingStatus.NORMAL, "1_lot");
        house.collectDataStartTime = LoadTime;
        LoadCity(house, CreateBuilding("airport_path", BuildingStatus.BROKEN, "2_lot"));
        var houseView = City.BuildingsView[0];
        var airportView = City.BuildingsView[1];
        Assert.False(houseView.uIBuildingView!.hasNotification);
        Assert.False(airportView.uIBuildingView!.hasNotification);

        // now the house has earned its income, and the player can repair the airport
        GameTimeController.SetServerCurrentTime(houseView.buildingSaveData!.GetCanCollectDateTime()!.Value.AddSeconds(1));
        MeetAllRepairRequirements();

        // both buildings must show a notification soon after the game has learned of the changes
        Send(new OnPlayerDataChanged());
        StepWorld(16);
        Assert.True(houseView.uIBuildingView.hasNotification);
        Assert.True(airportView.uIBuildingView.hasNotification);
    }

    /// <summary>Gives the player a high level, and each building at a high level. The buildings are in the storage, where they count, too.</summary>
    static void MeetAllRepairRequirements()
    {
        Player.playerStatus.level = 100;
        foreach (var building in GameData.Get<DatabaseBuildingsScriptable>().RecordContainers)
            Player.playerCity.archivedBuildingsData.Add(CreateBuilding(building.Data.id, BuildingStatus.NORMAL, lotId: "", level: 99));
    }

    /// <summary>Shows a city with a pawnshop, in which the pages for buying lots and for constructions can open.</summary>
    void LoadCityWithPages(BuildingStatus statusOfPawnshop)
    {
        new LotAndConstructionPagesFeature().AddTo(World);
        CitySystemRegistry.RegisterSystem<CityScenePages>(World);
        LoadCity(CreateBuilding("pawnshop_path", statusOfPawnshop, "1_lot"));
    }

    [Fact]
    public void Tapping_an_unowned_lot_opens_its_purchase_page()
    {
        LoadCityWithPages(BuildingStatus.NORMAL);
        List<string> openedPages = [];
        EventManager.Instance.AddListener<TriggerChangePage>(change => openedPages.Add(change.pageState));

        // a tap on a lot with a building must do nothing
        City.GetLotView("1_lot")!.OnTapLot();
        Assert.Empty(openedPages);

        // a tap on a lot that the player doesn't own must select it
        var unownedLot = City.GetLotView("40_lot")!;
        unownedLot.OnTapLot();
        Assert.Same(unownedLot, City.SelectedLot);
        Assert.Equal(CityBuildingStatus.SELECTED_LOT, City.CityBuildingStatus);

        // the player doesn't have enough coins for the lot, so the page must stay open
        Send(new TriggerConfirmBuyLot(unownedLot));
        Assert.Equal([CityPages.BuyLot], openedPages);
        StepWorld(2);

        // closing the page must deselect the lot
        Send(new TriggerChangePage(CityPages.Main));
        Assert.Null(City.SelectedLot);
        Assert.Equal(CityBuildingStatus.FREE, City.CityBuildingStatus);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void City_ignores_taps_until_the_server_answers_a_lot_purchase(bool isAccepted)
    {
        LoadCityWithPages(BuildingStatus.NORMAL);
        Player.playerStatus.level = 99;
        Player.playerWallet.Coins = 1_000_000;
        var requests = RecordEvents<TriggerWebRequest>();

        // opens the purchase page of a lot, and confirms the purchase twice, as with a double tap
        var lot = City.GetLotView("40_lot")!;
        lot.OnTapLot();
        StepWorld(30);
        Send(new TriggerConfirmBuyLot(lot));
        Send(new TriggerConfirmBuyLot(lot));

        // the game must send one request, and ignore taps until it is answered
        StepWorld(200);
        Assert.False(CitySelectSystem.AcceptsTaps);
        var request = Assert.Single(requests);

        // the server sells the lot, or the game gives up waiting for the answer
        if (isAccepted)
            AnswerWithBoughtLot(request, "40_lot");
        else
            request.onGivenUp!();

        // after the celebration of a purchase
        StepWorld(180);

        // only a successful purchase may give the lot to the player, but in both cases, the city must accept taps again
        Assert.Equal(isAccepted, lot.unlocked);
        Assert.Equal(isAccepted, Player.playerCity.HasLotSaveData("40_lot"));
        Assert.True(CitySelectSystem.AcceptsTaps);
    }

    static void AnswerWithBoughtLot(TriggerWebRequest request, string lotId)
    {
        var response = new ResponsePostBuyLot { lotData = new() { lotConfigId = lotId } };
        request.asyncReturn!(new(GameJson.Serialize(response), isSuccess: true, responseCode: 200, responseInfoMessage: ""));
    }

    [Fact]
    public void Construction_page_completes_a_ready_building_or_sells_missing_resources()
    {
        LoadCityWithPages(BuildingStatus.BUILDING);
        var completions = RecordEvents<TriggerCompleteBuilding>();

        var settings = City.BuildingsView[0].settingsBuilding!.Data;
        var originalCosts = settings.finalCost;
        try
        {
            // nothing is missing, so the building must be completed as soon as its page opens
            settings.finalCost = [];
            OpenConstructionPage();
            Assert.False(Assert.Single(completions).boughtHc);

            // coins are missing, so the building must not be completed when its page opens
            completions.Clear();
            settings.finalCost = [Currencies.CreateCost(CurrencyType.SC, 1_000_000)];
            Player.playerWallet.Gems = 1_000_000;
            OpenConstructionPage();
            Assert.Empty(completions);

            // the page's button must pay the missing coins with gems, and complete the building
            World.Scenes.Find<CityBuildingBuildView>()!.costButton.buttonUI.button.Click();
            Assert.True(Assert.Single(completions).boughtHc);
        }
        finally
        {
            // other tests use the same settings
            settings.finalCost = originalCosts;
        }

        void OpenConstructionPage()
        {
            Send(new TriggerChangePage(CityPages.Main));
            City.SelectBuilding(City.BuildingsView[0]);
            Send(new TriggerChangePage(CityPages.ConstructionTimer));
            StepWorld(40);
        }
    }

    [Fact]
    public void Building_signs_reappear_after_the_city_was_hidden()
    {
        var upgradedShop = CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot");
        upgradedShop.endDateTime = LoadTime.AddSeconds(30);
        LoadCity(upgradedShop, CreateBuilding("cleaning_path", BuildingStatus.BROKEN, "2_lot"));
        Assert.Equal(2, CountShownSigns());

        // hides the city until the upgrade of the pawnshop has ended
        var roots = World.Scenes.FindAll<CityBuildingRootTag>(withInactive: true);
        roots.ForEach(static root => root.Object.SetActive(false));
        StepWorld(40 * GameTime.StepsPerSecond);

        // shows the city again, which the game reports with this event
        roots.ForEach(static root => root.Object.SetActive(true));
        Send(new OnReactivatedCityBuilding());
        StepWorld(20);

        // both signs must be visible again, and the pawnshop must have a notification about its upgrade
        Assert.Equal(2, CountShownSigns());
        Assert.True(City.BuildingsView[0].uIBuildingView!.hasNotification);
        Assert.True(City.isCityLoaded);
    }

    [Fact]
    public void City_ambience_stops_outside_the_city_but_the_music_continues()
    {
        var audio = AudioController.GetOrCreate(World);

        // loads the city and opens its main page; does this twice, because the sounds of both visits must not play together
        for (var visit = 0; visit < 2; visit++)
        {
            LoadCity(CreateBuilding("pawnshop_path", BuildingStatus.NORMAL, "1_lot"));
            StepWorld(10);
            Send(new TriggerChangePage(CityPages.Main));
            StepWorld(10);

            // the music and a single ambient sound must play
            Assert.Equal("city", audio.bgmSource.Clip?.Name);
            Assert.True(audio.bgmSource.IsPlaying);
            Assert.Equal("town_air", Assert.Single(audio.ambienceSources, static source => source.IsPlaying).Clip!.Name);
        }

        // leaves the city; only the music may go on
        World.Scenes.Register("elsewhere", static _ => { });
        World.Scenes.Load("elsewhere");
        StepWorld(10);
        Assert.True(audio.bgmSource.IsPlaying);
        Assert.DoesNotContain(audio.ambienceSources, static source => source.IsPlaying);
    }

    int CountShownSigns() => World.Scenes.Find<FloatingSignCanvas>()!.Object.Children.Count(static sign => sign.Name == "sign of building"
        && sign.IsActiveInHierarchy && sign.Children.Any(static part => part.IsActiveSelf));
}
