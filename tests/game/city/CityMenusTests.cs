namespace Tests.Game.City;

/// <summary>Tests the menus of single buildings, in a city that also has an airport.</summary>
public sealed class CityMenusTests : CitySceneTest
{
    const string PawnshopPath = "pawnshop_path", CottagePath = "rent_house_cottage_path", FlowersPath = "decoration_flowers_path";

    readonly DateTime now = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    static BuildingView TestedBuilding => City.BuildingsView[0];

    static string CurrentPage => GameData.Pages.currentPage;

    T GetMenu<T>() where T : Component => World.Scenes.Find<T>(withInactive: true)!;

    void OpenMenu(string page, string buildingConfigId, BuildingStatus status, Action<BuildingSaveData>? prepare = null)
    {
        new CityFeature().AddTo(World);
        new CityHudFeature().AddTo(World);
        new BuildingMenusFeature().AddTo(World);
        new LotAndConstructionPagesFeature().AddTo(World);
        ScenePages.AddPage(World, new("IN_AIRPORT", static canvas => new SceneObject("inside", canvas).Add<Oskel.UI.UIPage>()));
        new SceneObject("pages").Add<PagesController>().Object.KeepAcrossScenes();
        var building = CreateBuilding(buildingConfigId, status, "1_lot");
        building.collectDataStartTime = now;
        prepare?.Invoke(building);
        LoadCity(building, CreateBuilding("airport_path", BuildingStatus.NORMAL, "2_lot"));
        City.SetSelectedBuilding(TestedBuilding, true);
        GameData.SelectedBuilding.SetSelectedSaveBuilding(building);
        CityPages.OpenPage(page);
        StepWorld(30);
    }

    static void AssertCityIsIdle()
    {
        Assert.Equal(CityPages.Main, CurrentPage);
        Assert.False(City.HasSelectedSomething());
        Assert.Equal(CityBuildingStatus.FREE, City.CityBuildingStatus);
    }

    [Theory]
    [InlineData(PawnshopPath, BuildingStatus.NORMAL, false, "enter upgrade_button")]
    [InlineData(FlowersPath, BuildingStatus.NORMAL, false, "put_away")]
    [InlineData(FlowersPath, BuildingStatus.NORMAL, true, "")]
    [InlineData(CottagePath, BuildingStatus.NORMAL, false, "upgrade_button put_away")]
    [InlineData(CottagePath, BuildingStatus.MAINTENANCE, false, "mend")]
    public void Building_menu_shows_only_the_available_actions(string buildingConfigId, BuildingStatus status, bool isBusy, string expectedButtons)
    {
        Player.playerCityMaintenance.rentHouse.activeMaintenance = [new() { id = "building_1" }];
        OpenMenu(CityPages.BuildingRadialMenu, buildingConfigId, status, building => building.endDateTime = isBusy ? now.AddHours(1) : null);
        var menu = GetMenu<CityRadialSubMenuView>();
        SceneObject[] buttons = [menu.enterButton, menu.upgradeButton, menu.customizeButton, menu.archiveButton, menu.repairButton.Object];
        Assert.Equal(expectedButtons, string.Join(' ', buttons.Where(static element => element.IsActiveInHierarchy).Select(static element => element.Name)));
        Assert.Equal(expectedButtons == "enter upgrade_button", menu.buttonLayout.IsActiveSelf);
        if (status == BuildingStatus.MAINTENANCE)
            Assert.NotEmpty(menu.repairButton.costsData!);
    }

    [Theory]
    [InlineData(PawnshopPath, true)]
    [InlineData("maingallery_path", false)]
    public void Enter_button_appears_only_for_buildings_with_an_interior(string buildingConfigId, bool hasRooms)
    {
        OpenMenu(CityPages.BuildingSubMenu, buildingConfigId, BuildingStatus.NORMAL);
        Assert.Equal(hasRooms, GetMenu<CitySubMenuView>().enterButton.IsActiveInHierarchy);
    }

    [Fact]
    public void Building_opens_directly_if_entering_is_its_only_action()
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL, static building => (building.level, building.minorLevel) = (6, 10));
        StepWorld(120);
        Assert.Equal("IN_PAWNSHOP", CurrentPage);
        Assert.False(City.HasSelectedSomething());
    }

    [Theory]
    [InlineData(-10, 0)]
    [InlineData(-3, 90)]
    public void Building_menu_closes_when_income_becomes_available(int startedMinutesAgo, int secondsLater)
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL,
            building => building.collectDataStartTime = now.AddMinutes(startedMinutesAgo));
        Assert.Equal(secondsLater == 0 ? CityPages.Main : CityPages.BuildingRadialMenu, CurrentPage);
        GameTimeController.SetServerCurrentTime(now.AddSeconds(secondsLater));
        StepWorld(3);
        AssertCityIsIdle();

        // the top bar of the city must be visible again, too
        Assert.True(World.Scenes.Find<CityScenePages>()!.Object.Find("top hud")!.Get<Oskel.UI.UIPage>()!.isPageEnabled);
    }

    [Theory]
    [InlineData(-3, 60)]
    [InlineData(0, 1)]
    public void Building_menu_closes_after_a_popup_if_income_or_upgrades_are_ready(int startedMinutesAgo, int upgradeMinutes)
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL, building =>
            (building.collectDataStartTime, building.endDateTime) = (now.AddMinutes(startedMinutesAgo), now.AddMinutes(upgradeMinutes)));
        CityPages.OpenPopup(CityPages.CannotDestroyPopup);
        GameTimeController.SetServerCurrentTime(now.AddSeconds(90));
        StepWorld(3);
        Assert.Equal(CityPages.BuildingRadialMenu, CurrentPage);
        Send(new TriggerClosePopup());
        StepWorld(3);
        AssertCityIsIdle();
    }

    [Theory]
    [InlineData(PawnshopPath, true)]
    [InlineData("airport_path", false)]
    public void Repair_page_shows_the_price_or_the_unmet_requirement(string buildingConfigId, bool canRepair)
    {
        OpenMenu(CityPages.BuildingRepair, buildingConfigId, BuildingStatus.BROKEN);
        var view = GetMenu<CityBuildingRepairView>();
        Assert.Equal(canRepair, view.costButton.Object.IsActiveInHierarchy);
        Assert.Equal(!canRepair, view.requirement.Object.IsActiveInHierarchy);
        var repairs = RecordEvents<TriggerRepairBuilding>();
        if (canRepair)
        {
            Assert.Equal(TestedBuilding.GetInitialCosts()[0].price, view.costButton.costsData![0].price);
            view.DoRepairBuilding();
            Assert.Same(TestedBuilding, Assert.Single(repairs).repairBuilding);
            return;
        }

        Assert.Contains("20", view.requirement.text.Content);
        view.Close();
        AssertCityIsIdle();
    }

    [Theory]
    [InlineData("airport_path", 170, 0, "−18m", 0)]
    [InlineData("airport_path", 2, 0, "Speed up", 0)]
    [InlineData(PawnshopPath, 25, 0, "", 0)]
    [InlineData("decoration_recreation_path", 0, 0, "", 1)]
    [InlineData("decoration_recreation_path", 0, 1, null, 0)]
    public void Construction_can_be_sped_up_and_completes_when_nothing_is_missing(string buildingConfigId,
        double minutesLeft, int cementAmount, string? expectedAdText, int missingCement)
    {
        Player.playerWallet.materialsWallet.materialsData = [new() { currencyType = CurrencyType.CEMENT, value = cementAmount }];
        GameData.AdsState.hasRewardedAdAvailable = true;
        var completed = RecordEvents<TriggerCompleteBuilding>();
        OpenMenu(CityPages.ConstructionTimer, buildingConfigId, BuildingStatus.BUILDING,
            building => building.endDateTime = now.AddMinutes(minutesLeft).AddSeconds(-0.5));
        var view = GetMenu<CityBuildingBuildView>();
        Assert.Equal(expectedAdText is null ? 1 : 0, completed.Count);
        Assert.Equal(expectedAdText is not null, view.costButton.Object.IsActiveInHierarchy);
        Assert.Equal(!string.IsNullOrEmpty(expectedAdText), view.adWatchButton.Object.IsActiveInHierarchy);
        if (!string.IsNullOrEmpty(expectedAdText))
            Assert.StartsWith(expectedAdText, view.adWatchButton.text!.Content);
        if (missingCement == 0)
            return;

        Assert.Equal(GameData.EconomySettings.GetMaterialsValue(missingCement), view.costButton.costsData![0].price);

        // adds the missing materials, as a purchase in the store does, and closes the store's popup
        Player.playerWallet.materialsWallet.materialsData[0].value = missingCement;
        EventManager.Instance.DispatchEvent(new TriggerClosePopup());
        Assert.Single(completed);
    }

    [Fact]
    public void Construction_page_shows_the_owned_amount_even_above_the_required_amount()
    {
        Player.playerWallet.materialsWallet.materialsData = [new() { currencyType = CurrencyType.CEMENT, value = 1 }];
        OpenMenu(CityPages.ConstructionTimer, "decoration_recreation_path", BuildingStatus.BUILDING, building => building.endDateTime = now.AddMinutes(10));
        Player.playerWallet.materialsWallet.materialsData[0].value = 13;
        EventManager.Instance.DispatchEvent(new OnPlayerDataChanged());
        Assert.Contains(GetMenu<CityBuildingBuildView>().Object.GetAllInBranch<Text>(), static text => text.Content == "13/1");
    }

    [Fact]
    public void Building_finished_behind_the_store_popup_completes_when_the_popup_closes()
    {
        var completed = RecordEvents<TriggerCompleteBuilding>();
        OpenMenu(CityPages.ConstructionTimer, PawnshopPath, BuildingStatus.BUILDING, building => building.endDateTime = now.AddSeconds(2));
        GameData.Pages.AddOpenPopup("store", closeCurrentOpenPopup: false);
        StepWorld(180);
        Assert.Empty(completed);
        EventManager.Instance.DispatchEvent(new TriggerClosePopup());
        Assert.Single(completed);
    }

    [Theory]
    [InlineData(CityPages.BuildingRadialMenu, BuildingStatus.NORMAL)]
    [InlineData(CityPages.BuildingRepair, BuildingStatus.BROKEN)]
    [InlineData(CityPages.BuyLot, BuildingStatus.NORMAL)]
    public void Building_menu_ignores_swipes_beside_it_and_taps_just_after_opening(string page, BuildingStatus status)
    {
        OpenMenu(CityPages.Main, PawnshopPath, status);
        City.SetSelectedBuilding(TestedBuilding, true);
        City.SetSelectedLot(City.GetLotView("26_lot"));
        CityPages.OpenPage(page);
        StepWorld(5);
        World.Tap(new(60, 300, 0));
        StepWorld(30);
        Assert.Equal(page, CurrentPage);
        foreach (var (kind, height) in ((InputKind, float)[])[(InputKind.PointerDown, 300), (InputKind.PointerMove, 380), (InputKind.PointerUp, 380)])
        {
            World.Input.AddEvent(new InputEvent(kind, new(60, height)));
            StepWorld();
        }
        Assert.Equal(page, CurrentPage);
        World.Tap(new(60, 300, 0));
        StepWorld(5);
        AssertCityIsIdle();
    }

    [Theory]
    [InlineData(true, true, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    public void Upgrade_completed_popup_opens_only_for_a_selected_visible_building(bool isSelected, bool isVisible, bool opensPopup)
    {
        ScenePages.AddPage(World,
            new(CityPages.UpgradeCompleted, static canvas => new SceneObject("completed", canvas).Add<Oskel.UI.UIPage>()) { IsPopup = true });
        OpenMenu(CityPages.Main, PawnshopPath, BuildingStatus.NORMAL);
        if (isSelected)
            GameData.UpgradingBuilding.SetSelectedSaveBuilding(TestedBuilding.buildingSaveData);
        var feedbackState = GameData.CityAnimation;
        feedbackState.SetDoingFeedback(true);
        var popups = RecordEvents<TriggerOpenPopup>();
        var gains = RecordEvents<TriggerCheckAndUpdate>();
        TestedBuilding.SetResponseCompleteUpgradeBuilding(TestedBuilding.buildingSaveData!);
        TestedBuilding.Object.SetActive(isVisible);
        StepWorld(240);
        Assert.Equal(isVisible, feedbackState.doingFeedback);
        StepWorld(60);
        Assert.Equal(opensPopup ? 1 : 0, popups.Count);
        Assert.Equal(opensPopup ? 0 : 1, gains.Count);
        Assert.False(feedbackState.doingFeedback);
        Assert.Equal(CityBuildingStatus.FREE, City.CityBuildingStatus);
    }

    [Theory]
    [InlineData(CityPages.BuildingRadialMenu)]
    [InlineData(CityPages.BuildingSubMenu)]
    public void Upgrade_notification_appears_when_the_player_gets_enough_coins(string page)
    {
        new BuildingUpgradesFeature().AddTo(World);
        OpenMenu(page, PawnshopPath, BuildingStatus.NORMAL);

        bool IsMarked() => page == CityPages.BuildingRadialMenu
            ? World.Scenes.Find<CityRadialSubMenuView>()!.upgradeNotifyObj.IsActiveInHierarchy
            : World.Scenes.Find<CitySubMenuView>()!.upgradeNotification.IsActiveInHierarchy;

        Assert.False(IsMarked());
        Player.playerWallet.Coins = 1000;
        Send(new OnPlayerDataChanged());
        Assert.True(IsMarked());
    }

    [Fact]
    public void Open_building_menu_is_translated_when_the_language_changes()
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL);

        string[] Words() => [.. World.Scenes.FindAll<Text>()
            .Where(static text => text.Object.IsActiveInHierarchy && text.Object.GetInParents<CityRadialSubMenuView>() is not null)
            .Select(static text => text.Content)];

        var english = Words();
        StringTables.Language = "de";
        StepWorld(30);
        Assert.Equal(CityPages.BuildingRadialMenu, CurrentPage);
        Assert.Equal(english.Length, Words().Length);
        Assert.Contains("Betreten", Words());
        Assert.Same(TestedBuilding, City.SelectedBuilding);
    }

    [Theory]
    [InlineData(BuildingStatus.NORMAL, 0, "60", "6")]
    [InlineData(BuildingStatus.NORMAL, 4, "84", "10")]
    [InlineData(BuildingStatus.BUILDING, 0, "0", "6")]
    public void Building_page_includes_minor_levels_in_net_worth_and_income(BuildingStatus status,
        int minorLevel, string expectedNetworth, string expectedIncome)
    {
        OpenMenu(CityPages.BuildingSubMenu, PawnshopPath, status, building => building.minorLevel = minorLevel);
        Assert.EndsWith(expectedIncome, GetMenu<CitySubMenuView>().collectText.Content);
        Assert.StartsWith(expectedNetworth + " ", GetMenu<CitySubMenuView>().networthBar.text.Content);
    }

    [Theory]
    [InlineData(1, 0, 0, "price")]
    [InlineData(1, 2, 0, "Max 2")]
    [InlineData(5, 2, 0, "price")]
    [InlineData(1, 0, 3, "Put away: 3")]
    public void Build_menu_stops_selling_a_decoration_at_its_limit(int level, int placedCount, int storedCount, string expectedOffer)
    {
        Player.playerStatus.level = level;
        OpenMenu(CityPages.Main, PawnshopPath, BuildingStatus.NORMAL);
        var city = Player.playerCity;
        for (var count = 0; count < placedCount; count++)
            city.buildingsData.Add(new() { buildingConfigId = FlowersPath, buildingType = BuildingType.DECORATION });
        city.archivedBuildingsData =
            [.. Enumerable.Range(0, storedCount)
                .Select(static _ => new BuildingSaveData { buildingConfigId = FlowersPath, level = 1, playerBuildingId = "kept" })];
        SampleCity.LinkToSettings(city);
        var button = BuildingCardTemplates.BuildingCardTemplate.Take(Canvas.Create("cards").Object);
        button.Fill("002_flower_bed");
        button.OnClick();
        StepWorld(30);
        var view = GetMenu<CityBuildingInfoView>();
        Assert.Equal(CityPages.BuildingInfo, CurrentPage);
        Assert.Equal(expectedOffer, view.archivedContent.IsActiveSelf ? view.txtArchiveAmount.Content : view.costButton.Object.IsActiveSelf ? "price"
            : view.requirement.text.Content);
        var added = RecordEvents<TriggerAddBuilding>();
        view.AddBuilding();
        Assert.Equal(storedCount > 0 ? "kept" : null, Assert.Single(added).playerBuildingId);
    }
}
