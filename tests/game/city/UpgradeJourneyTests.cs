using Vantor.Theatre;

namespace Tests.Game.City;

/// <summary>Tests upgrading a building, from holding the upgrade button to the popup about the new level.</summary>
public sealed class UpgradeJourneyTests : CityGameTest
{
    UpgradeBuildingView UpgradeView => World.Scenes.Find<UpgradeBuildingView>()!;

    [Fact]
    public void Upgrade_list_shows_the_price_and_benefit_of_the_next_upgrade()
    {
        StartInCity();
        CityPages.OpenPage(CityPages.CityUpgrades);
        WaitForPage(CityPages.CityUpgrades);
        RunSeconds(0.5f);
        var cell = World.Scenes.FindAll<CityUpgradesCell>().Find(static cell =>
            cell.buildingName.Content == City.GetBuildingViewByType(BuildingType.DEPOSIT)!.buildingSaveData!.GetBuildingData()!.GetBuildingLocalizedName())!;
        var payable = cell.priceText.Style.Colour;
        Assert.EndsWith(" 40", cell.priceText.Content);
        Assert.Contains("+2", cell.improvementText.Content);
        Player.playerWallet.Coins = 39;
        Send(new OnPlayerDataChanged());
        Assert.NotEqual(payable, cell.priceText.Style.Colour);
    }

    [Fact]
    public void Upgrade_list_fills_the_bar_of_running_upgrades_and_marks_finished_ones()
    {
        StartInCityWith(static state =>
        {
            var shop = state.playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;
            (shop.cityBuildingStatus, shop.level, shop.minorLevel, shop.endDateTime) =
                (BuildingStatus.NORMAL, 5, 0, GameTimeController.GetServerCurrentTime().AddMinutes(5));
        });
        CityPages.OpenPage(CityPages.CityUpgrades);
        WaitForPage(CityPages.CityUpgrades);
        Assert.Equal("100%",
            World.Scenes.FindAll<CityUpgradesCell>().Find(static cell => cell.upgradingGroup.IsActiveInHierarchy)!.minorBar.percentageText.Content);
        Clock.Advance(TimeSpan.FromMinutes(5));
        RunSeconds(0.5f);
        Assert.Contains(World.Scenes.FindAll<CityUpgradesCell>(), static cell => cell.completeButton.IsActiveInHierarchy);
    }

    [Fact]
    public void Held_upgrade_button_opens_no_store_when_the_coins_run_out()
    {
        StartInCityWith(static state => state.playerWallet.Coins = 100);
        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        HoldButton(UpgradeView.minorUpgradeView.upgradeBt, 60);
        RunSeconds(1);
        Assert.Equal(20, Player.playerWallet.Coins);
        Assert.Equal(CityPages.UpgradePopup, Pages.GetCurrentPopup());

        // tries to buy another small upgrade within the current level, which costs more than the player has left
        Press(UpgradeView.minorUpgradeView.upgradeBt);
        RunUntilPopupOpens(StorePageNames.BuyMore);
    }

    [Fact]
    public void Extra_tap_on_a_minor_upgrade_does_not_start_a_major_upgrade()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 50;
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 300);
            var level = City.GetBuildingViewByType(BuildingType.DEPOSIT)!.buildingSaveData!.GetBuildingData()!;
            var storage = state.playerCity.buildingsData.Find(static savedBuilding => savedBuilding.buildingType == BuildingType.DEPOSIT)!;
            storage.minorLevel = level.GetLastMinorLevel() - 2;
            storage.endDateTime = null;
        });
        var building = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        OpenUpgradePopup(building);
        var position = UpgradeView.minorUpgradeView.upgradeBt.Rect.WorldBounds.Centre;
        for (var taps = 0; taps < 4; taps++)
        {
            World.Tap(new(position, 0));
            RunSteps(16);
        }

        Assert.Null(building.buildingSaveData!.endDateTime);
        RunSeconds(1);
        Press(UpgradeView.majorUpgradeView.completeBtTransition);
        RunUntil(() => building.buildingSaveData.endDateTime is not null);
    }

    [Fact]
    public void Minor_upgrade_inside_the_storage_raises_the_shown_material_limit()
    {
        StartInCityWith(static _ => { });
        HelperCity.GoToBuilding(BuildingType.DEPOSIT, enterBuildingDirectly: true);
        WaitForPage("IN_DEPOSIT");
        RunSeconds(1);
        var menu = World.Scenes.Find<StorageBuildingMenu>()!;
        var limit = Player.playerWallet.materialsWallet.materialsLimitCount;
        menu.OpenUpgradeView();
        RunUntilPopupOpens(CityPages.UpgradePopup);
        RunSeconds(1);
        Press(UpgradeView.minorUpgradeView.upgradeBt);
        RunUntil(() => Player.playerWallet.materialsWallet.materialsLimitCount > limit);
        RunSteps(5);
        Assert.EndsWith($"/{limit + 2}", menu.txtTabCapacities[1].Content);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Go_button_of_an_upgrade_requirement_selects_the_required_building(bool isInside)
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            foreach (var (path, level) in ((string, int)[])[("repairshop_path", 3), ("cleaning_path", 1)])
            {
                var building = state.playerCity.buildingsData.Find(savedBuilding => savedBuilding.buildingConfigId == path)!;
                building.cityBuildingStatus = BuildingStatus.NORMAL;
                building.level = level;
                building.minorLevel = 4;
                building.endDateTime = null;
            }
        });
        DisableNetworthPopups();
        var shop = City.GetBuildingViewByType(BuildingType.REPAIRSHOP)!;
        var laundry = City.GetBuildingViewByType(BuildingType.CLEANING)!;
        if (isInside)
        {
            HelperCity.GoToBuilding(BuildingType.REPAIRSHOP, enterBuildingDirectly: true);
            WaitForPage(shop.GetBuildingPage());
            RunSeconds(2);
            World.Scenes.Find<BaseUpgradeBuildingMenu>()!.OpenUpgradeView();
            RunUntilPopupOpens(CityPages.UpgradePopup);
            RunSeconds(1);
        }
        else
            OpenUpgradePopup(shop);
        Press(World.Scenes.FindAll<RequirementBuildingView>().Find(static row => row.requirementTypeString == "cleaning_path")!.goButton!);
        RunUntil(static () => Pages.currentPage == CityPages.BuildingRadialMenu);
        Assert.Equal(laundry.GetPlayerBuildingId(), City.SelectedBuilding!.GetPlayerBuildingId());
    }

    [Fact]
    public void Fully_upgraded_building_still_shows_its_benefits()
    {
        StartInCityWith(static state =>
        {
            var building = state.playerCity.buildingsData.Find(static savedBuilding => savedBuilding.buildingConfigId == "gallery_path")!;
            building.cityBuildingStatus = BuildingStatus.NORMAL;
            building.level = 6;
            building.minorLevel = 10;
            building.endDateTime = null;
        });
        DisableNetworthPopups();
        Tap(City.GetBuildingViewByType(BuildingType.GALLERY)!);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press(World.Scenes.FindObject("about")!.GetInBranch<Button>()!);
        WaitForPage(CityPages.BuildingSubMenu);
        Press(World.Scenes.Find<CitySubMenuView>()!.benefitsButton.GetInBranch<Button>()!);
        RunUntilPopupOpens(CityPages.BuildingBenefits);
        RunSeconds(1);
        Assert.Equal(3, World.Scenes.Find<CityBuildingBenefitsView>()!.Object.GetAllInBranch<BenefitBuildingView>().Count);
    }

    [Fact]
    public void Minor_upgrades_are_available_at_the_highest_building_level()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 45;
            state.playerWallet.Coins = 9_000_000;
            var shop = state.playerCity.buildingsData.Find(static building => building.buildingConfigId == "pawnshop_path")!;
            shop.cityBuildingStatus = BuildingStatus.NORMAL;
            shop.level = 6;
            shop.minorLevel = 0;
            shop.collectDataStartTime = null;
            shop.endDateTime = null;
        });
        var shop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        OpenUpgradePopup(shop);
        HoldButton(UpgradeView.minorUpgradeView.upgradeBt, 60);
        RunUntil(() => !UpgradeView.minorUpgradeView.minorUpgradesPending);
        Assert.NotEqual(0, shop.buildingSaveData!.minorLevel);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Storage_at_its_highest_level_can_still_be_enlarged(bool isInside)
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 45;
            state.playerWallet.Coins = 9_000_000;
            var storage = state.playerCity.buildingsData.Find(static building => building.buildingConfigId == "deposit_path")!;
            storage.level = 10;
            storage.minorLevel = 0;
            storage.endDateTime = null;
        });
        var storageLimit = Player.playerInventory.itemsLimitCount;
        if (isInside)
        {
            HelperCity.GoToBuilding(BuildingType.DEPOSIT, enterBuildingDirectly: true);
            WaitForPage(City.GetBuildingViewByType(BuildingType.DEPOSIT)!.GetBuildingPage());
            RunSeconds(2);
            Press(World.Scenes.Find<StorageBuildingMenu>()!.benefitsButton!.GetInBranch<Button>()!);
        }
        else
            World.Scenes.FindObject("top bar")!.AddStorage().OpenStorageUpgrade();
        RunUntilPopupOpens(CityPages.UpgradePopup);
        RunSeconds(1);
        HoldButton(UpgradeView.minorUpgradeView.upgradeBt, 60);
        RunUntil(() => !UpgradeView.minorUpgradeView.minorUpgradesPending);
        Assert.True(Player.playerInventory.itemsLimitCount > storageLimit);
    }

    [Fact]
    public void Holding_the_upgrade_button_charges_each_minor_upgrade_once()
    {
        StartInCity();
        var wallet = Player.playerWallet;
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        var coins = wallet.Coins;
        var storageLimit = Player.playerInventory.itemsLimitCount;
        var steps = storage.buildingSaveData!.GetBuildingData()!.minorLevel!;

        OpenUpgradePopup(storage);
        TapTwice(UpgradeView.minorUpgradeView.upgradeUntilSlotBt.Rect.WorldBounds.Centre);
        RunUntil(() => !UpgradeView.minorUpgradeView.minorUpgradesPending);
        StepWorld(60);
        Assert.Equal(2, storage.buildingSaveData.minorLevel);
        Assert.Equal(storageLimit + 1, Player.playerInventory.itemsLimitCount);
        Assert.Equal(coins - 80, wallet.Coins);

        var button = UpgradeView.minorUpgradeView.upgradeBt.Rect.WorldBounds.Centre;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, button));

        // after 12 steps of holding the button, only one level may be counted, so that a slow tap buys one level
        StepWorld(12);
        Assert.Equal(-40, wallet.tempSC);
        StepWorld(18);
        Assert.NotEqual(0, wallet.tempSC);
        Assert.Equal(coins - steps.costData[0].price * (wallet.tempSC / -40 + 2), wallet.Coins);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, button));
        StepWorld(2);
        RunUntil(() => !UpgradeView.minorUpgradeView.minorUpgradesPending);
        Assert.InRange(storage.buildingSaveData.minorLevel, 5, 8);
        Assert.Equal(0, wallet.tempSC);
        Assert.Equal(coins - 40 * storage.buildingSaveData.minorLevel, wallet.Coins);

        // closes the page while the button is still pressed; the levels counted so far must be paid for
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, UpgradeView.minorUpgradeView.upgradeBt.Rect.WorldBounds.Centre));
        StepWorld(4);
        Send(new TriggerClosePopup());
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, default));
        RunUntil(() => !UpgradeView.minorUpgradeView.minorUpgradesPending && IsCityIdle);
        Assert.Equal(0, wallet.tempSC);
        Assert.Equal(coins - 40 * storage.buildingSaveData.minorLevel, wallet.Coins);

        OpenUpgradePopup(storage);
        HoldButton(UpgradeView.minorUpgradeView.upgradeBt, 90);
        RunUntil(() => !UpgradeView.minorUpgradeView.minorUpgradesPending);
        StepWorld(60);
        Assert.Equal(10, storage.buildingSaveData.minorLevel);
        Assert.True(UpgradeView.majorUpgradeView.requirementBtTransition.hasEntered);
        GoBack();
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Storage_can_be_upgraded_by_two_levels_in_a_row()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 40;
            state.playerWallet.Coins = 900_000;
            state.playerWallet.Gems = 9_000;
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 500);
        });
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        for (var level = 2; level <= 3; level++)
        {
            OpenUpgradePopup(storage);
            var coins = Player.playerWallet.Coins;
            var shownPrice = UpgradeView.minorUpgradeView.totalPrice.Object.GetInBranch<CostView>()!.priceText.Content;
            while (!storage.buildingSaveData!.FullMinorLevels(0))
            {
                HoldButton(UpgradeView.minorUpgradeView.upgradeBt, 90);
                RunUntil(() => !UpgradeView.minorUpgradeView.minorUpgradesPending);
                StepWorld(60);
            }

            var major = UpgradeView.majorUpgradeView;
            Press(major.completeBtTransition.hasEntered ? major.completeBtTransition : major.costBtTransition);
            RunUntil(() => storage.buildingSaveData!.endDateTime is not null);
            RunUntil(() => major.hurryUpBtTransition.hasEntered);
            StepWorld(60);
            Assert.Equal(shownPrice, HelperConvertAndFormat.FormatNumber(coins - Player.playerWallet.Coins));
            Press(major.hurryUpBt);
            RunUntil(() => major.readyBtTransition.hasEntered);
            StepWorld(60);

            // the button must only say "fine", because this upgrade doesn't change the look of the building
            Assert.Equal(StringTables.Get(TextTables.City, "fine"), major.readyBtTransition.Object.Get<ButtonUI>()!.textButton!.Content);
            Press(major.readyBtTransition);
            RunUntilPopupOpens(CityPages.UpgradeCompleted);
            Assert.Equal(level, storage.GetBuildingLevel());
            RunSeconds(2);
            GoBack();
            RunUntil(static () => IsCityIdle);
        }
    }

    [Fact]
    public void Player_can_return_to_the_city_after_interrupting_an_upgrade_animation()
    {
        StartInCityWith(static state =>
        {
            var laundry = state.playerCity.buildingsData.Find(static building => building.buildingConfigId == "cleaning_path")!;
            (laundry.cityBuildingStatus, laundry.level, laundry.minorLevel, laundry.endDateTime) =
                (BuildingStatus.NORMAL, 2, 4, GameTimeController.GetServerCurrentTime().AddMinutes(5));
            state.playerCity.GetBuildingSaveData(BuildingType.COLLECTION)!.cityBuildingStatus = BuildingStatus.NORMAL;
        });
        DisableNetworthPopups();
        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        WaitForPage(BuildingPageRegistry.GetPageName(BuildingType.CLEANING));
        Clock.Advance(TimeSpan.FromMinutes(5));
        RunSeconds(2);
        World.Scenes.Find<BaseUpgradeBuildingMenu>()!.OpenUpgradeView();
        RunUntil(() => Pages.IsTopPopup(CityPages.UpgradePopup) && UpgradeView.majorUpgradeView.readyBtTransition.hasEntered);
        RunSeconds(1);
        Press(UpgradeView.majorUpgradeView.readyBtTransition);
        RunUntil(() => World.Scenes.Find<CityBuildingStarterPage>() is not null);
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, true, true);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is not null);
        RunSeconds(5);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Repeated_taps_on_upgrade_do_not_spend_gems_or_start_an_ad()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 40;
            state.playerWallet.Coins = 900_000;
            state.playerWallet.Gems = 9_000;
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 500);
        });
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        OpenUpgradePopup(storage);
        while (!storage.buildingSaveData!.FullMinorLevels(0))
        {
            HoldButton(UpgradeView.minorUpgradeView.upgradeBt, 90);
            RunUntil(() => !UpgradeView.minorUpgradeView.minorUpgradesPending);
            StepWorld(60);
        }

        var major = UpgradeView.majorUpgradeView;
        Assert.True(major.completeBtTransition.hasEntered);
        Press(major.completeBtTransition);
        RunUntil(() => storage.buildingSaveData!.endDateTime is not null);
        RunUntil(() => major.hurryUpBtTransition.hasEntered);
        var gems = Player.playerWallet.Gems;
        for (var taps = 0; taps < 5; taps++)
        {
            World.Tap(new Vector3(World.Input.PointerPosition, 0));
            StepWorld(8);
        }

        RunSeconds(1);
        Assert.Equal(gems, Player.playerWallet.Gems);
        Assert.Null(World.Scenes.Find<FakeMediationCanvas>());

        // taps at the same position again, which must now start the ad, because its button has been visible for a while
        World.Tap(new Vector3(World.Input.PointerPosition, 0));
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is not null);
    }
}
