namespace Tests.Game.City;

/// <summary>Tests the menus of single buildings, in a city that also has an airport.</summary>
public sealed class CityMenusTests : CitySceneTest
{
    const string PawnshopPath = "pawnshop_path", CottagePath = "rent_house_cottage_path", FlowersPath = "decoration_flowers_path";

    readonly DateTime now = LoadTime;

    static BuildingView TestedBuilding => City.BuildingsView[0];

    static string CurrentPage => GameData.Pages.currentPage;

    T GetMenu<T>() where T : Component => World.Scenes.Find<T>(withInactive: true)!;

    /// <summary>Shows a city with one building to test and an airport, selects the tested building, and opens a page about it.</summary>
    void OpenMenu(string page, string buildingConfigId, BuildingStatus status, Action<BuildingSaveData>? prepare = null)
    {
        new CityFeature().AddTo(World);
        new CityHudFeature().AddTo(World);
        new BuildingMenusFeature().AddTo(World);
        new LotAndConstructionPagesFeature().AddTo(World);
        ScenePages.AddPage(World, new("IN_AIRPORT", static canvas => new SceneObject("inside", canvas).Add<Oskel.UI.UIPage>()));

        // this component opens the pages
        var pageSystem = new SceneObject("pages");
        pageSystem.Add<PagesController>();
        pageSystem.KeepAcrossScenes();

        var building = CreateBuilding(buildingConfigId, status, "1_lot");
        building.collectDataStartTime = now;
        prepare?.Invoke(building);
        LoadCity(building, CreateBuilding("airport_path", BuildingStatus.NORMAL, "2_lot"));

        City.SelectBuilding(TestedBuilding);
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
        // the tested building has damage that can be repaired
        Player.playerCityMaintenance.rentHouse.activeMaintenance = [new() { id = "building_1" }];
        OpenMenu(CityPages.BuildingRadialMenu, buildingConfigId, status, building => building.endDateTime = isBusy ? now.AddHours(1) : null);

        var menu = GetMenu<CityRadialSubMenuView>();
        SceneObject[] allButtons = [menu.enterButton, menu.upgradeButton, menu.customizeButton, menu.archiveButton, menu.repairButton.Object];

        // compares the names of the visible buttons
        var shownButtons = allButtons.Where(static button => button.IsActiveInHierarchy).Select(static button => button.Name);
        Assert.Equal(expectedButtons, string.Join(' ', shownButtons));

        // the small background is only for these two buttons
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
        // a pawnshop at its highest level can't be upgraded any more
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL, static building =>
        {
            building.level = 6;
            building.minorLevel = 10;
        });
        StepWorld(120);
        Assert.Equal("IN_PAWNSHOP", CurrentPage);
        Assert.False(City.HasSelectedSomething());
    }

    [Theory]
    // a pawnshop earns its income in 4 minutes
    [InlineData(10, 0)]
    [InlineData(3, 90)]
    public void Building_menu_closes_when_income_becomes_available(int startedMinutesAgo, int secondsUntilIncome)
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL,
            building => building.collectDataStartTime = now.AddMinutes(-startedMinutesAgo));

        // if the income is already available, the menu must not even open
        var hasIncomeAtOnce = secondsUntilIncome == 0;
        Assert.Equal(hasIncomeAtOnce ? CityPages.Main : CityPages.BuildingRadialMenu, CurrentPage);

        // when the income becomes available, the menu must close
        GameTimeController.SetServerCurrentTime(now.AddSeconds(secondsUntilIncome));
        StepWorld(3);
        AssertCityIsIdle();

        // the top bar of the city must be visible again, too
        Assert.True(World.Scenes.Find<CityScenePages>()!.Object.Find("top hud")!.Get<Oskel.UI.UIPage>()!.isPageEnabled);
    }

    [Theory]
    // the test lets 90 seconds pass, and income is ready 4 minutes after its start
    // here the income becomes ready, while the upgrade still takes an hour
    [InlineData(3, 60)]
    // here the upgrade ends, while the income isn't ready yet
    [InlineData(0, 1)]
    public void Building_menu_closes_after_a_popup_if_income_or_upgrades_are_ready(int startedMinutesAgo, int upgradeMinutes)
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL, building =>
        {
            building.collectDataStartTime = now.AddMinutes(-startedMinutesAgo);
            building.endDateTime = now.AddMinutes(upgradeMinutes);
        });

        // the menu must stay open below the popup
        CityPages.OpenPopup(CityPages.CannotDestroyPopup);
        GameTimeController.SetServerCurrentTime(now.AddSeconds(90));
        StepWorld(3);
        Assert.Equal(CityPages.BuildingRadialMenu, CurrentPage);

        // when the popup closes, the menu must close, too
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

        // the button with the price must start the repair
        if (canRepair)
        {
            var repairs = RecordEvents<TriggerRepairBuilding>();
            Assert.Equal(TestedBuilding.GetInitialCosts()[0].price, view.costButton.costsData![0].price);
            view.DoRepairBuilding();
            Assert.Same(TestedBuilding, Assert.Single(repairs).repairBuilding);
            return;
        }

        // the airport can't be repaired, because it requires level 20
        Assert.Contains("20", view.requirement.text.Content);
        view.Close();
        AssertCityIsIdle();
    }

    /// <param name="expectedAdText">Text of the button for ads; empty if this button is hidden, and null if the construction completes at once.</param>
    [Theory]
    // the button for ads says how much time an ad saves, unless little time is left
    [InlineData("airport_path", 170, 0, "−18m", 0)]
    [InlineData("airport_path", 2, 0, "Speed up", 0)]
    [InlineData(PawnshopPath, 25, 0, "", 0)]
    // this decoration requires one unit of cement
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

        // if nothing is missing, the construction must be complete at once, and otherwise the button that sells the rest must be visible
        var view = GetMenu<CityBuildingBuildView>();
        var isCompletedAtOnce = expectedAdText is null;
        Assert.Equal(isCompletedAtOnce ? 1 : 0, completed.Count);
        Assert.Equal(!isCompletedAtOnce, view.costButton.Object.IsActiveInHierarchy);

        // an ad can shorten the waiting time
        var hasAdButton = !string.IsNullOrEmpty(expectedAdText);
        Assert.Equal(hasAdButton, view.adWatchButton.Object.IsActiveInHierarchy);
        if (hasAdButton)
            Assert.StartsWith(expectedAdText!, view.adWatchButton.text!.Content);

        if (missingCement == 0)
            return;

        // the button must sell the missing cement
        Assert.Equal(GameData.EconomySettings.GetMaterialsValue(missingCement), view.costButton.costsData![0].price);

        // adds the missing materials, as a purchase in the store does, and closes the store's popup
        Player.playerWallet.materialsWallet.materialsData[0].value = missingCement;
        EventManager.Instance.DispatchEvent(new TriggerClosePopup());
        Assert.Single(completed);
    }

    [Fact]
    public void Construction_page_shows_the_owned_amount_even_above_the_required_amount()
    {
        // the construction requires one unit of cement
        Player.playerWallet.materialsWallet.materialsData = [new() { currencyType = CurrencyType.CEMENT, value = 1 }];
        OpenMenu(CityPages.ConstructionTimer, "decoration_recreation_path", BuildingStatus.BUILDING, building => building.endDateTime = now.AddMinutes(10));

        // the open page must show that the player now owns 13 units
        Player.playerWallet.materialsWallet.materialsData[0].value = 13;
        EventManager.Instance.DispatchEvent(new OnPlayerDataChanged());
        Assert.Contains(GetMenu<CityBuildingBuildView>().Object.GetAllInBranch<Text>(), static text => text.Content == "13/1");
    }

    [Fact]
    public void Building_finished_behind_the_store_popup_completes_when_the_popup_closes()
    {
        var completed = RecordEvents<TriggerCompleteBuilding>();
        OpenMenu(CityPages.ConstructionTimer, PawnshopPath, BuildingStatus.BUILDING, building => building.endDateTime = now.AddSeconds(2));

        // the construction ends after 2 seconds, while a popup is open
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
        // opens the page about the selected building or lot
        OpenMenu(CityPages.Main, PawnshopPath, status);
        City.SelectBuilding(TestedBuilding);
        City.SetSelectedLot(City.GetLotView("26_lot"));
        CityPages.OpenPage(page);
        var positionBesideMenu = new Vector2(60, 300);

        // a tap just after the page has opened must do nothing
        StepWorld(5);
        World.Tap(new(positionBesideMenu, 0));
        StepWorld(30);
        Assert.Equal(page, CurrentPage);

        // a swipe must do nothing either
        var endPosition = positionBesideMenu + new Vector2(0, 80);
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, positionBesideMenu));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, endPosition));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, endPosition));
        StepWorld();
        Assert.Equal(page, CurrentPage);

        // a normal tap must close the page
        World.Tap(new(positionBesideMenu, 0));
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
        GameData.CityAnimation.BlockTaps();
        var openedPopups = RecordEvents<TriggerOpenPopup>();
        var shownRewards = RecordEvents<TriggerCheckAndUpdate>();

        // completes the upgrade; the city must accept taps again after 5 seconds at most, and sooner if the building is hidden
        TestedBuilding.SetResponseCompleteUpgradeBuilding(TestedBuilding.buildingSaveData!);
        TestedBuilding.Object.SetActive(isVisible);
        StepWorld(240);
        Assert.Equal(isVisible, GameData.CityAnimation.IsRunning);
        StepWorld(60);
        Assert.False(GameData.CityAnimation.IsRunning);

        // without the popup, the rewards must be added to the balances immediately
        Assert.Equal(opensPopup ? 1 : 0, openedPopups.Count);
        Assert.Equal(opensPopup ? 0 : 1, shownRewards.Count);
        Assert.Equal(CityBuildingStatus.FREE, City.CityBuildingStatus);
    }

    [Theory]
    [InlineData(CityPages.BuildingRadialMenu)]
    [InlineData(CityPages.BuildingSubMenu)]
    public void Upgrade_notification_appears_when_the_player_gets_enough_coins(string page)
    {
        new BuildingUpgradesFeature().AddTo(World);
        OpenMenu(page, PawnshopPath, BuildingStatus.NORMAL);

        // without coins, the upgrade button must have no notification
        var notification = page == CityPages.BuildingRadialMenu
            ? World.Scenes.Find<CityRadialSubMenuView>()!.upgradeNotifyObj
            : World.Scenes.Find<CitySubMenuView>()!.upgradeNotification;
        Assert.False(notification.IsActiveInHierarchy);

        // 1000 coins are enough for the upgrade
        Player.playerWallet.Coins = 1000;
        Send(new OnPlayerDataChanged());
        Assert.True(notification.IsActiveInHierarchy);
    }

    [Fact]
    public void Open_building_menu_is_translated_when_the_language_changes()
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL);
        var englishTexts = GetShownTexts();

        // the menu must stay open, and show the same texts in German, such as "Betreten" for "Enter"
        StringTables.Language = "de";
        StepWorld(30);
        Assert.Equal(CityPages.BuildingRadialMenu, CurrentPage);
        Assert.Equal(englishTexts.Length, GetShownTexts().Length);
        Assert.Contains("Betreten", GetShownTexts());
        Assert.Same(TestedBuilding, City.SelectedBuilding);

        string[] GetShownTexts() =>
        [
            .. World.Scenes.FindAll<Text>()
                .Where(static text => text.Object.IsActiveInHierarchy && text.Object.GetInParents<CityRadialSubMenuView>() is not null)
                .Select(static text => text.Content),
        ];
    }

    [Theory]
    // each minor level adds 6 to the net worth of 60, and 1 to the income of 6 coins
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

        // adds flower beds to the city and to the storage
        var city = Player.playerCity;
        for (var count = 0; count < placedCount; count++)
            city.buildingsData.Add(new() { buildingConfigId = FlowersPath, buildingType = BuildingType.DECORATION });
        for (var count = 0; count < storedCount; count++)
            city.archivedBuildingsData.Add(new() { buildingConfigId = FlowersPath, level = 1, playerBuildingId = "kept" });
        SampleCity.LinkToSettings(city);

        // taps the card of the flower bed
        var button = BuildingCardTemplates.BuildingCardTemplate.Take(Canvas.Create("cards").Object);
        button.Fill("002_flower_bed");
        button.OnClick();
        StepWorld(30);
        var view = GetMenu<CityBuildingInfoView>();
        Assert.Equal(CityPages.BuildingInfo, CurrentPage);
        Assert.Equal(expectedOffer, GetShownOffer(view));

        // a flower bed from the storage must be placed instead of a new one
        var added = RecordEvents<TriggerAddBuilding>();
        view.AddBuilding();
        Assert.Equal(storedCount > 0 ? "kept" : null, Assert.Single(added).playerBuildingId);
    }

    static string GetShownOffer(CityBuildingInfoView view)
    {
        if (view.archivedContent.IsActiveSelf)
            return view.txtArchiveAmount.Content;
        return view.costButton.Object.IsActiveSelf ? "price" : view.requirement.text.Content;
    }
}
