using Vantor.Theatre;

namespace Tests.Game.City;

/// <summary>Tests upgrading a building, from holding the upgrade button to the popup about the new level.</summary>
public sealed class UpgradeJourneyTests : CityGameTest
{
    /// <summary>Price of one minor level of the storage at level 1, in coins.</summary>
    const int MinorLevelPrice = 40;

    UpgradeBuildingView UpgradeView => World.Scenes.Find<UpgradeBuildingView>()!;

    MinorUpgradeBuildingView MinorView => UpgradeView.minorUpgradeView;

    MajorUpgradeBuildingView MajorView => UpgradeView.majorUpgradeView;

    /// <summary>The button that starts the upgrade to the next major level. It appears when the player has everything that this costs.</summary>
    BaseTransition MajorUpgradeButton => MajorView.completeBtTransition;

    static BuildingView Storage => City.GetBuildingViewByType(BuildingType.DEPOSIT)!;

    /// <summary>Gives the player everything that upgrades cost.</summary>
    static void MakeRich(PlayerData player)
    {
        player.playerStatus.level = 40;
        player.playerWallet.Coins = 900_000;
        player.playerWallet.Gems = 9_000;
        player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 500);
    }

    /// <summary>Holds the upgrade button, which buys one level after another, and waits until the server has confirmed them.</summary>
    void BuyMinorLevels(float holdSeconds)
    {
        HoldButton(MinorView.upgradeBt, steps: (int)(holdSeconds * GameTime.StepsPerSecond));
        RunUntil(() => !MinorView.minorUpgradesPending);
    }

    /// <summary>Enters a building, and waits until the page inside it is open.</summary>
    void EnterAndWaitForPage(BuildingType building)
    {
        HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
        WaitForPage(BuildingPageRegistry.GetPageName(building));
    }

    /// <summary>Waits until the upgrade popup is open and the player can tap its buttons.</summary>
    void WaitForUpgradePopup()
    {
        RunUntilPopupOpens(CityPages.UpgradePopup);
        RunSeconds(1);
    }

    void BuyAllMinorLevels(BuildingView building)
    {
        while (!building.buildingSaveData!.FullMinorLevels(minorIncreased: 0))
        {
            BuyMinorLevels(holdSeconds: 1.5f);
            RunSeconds(1);
        }
    }

    [Fact]
    public void Upgrade_list_shows_the_price_and_benefit_of_the_next_upgrade()
    {
        StartInCity();
        CityPages.OpenPage(CityPages.CityUpgrades);
        WaitForPage(CityPages.CityUpgrades);
        RunSeconds(0.5f);

        // the row of the storage must show the price of its next minor level, and the benefit: room for 2 more materials
        var storageName = Storage.GetBuildingLocalizedName();
        var row = World.Scenes.FindAll<CityUpgradesCell>().Find(row => row.buildingName.Content == storageName)!;
        Assert.EndsWith($" {MinorLevelPrice}", row.priceText.Content);
        Assert.Contains("+2", row.improvementText.Content);

        // if the player has one coin too few, the price must have another colour
        var affordableColour = row.priceText.Style.Colour;
        Player.playerWallet.Coins = MinorLevelPrice - 1;
        Send(new OnPlayerDataChanged());
        Assert.NotEqual(affordableColour, row.priceText.Style.Colour);
    }

    [Fact]
    public void Upgrade_list_fills_the_bar_of_running_upgrades_and_marks_finished_ones()
    {
        StartInCityWith(static state =>
        {
            // an upgrade of the pawnshop to the next major level ends in five minutes
            var shop = PrepareBuilding(state, "pawnshop_path", level: 5, minorLevel: 0);
            shop.endDateTime = GameTimeController.GetServerCurrentTime().AddMinutes(5);
        });

        // the bar for the minor levels must be full, because a building has all of them before a major upgrade
        CityPages.OpenPage(CityPages.CityUpgrades);
        WaitForPage(CityPages.CityUpgrades);
        var runningUpgrade = World.Scenes.FindAll<CityUpgradesCell>().Find(static row => row.upgradingGroup.IsActiveInHierarchy)!;
        Assert.Equal("100%", runningUpgrade.minorBar.percentageText.Content);

        // when the upgrade has ended, its row must show that it can be completed
        Clock.Advance(TimeSpan.FromMinutes(5));
        RunSeconds(0.5f);
        Assert.Contains(World.Scenes.FindAll<CityUpgradesCell>(), static row => row.completeButton.IsActiveInHierarchy);
    }

    [Fact]
    public void Held_upgrade_button_opens_no_store_when_the_coins_run_out()
    {
        // the player can pay for two levels, but not for a third one
        const int InitialCoins = 2 * MinorLevelPrice + 20;
        StartInCityWith(static state => state.playerWallet.Coins = InitialCoins);
        OpenUpgradePopup(Storage);

        // after the second level, the popup must stay open, without the store above it
        HoldButton(MinorView.upgradeBt, steps: 60);
        RunSeconds(1);
        Assert.Equal(InitialCoins - 2 * MinorLevelPrice, Player.playerWallet.Coins);
        Assert.Equal(CityPages.UpgradePopup, Pages.GetCurrentPopup());

        // a separate tap for the third level must open the store
        Press(MinorView.upgradeBt);
        RunUntilPopupOpens(StorePageNames.MissingCurrency);
    }

    [Fact]
    public void Extra_tap_on_a_minor_upgrade_does_not_start_a_major_upgrade()
    {
        StartInCityWith(static state =>
        {
            // the player can pay for the major upgrade
            state.playerStatus.level = 50;
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 300);

            // only two minor levels are left before the major upgrade
            var savedStorage = FindSavedBuilding(state, "deposit_path");
            savedStorage.minorLevel = Storage.buildingSaveData!.GetBuildingData()!.GetLastMinorLevel() - 2;
            savedStorage.endDateTime = null;
        });
        var storage = Storage;
        OpenUpgradePopup(storage);

        // two taps buy the minor levels; two more at the same place hit the new button for the major upgrade, which they must not start
        var buttonPosition = MinorView.upgradeBt.Rect.WorldBounds.Centre;
        for (var taps = 0; taps < 4; taps++)
        {
            World.TapAt(buttonPosition);
            RunSteps(16);
        }

        Assert.Null(storage.buildingSaveData!.endDateTime);

        // a second later, a tap must start it
        RunSeconds(1);
        Press(MajorUpgradeButton);
        RunUntil(() => storage.buildingSaveData.endDateTime is not null);
    }

    [Fact]
    public void Minor_upgrade_inside_the_storage_raises_the_shown_material_limit()
    {
        // the player already has enough coins
        StartInCityWith(prepare: static _ => { });
        EnterAndWaitForPage(BuildingType.DEPOSIT);
        RunSeconds(1);

        // buys one minor level, which makes room for 2 more materials
        var menu = World.Scenes.Find<StorageBuildingMenu>()!;
        var previousLimit = Player.playerWallet.materialsWallet.materialsLimitCount;
        menu.OpenUpgradeView();
        WaitForUpgradePopup();
        Press(MinorView.upgradeBt);
        RunUntil(() => Player.playerWallet.materialsWallet.materialsLimitCount > previousLimit);
        RunSteps(5);

        // the second tab of the menu is that of the materials, and must show the new limit
        var materialsTabText = menu.txtTabCapacities[1].Content;
        Assert.EndsWith($"/{previousLimit + 2}", materialsTabText);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Go_button_of_an_upgrade_requirement_selects_the_required_building(bool isInside)
    {
        StartInCityWith(static state =>
        {
            // the next level of the repair shop requires a higher level of the laundry
            state.playerStatus.level = 12;
            PrepareBuilding(state, "repairshop_path", level: 3, minorLevel: 4);
            PrepareBuilding(state, "cleaning_path", level: 1, minorLevel: 4);
        });
        DisableNetworthPopups();

        // opens the upgrade popup inside the repair shop, or in the city
        if (isInside)
        {
            EnterAndWaitForPage(BuildingType.REPAIRSHOP);
            RunSeconds(2);
            World.Scenes.Find<BaseUpgradeBuildingMenu>()!.OpenUpgradeView();
            WaitForUpgradePopup();
        }
        else
            OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.REPAIRSHOP)!);

        // the "go" button beside the requirement for the laundry must select the laundry in the city
        var requirement = World.Scenes.FindAll<RequirementBuildingView>().Find(static row => row.requirementTypeString == "cleaning_path")!;
        Press(requirement.goButton!);
        RunUntil(static () => Pages.currentPage == CityPages.BuildingRadialMenu);
        var laundry = City.GetBuildingViewByType(BuildingType.CLEANING)!;
        Assert.Equal(laundry.GetPlayerBuildingId(), City.SelectedBuilding!.GetPlayerBuildingId());
    }

    [Fact]
    public void Fully_upgraded_building_still_shows_its_benefits()
    {
        // these are the last levels of the gallery
        StartInCityWith(static state => PrepareBuilding(state, "gallery_path", level: 6, minorLevel: 10));
        DisableNetworthPopups();

        // opens the page about the gallery, and from there the popup with its benefits
        Tap(City.GetBuildingViewByType(BuildingType.GALLERY)!);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press("about");
        WaitForPage(CityPages.BuildingSubMenu);
        Press(World.Scenes.Find<CitySubMenuView>()!.benefitsButton.GetInBranch<Button>()!);
        RunUntilPopupOpens(CityPages.BuildingBenefits);
        RunSeconds(1);

        // the popup must show all three benefits of the gallery
        var shownBenefits = World.Scenes.Find<CityBuildingBenefitsView>()!.Object.GetAllInBranch<BenefitBuildingView>();
        Assert.Equal(3, shownBenefits.Count);
    }

    [Fact]
    public void Minor_upgrades_are_available_at_the_highest_building_level()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 45;
            state.playerWallet.Coins = 9_000_000;

            // 6 is the highest major level of the pawnshop
            var savedShop = PrepareBuilding(state, "pawnshop_path", level: 6, minorLevel: 0);
            // without income, a tap on the pawnshop opens its menu at once
            savedShop.collectDataStartTime = null;
        });

        // the player must still be able to buy minor levels
        var shop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        OpenUpgradePopup(shop);
        BuyMinorLevels(holdSeconds: 1);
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

            // 10 is the highest major level of the storage
            PrepareBuilding(state, "deposit_path", level: 10, minorLevel: 0);
        });
        var initialLimit = Player.playerInventory.itemsLimitCount;

        // opens the upgrade popup with the button inside the storage, or with the one beside the number of stored items in the top bar
        if (isInside)
        {
            EnterAndWaitForPage(BuildingType.DEPOSIT);
            RunSeconds(2);
            Press(World.Scenes.Find<StorageBuildingMenu>()!.benefitsButton!.GetInBranch<Button>()!);
        }
        else
        {
            var numberOfItems = World.Scenes.FindObject("top bar")!.AddStorage();
            numberOfItems.OpenStorageUpgrade();
        }

        // minor levels must still make room for more items
        WaitForUpgradePopup();
        BuyMinorLevels(holdSeconds: 1);
        Assert.True(Player.playerInventory.itemsLimitCount > initialLimit);
    }

    [Fact]
    public void Holding_the_upgrade_button_charges_each_minor_upgrade_once()
    {
        StartInCity();
        var wallet = Player.playerWallet;
        var storage = Storage;
        var initialCoins = wallet.Coins;
        var initialStorageLimit = Player.playerInventory.itemsLimitCount;

        // the second button buys all levels up to the next storage slot, here two; the second tap of a double tap must buy nothing
        OpenUpgradePopup(storage);
        TapTwice(MinorView.upgradeUntilSlotBt.Rect.WorldBounds.Centre);
        RunUntil(() => !MinorView.minorUpgradesPending);
        RunSeconds(1);
        Assert.Equal(2, storage.buildingSaveData!.minorLevel);
        Assert.Equal(initialStorageLimit + 1, Player.playerInventory.itemsLimitCount);
        Assert.Equal(initialCoins - 2 * MinorLevelPrice, wallet.Coins);

        // the normal button buys levels as long as it is held, but a slow tap of 12 steps must buy only one
        var buttonPosition = MinorView.upgradeBt.Rect.WorldBounds.Centre;
        SendPointer(InputKind.PointerDown, buttonPosition, steps: 12);
        Assert.Equal(-MinorLevelPrice, wallet.tempSC);

        // then more levels must follow; the game subtracts their price from the coins before the server confirms them
        StepWorld(18);
        Assert.True(wallet.tempSC < -MinorLevelPrice);
        Assert.Equal(initialCoins - 2 * MinorLevelPrice + wallet.tempSC, wallet.Coins);

        // when the finger is lifted, the player must have bought 3 to 6 levels besides the first two
        SendPointer(InputKind.PointerUp, buttonPosition, steps: 2);
        RunUntil(() => !MinorView.minorUpgradesPending);
        Assert.InRange(storage.buildingSaveData.minorLevel, 5, 8);
        AssertMinorLevelsArePaid(initialCoins);

        // if the page closes while the button is still pressed, the levels counted so far must be paid for
        SendPointer(InputKind.PointerDown, MinorView.upgradeBt.Rect.WorldBounds.Centre, steps: 4);
        Send(new TriggerClosePopup());
        SendPointer(InputKind.PointerUp, pixel: default, steps: 0);
        RunUntil(() => !MinorView.minorUpgradesPending && IsCityIdle);
        AssertMinorLevelsArePaid(initialCoins);

        // buys the rest of the ten minor levels, after which the page must show what the next major level requires
        OpenUpgradePopup(storage);
        BuyMinorLevels(holdSeconds: 1.5f);
        RunSeconds(1);
        Assert.Equal(10, storage.buildingSaveData.minorLevel);
        Assert.True(MajorView.requirementBtTransition.hasEntered);
        GoBack();
        Assert.True(IsCityIdle);
    }

    /// <summary>Presses or lifts the finger, and then runs the game for some steps.</summary>
    void SendPointer(InputKind kind, Vector2 pixel, int steps)
    {
        World.Input.AddEvent(new InputEvent(kind, pixel));
        StepWorld(steps);
    }

    /// <summary>Checks that the player has paid once for each minor level of the storage, and that the server has confirmed all of them.</summary>
    static void AssertMinorLevelsArePaid(int initialCoins)
    {
        Assert.Equal(0, Player.playerWallet.tempSC);
        Assert.Equal(initialCoins - MinorLevelPrice * Storage.buildingSaveData!.minorLevel, Player.playerWallet.Coins);
    }

    [Fact]
    public void Storage_can_be_upgraded_by_two_levels_in_a_row()
    {
        StartInCityWith(MakeRich);
        var storage = Storage;
        for (var level = 2; level <= 3; level++)
        {
            // at first, the popup shows the total price of all minor levels and the major upgrade
            OpenUpgradePopup(storage);
            var shownTotalPrice = MinorView.totalPrice.Object.GetInBranch<CostView>()!.priceText.Content;
            var initialCoins = Player.playerWallet.Coins;
            BuyAllMinorLevels(storage);

            // starts the major upgrade, with the normal button or with the one that sells missing coins and materials for gems
            var major = MajorView;
            var startButton = major.completeBtTransition.hasEntered ? major.completeBtTransition : major.costBtTransition;
            Press(startButton);
            RunUntil(() => storage.buildingSaveData!.endDateTime is not null);
            RunUntil(() => major.hurryUpBtTransition.hasEntered);
            RunSeconds(1);

            // the player must have paid exactly this total price
            var paidCoins = initialCoins - Player.playerWallet.Coins;
            Assert.Equal(shownTotalPrice, HelperConvertAndFormat.FormatNumber(paidCoins));

            // pays gems to skip the waiting time
            Press(major.hurryUpBt);
            RunUntil(() => major.readyBtTransition.hasEntered);
            RunSeconds(1);

            // the button that completes the upgrade must only say "fine", because the look of the building doesn't change
            Assert.Equal(StringTables.Get(TextTables.City, "fine"), major.readyBtTransition.Object.Get<ButtonUI>()!.textButton!.Content);

            Press(major.readyBtTransition);
            RunUntilPopupOpens(CityPages.UpgradeCompleted);
            Assert.Equal(level, storage.GetBuildingLevel());
            RunSeconds(2);
            GoBackToCity();
        }
    }

    [Fact]
    public void Player_can_return_to_the_city_after_interrupting_an_upgrade_animation()
    {
        StartInCityWith(static state =>
        {
            // an upgrade of the laundry ends in five minutes
            var laundry = PrepareBuilding(state, "cleaning_path", level: 2, minorLevel: 4);
            laundry.endDateTime = GameTimeController.GetServerCurrentTime().AddMinutes(5);

            // the player can enter the building with the collections
            state.playerCity.GetBuildingSaveData(BuildingType.COLLECTION)!.cityBuildingStatus = BuildingStatus.NORMAL;
        });
        DisableNetworthPopups();

        // the player is inside the laundry when its upgrade ends
        EnterAndWaitForPage(BuildingType.CLEANING);
        Clock.Advance(TimeSpan.FromMinutes(5));
        RunSeconds(2);

        // presses the button that shows the new level, which leads to the animation in the city
        World.Scenes.Find<BaseUpgradeBuildingMenu>()!.OpenUpgradeView();
        RunUntil(() => Pages.IsTopPopup(CityPages.UpgradePopup) && MajorView.readyBtTransition.hasEntered);
        RunSeconds(1);
        Press(MajorView.readyBtTransition);
        RunUntil(() => World.Scenes.Find<CityBuildingStarterPage>() is not null);

        // interrupts the animation by entering another building, from which the player must be able to return
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is not null);
        RunSeconds(5);
        GoBackToCity();
    }

    [Fact]
    public void Repeated_taps_on_upgrade_do_not_spend_gems_or_start_an_ad()
    {
        StartInCityWith(MakeRich);
        var storage = Storage;
        OpenUpgradePopup(storage);
        BuyAllMinorLevels(storage);

        // starts the major upgrade; its button is replaced by buttons that shorten the upgrade for gems or an ad
        Assert.True(MajorUpgradeButton.hasEntered);
        Press(MajorUpgradeButton);
        RunUntil(() => storage.buildingSaveData!.endDateTime is not null && MajorView.hurryUpBtTransition.hasEntered);

        // more quick taps at the same place must neither spend gems nor start an ad
        var gems = Player.playerWallet.Gems;
        for (var taps = 0; taps < 5; taps++)
        {
            TapAtSamePlace();
            StepWorld(8);
        }

        RunSeconds(1);
        Assert.Equal(gems, Player.playerWallet.Gems);
        Assert.Null(World.Scenes.Find<FakeMediationCanvas>());

        // after a second without taps, a tap there must start the ad
        TapAtSamePlace();
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is not null);

        void TapAtSamePlace() => World.TapAt(World.Input.PointerPosition);
    }
}
