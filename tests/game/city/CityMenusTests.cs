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
        // adds the pages of the city
        new CityFeature().AddTo(World);
        new CityHudFeature().AddTo(World);
        new BuildingMenusFeature().AddTo(World);
        new LotAndConstructionPagesFeature().AddTo(World);
        AddEmptyPage("IN_AIRPORT");

        // this component opens the pages
        var pageSystem = new SceneObject("pages");
        pageSystem.Add<PagesController>();
        pageSystem.KeepAcrossScenes();

        // loads the city with both buildings
        var building = CreateBuilding(buildingConfigId, status, "1_lot");
        building.collectDataStartTime = now;
        prepare?.Invoke(building);
        LoadCity(building, CreateBuilding("airport_path", BuildingStatus.NORMAL, "2_lot"));

        // some pages show the selected building in the city, and others the selected record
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

    /// <param name="isBusy">True if an upgrade of the building is in progress.</param>
    /// <param name="expectedButtons">The names of the buttons that must be visible.</param>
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
        var shownButtons = allButtons.Where(static button => button.IsActiveInHierarchy).Select(static button => button.Name);
        Assert.Equal(expectedButtons, string.Join(' ', shownButtons));

        // only these two buttons have a common background
        var needsBackground = expectedButtons == "enter upgrade_button";
        Assert.Equal(needsBackground, menu.buttonLayout.IsActiveSelf);

        // the repair must have a price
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
    public void Building_page_shows_its_buttons_again_after_a_building_without_any()
    {
        OpenMenu(CityPages.BuildingSubMenu, FlowersPath, BuildingStatus.NORMAL);
        var view = GetMenu<CitySubMenuView>();

        // while the flower bed is damaged, the page has no buttons for it
        TestedBuilding.SetBuildingStatus(BuildingStatus.MAINTENANCE);
        view.Fill();
        Assert.False(view.archiveButton.IsActiveInHierarchy);

        // an intact flower bed can be put into the storage
        TestedBuilding.SetBuildingStatus(BuildingStatus.NORMAL);
        view.Fill();
        Assert.True(view.archiveButton.IsActiveInHierarchy);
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

    /// <param name="startedMinutesAgo">How long the pawnshop has already worked for its next income, which takes 4 minutes.</param>
    /// <param name="secondsUntilIncome">The income must be available after this time; 0 if it is available at once.</param>
    [Theory]
    [InlineData(10, 0)]
    [InlineData(3, 90)]
    public void Building_menu_closes_when_income_becomes_available(int startedMinutesAgo, int secondsUntilIncome)
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL,
            building => building.collectDataStartTime = now.AddMinutes(-startedMinutesAgo));

        // if the income is already available, the menu must not even open
        var expectedPage = secondsUntilIncome == 0 ? CityPages.Main : CityPages.BuildingRadialMenu;
        Assert.Equal(expectedPage, CurrentPage);

        // when the income becomes available, the menu must close
        GameTimeController.SetServerCurrentTime(now.AddSeconds(secondsUntilIncome));
        StepWorld(3);
        AssertCityIsIdle();

        // the top bar of the city must be visible again, too
        Assert.True(World.Scenes.Find<CityScenePages>()!.Object.Find("top hud")!.Get<Oskel.UI.UIPage>()!.isPageEnabled);
    }

    /// <summary>A popup is open for 90 seconds. In this time, either the income or the upgrade of the pawnshop becomes ready.</summary>
    /// <param name="startedMinutesAgo">How long the pawnshop has already worked for its next income, which takes 4 minutes.</param>
    /// <param name="upgradeMinutes">How long the upgrade still takes.</param>
    [Theory]
    [InlineData(3, 60)] // the income becomes ready
    [InlineData(0, 1)] // the upgrade becomes ready
    public void Building_menu_closes_after_a_popup_if_income_or_upgrades_are_ready(int startedMinutesAgo, int upgradeMinutes)
    {
        OpenMenu(CityPages.BuildingRadialMenu, PawnshopPath, BuildingStatus.NORMAL, building =>
        {
            building.collectDataStartTime = now.AddMinutes(-startedMinutesAgo);
            building.endDateTime = now.AddMinutes(upgradeMinutes);
        });

        // the menu must stay open as long as the popup covers it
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

        if (!canRepair)
        {
            // the airport requires a player of level 20
            Assert.Contains("20", view.requirement.text.Content);
            view.Close();
            AssertCityIsIdle();
            return;
        }

        // the button must show the price, and start the repair
        var repairs = RecordEvents<TriggerRepairBuilding>();
        Assert.Equal(TestedBuilding.GetInitialCosts()[0].price, view.costButton.costsData![0].price);
        view.DoRepairBuilding();
        Assert.Same(TestedBuilding, Assert.Single(repairs).repairBuilding);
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
        Send(new TriggerClosePopup());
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
        Send(new OnPlayerDataChanged());
        Assert.Contains(GetMenu<CityBuildingBuildView>().Object.GetAllInBranch<Text>(), static text => text.Content == "13/1");
    }

    [Fact]
    public void Building_finished_behind_the_store_popup_completes_when_the_popup_closes()
    {
        var completed = RecordEvents<TriggerCompleteBuilding>();
        OpenMenu(CityPages.ConstructionTimer, PawnshopPath, BuildingStatus.BUILDING, building => building.endDateTime = now.AddSeconds(2));

        // opens a popup, behind which the construction ends after 2 seconds
        GameData.Pages.AddOpenPopup("store", closeCurrentOpenPopup: false);
        StepWorld(3 * GameTime.StepsPerSecond);
        Assert.Empty(completed);

        // when the popup closes, the game must complete the building
        Send(new TriggerClosePopup());
        Assert.Single(completed);
    }

    [Theory]
    [InlineData(CityPages.BuildingRadialMenu, BuildingStatus.NORMAL)]
    [InlineData(CityPages.BuildingRepair, BuildingStatus.BROKEN)]
    [InlineData(CityPages.BuyLot, BuildingStatus.NORMAL)]
    public void Building_menu_ignores_swipes_beside_it_and_taps_just_after_opening(string page, BuildingStatus status)
    {
        // selects a building and a lot, because each of the pages is about one of them
        OpenMenu(CityPages.Main, PawnshopPath, status);
        City.SelectBuilding(TestedBuilding);
        City.SetSelectedLot(City.GetLotView("26_lot"));
        CityPages.OpenPage(page);
        var positionBesideMenu = new Vector2(60, 300);

        // a tap just after the page has opened must do nothing
        StepWorld(5);
        World.TapAt(positionBesideMenu);
        StepWorld(30);
        Assert.Equal(page, CurrentPage);

        // a swipe must do nothing either
        Swipe(positionBesideMenu, positionBesideMenu + new Vector2(0, 80));
        Assert.Equal(page, CurrentPage);

        // a normal tap must close the page
        World.TapAt(positionBesideMenu);
        StepWorld(5);
        AssertCityIsIdle();
    }

    /// <summary>Moves a finger over the screen. Both positions are in pixels.</summary>
    void Swipe(Vector2 start, Vector2 end)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, start));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, end));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, end));
        StepWorld();
    }

    [Theory]
    [InlineData(true, true, true)]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    public void Upgrade_completed_popup_opens_only_for_a_selected_visible_building(bool isSelected, bool isVisible, bool opensPopup)
    {
        AddEmptyPage(CityPages.UpgradeCompleted, isPopup: true);
        OpenMenu(CityPages.Main, PawnshopPath, BuildingStatus.NORMAL);
        if (isSelected)
            GameData.UpgradingBuilding.SetSelectedSaveBuilding(TestedBuilding.buildingSaveData);
        var openedPopups = RecordEvents<TriggerOpenPopup>();
        var balanceUpdates = RecordEvents<TriggerCheckAndUpdate>();
        CompleteUpgrade(isVisible);

        // with or without the popup, the rewards must be added to the player's balances
        Assert.Equal(opensPopup ? 1 : 0, openedPopups.Count);
        Assert.Single(balanceUpdates);
        Assert.Equal(CityBuildingStatus.FREE, City.CityBuildingStatus);
    }

    /// <summary>Completes the upgrade of the tested building, and waits for the animation, which must take between 2 and 3 seconds.</summary>
    /// <param name="isVisible">False to hide the building. There must be no animation then.</param>
    void CompleteUpgrade(bool isVisible)
    {
        // the city ignores taps until the animation has ended
        GameData.CityAnimation.BlockTaps();
        TestedBuilding.SetResponseCompleteUpgradeBuilding(TestedBuilding.buildingSaveData!);
        TestedBuilding.Object.SetActive(isVisible);

        StepWorld(2 * GameTime.StepsPerSecond);
        Assert.Equal(isVisible, GameData.CityAnimation.IsRunning);
        StepWorld(GameTime.StepsPerSecond);
        Assert.False(GameData.CityAnimation.IsRunning);
    }

    [Theory]
    [InlineData(CityPages.BuildingRadialMenu)]
    [InlineData(CityPages.BuildingSubMenu)]
    public void Upgrade_notification_appears_when_the_player_gets_enough_coins(string page)
    {
        // this feature adds the pages for upgrades
        new BuildingUpgradesFeature().AddTo(World);
        OpenMenu(page, PawnshopPath, BuildingStatus.NORMAL);

        // without coins, the upgrade button of the page must have no notification
        var notification = page == CityPages.BuildingRadialMenu
            ? World.Scenes.Find<CityRadialSubMenuView>()!.upgradeNotifyObj
            : World.Scenes.Find<CitySubMenuView>()!.upgradeNotification;
        Assert.False(notification.IsActiveInHierarchy);

        // when the player has enough coins for the upgrade, the notification must appear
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

    /// <summary>The player can place 2 flower beds at first, and 4 from level 5. Those in the storage are placed before the game sells new ones.</summary>
    /// <param name="expectedOffer">"price" if the player can buy a flower bed, and otherwise the text that the page shows instead.</param>
    [Theory]
    [InlineData(1, 0, 0, "price")]
    [InlineData(1, 2, 0, "Max 2")]
    [InlineData(5, 2, 0, "price")]
    [InlineData(1, 0, 3, "Put away: 3")]
    public void Build_menu_stops_selling_a_decoration_at_its_limit(int level, int placedCount, int storedCount, string expectedOffer)
    {
        const string storedId = "kept";
        Player.playerStatus.level = level;
        OpenMenu(CityPages.Main, PawnshopPath, BuildingStatus.NORMAL);

        // adds flower beds to the city and to the storage
        var city = Player.playerCity;
        for (var count = 0; count < placedCount; count++)
            city.buildingsData.Add(new() { buildingConfigId = FlowersPath, buildingType = BuildingType.DECORATION });
        for (var count = 0; count < storedCount; count++)
            city.archivedBuildingsData.Add(new() { buildingConfigId = FlowersPath, level = 1, playerBuildingId = storedId });
        SampleCity.LinkToSettings(city);

        var view = OpenFlowerBedPage();
        Assert.Equal(expectedOffer, GetShownOffer(view));

        var expectedId = storedCount > 0 ? storedId : null;
        Assert.Equal(expectedId, AddFlowerBedDespiteLimit(view));
    }

    /// <summary>Does what the page's button does, even if the page hides this button because of the limit.</summary>
    /// <returns>The id of the flower bed that is taken from the storage, or null if the player buys a new one.</returns>
    static string? AddFlowerBedDespiteLimit(CityBuildingInfoView view)
    {
        var addedBuildings = RecordEvents<TriggerAddBuilding>();
        view.AddBuilding();
        return Assert.Single(addedBuildings).playerBuildingId;
    }

    /// <summary>Taps the card of a flower bed, which must open the page about it.</summary>
    CityBuildingInfoView OpenFlowerBedPage()
    {
        var card = BuildingCardTemplates.BuildingCardTemplate.Take(Canvas.Create("cards").Object);
        card.Fill("002_flower_bed");
        card.OnClick();
        StepWorld(30);
        Assert.Equal(CityPages.BuildingInfo, CurrentPage);
        return GetMenu<CityBuildingInfoView>();
    }

    static string GetShownOffer(CityBuildingInfoView view)
    {
        if (view.archivedContent.IsActiveSelf)
            return view.txtArchiveAmount.Content;
        return view.costButton.Object.IsActiveSelf ? "price" : view.requirement.text.Content;
    }
}
