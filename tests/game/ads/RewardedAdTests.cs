using Tests.Game.Auction;
using Tests.Game.Workshops;
using Vantor.Assemble;

namespace Tests.Game.Purchases;

/// <summary>Watches one rewarded ad at each location in the workshops that offers any.</summary>
public sealed class AdsInWorkshopsTests : WorkshopJourneyTest
{
    static double ToMinutes(DateTime time) => (time - DateTime.UnixEpoch).TotalMinutes;

    /// <summary>Returns the time at which a machine finishes, in minutes. Machines that have already finished count as finishing now.</summary>
    static double GetEndMinutes(TimerUI timer) => ToMinutes(timer.GetEndDateTime() ?? GameTimeController.GetServerCurrentTime());

    /// <summary>Watches the ad that shortens the work of a machine, and the ad that rents another machine.</summary>
    /// <param name="savedFraction">The share of the total time by which an ad shortens the wait, or null if it is always half an hour.</param>
    void CheckWorkshopAds<TMachine, TSlot>(WorkshopMenu<TMachine, TSlot> menu, BuildingType type, double? savedFraction = null)
        where TMachine : WorkshopSlotController, new() where TSlot : WorkshopSlotData, new()
    {
        var machine = menu.Machines[0];
        if (machine.machine.State != WorkshopMachineState.Working)
        {
            // the wait must be long enough for an ad that takes off a share of it
            var rarity = savedFraction is null ? Rarity.COMMON : Rarity.RARE;
            PutFirstItemIntoMachine(menu.inventory, machine, rarity);
        }

        RunSeconds(1);
        var savedMinutes = 30.0;
        if (savedFraction is not null)
            savedMinutes = savedFraction.Value * machine.timerUI.totalTime!.Value.TotalMinutes;

        // an ad can't save more time than is left
        var remainingMinutes = GetEndMinutes(machine.timerUI) - ToMinutes(GameTimeController.GetServerCurrentTime());
        var expectedChange = -Math.Min(savedMinutes, remainingMinutes);
        AssertAdReward(AdLocationIds.GetHurryUpId(type), () => GetEndMinutes(machine.timerUI), expectedChange, tolerance: 0.5);

        // another ad rents one more machine
        AssertAdReward(AdLocationIds.GetSlotRentalId(type), () => menu.Machines.Count, change: 1);
    }

    [Fact]
    public void Rewarded_ads_in_the_workshops_grant_the_expected_rewards()
    {
        CheckWorkshopAds(StartInWorkshop<CleaningController>(BuildingType.CLEANING), BuildingType.CLEANING);
        LeaveWorkshop();

        CheckWorkshopAds(EnterWorkshop<CollegeController>(BuildingType.COLLEGE), BuildingType.COLLEGE);
        LeaveWorkshop();

        var repairShop = EnterWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        CheckAdForBetterRepair(repairShop);
        CheckWorkshopAds(repairShop, BuildingType.REPAIRSHOP);
        LeaveWorkshop();

        var scrapyard = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        CheckWorkshopAds(scrapyard, BuildingType.DISMANTLE, savedFraction: 0.3);
        CheckAdForVehicleFrame(scrapyard);
        LeaveWorkshop();

        AssertAdsReturnNextDay();
    }

    /// <summary>Starts a repair with a better chance of success, for which the player watches an ad.</summary>
    void CheckAdForBetterRepair(RepairShopController repairShop)
    {
        Press(GetItemCells(repairShop.inventory)[0]);

        // the repair has started when the broken item has left the storage
        AssertAdReward(AdLocationIds.BetterRepairChance, measure: static () => StoredItems.Count, change: -1);
    }

    /// <summary>Begins to dismantle a vehicle frame on its own page of the scrapyard. This takes an hour, and an ad takes off a quarter of it.</summary>
    void CheckAdForVehicleFrame(DismantleBuildingMenu scrapyard)
    {
        Press(scrapyard.tabGroup.GetTab($"{DismantleTab.FRAME}")!.Object.Get<Button>()!);
        RunSteps(80);
        var framePage = scrapyard.dismantleFrameMenu;
        Press(GetItemCells(framePage.inventory)[0]);
        RunUntil(() => framePage.mainPanel.IsActiveInHierarchy);
        AssertAdReward(AdLocationIds.HurryFrameDismantling, measure: () => GetEndMinutes(framePage.runningTimer), change: -15);
    }
}

/// <summary>Watches one rewarded ad at each location in the pawnshop and the assembly hall that offers any.</summary>
public sealed class AdsInShopsTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    [Fact]
    public void Rewarded_ads_in_pawnshop_and_assembly_hall_grant_the_expected_rewards()
    {
        CheckPawnshop(StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP));
        LeaveWorkshop();
        CheckAssemblyHall(EnterWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE));
        LeaveWorkshop();
        AssertAdsReturnNextDay();
    }

    void CheckPawnshop(PawnshopBuildingMenu pawnshop)
    {
        // the popup of the pawnshop's manager opens by itself
        World.Scenes.Find<ManagerController>()!.popUpManager.ClosePopUp();
        RunSeconds(1);

        // an ad brings a buyer at once; another buyer must not come at the same time
        RunUntil(() => !pawnshop.GetSlots().Exists(IsBuyerComingSoon));
        AssertAdReward(AdLocationIds.NextBuyer, measure: CountBuyers, change: 1);

        // another ad rents one more slot
        AssertAdReward(AdLocationIds.GetSlotRentalId(BuildingType.PAWNSHOP), measure: () => pawnshop.GetSlots().Count, change: 1);

        // another one returns an item from the pawnshop to the storage
        pawnshop.GetSlots()[0].onClickRemove.Invoke();
        AssertAdReward(AdLocationIds.TakeItemBack, measure: static () => StoredItems.Count, change: 1);

        double CountBuyers() => pawnshop.GetSlots().Count(static slot => slot.GetOfferData() is { HasBuyer: true });
    }

    /// <summary>Returns whether a buyer for the item in this slot will come within the next 50 seconds.</summary>
    static bool IsBuyerComingSoon(SlotPawnshop slot)
    {
        var offer = slot.GetOfferData();
        var isWaitingForBuyer = offer is { HasBuyer: false, endTime: not null };
        return isWaitingForBuyer && offer!.endTime <= GameTimeController.GetServerCurrentTime().AddSeconds(50);
    }

    /// <summary>Watches an ad that shortens the assembly of a vehicle. It takes off 15 % of the six hours that the assembly takes.</summary>
    void CheckAssemblyHall(AssembleBuildingMenu assemblyHall)
    {
        var slotWithVehicle = assemblyHall.RuntimeAssembleData.slots!.FindIndex(static slot => slot.HasItem());
        assemblyHall.SelectSlot(slotWithVehicle);
        RunSeconds(2);

        const double savedMinutes = 0.15 * 6 * 60;
        AssertAdReward(AdLocationIds.HurryAssembly, measure: GetEndMinutes, change: -savedMinutes, tolerance: 0.05);
        assemblyHall.Close();
        RunSeconds(1.5f);

        double GetEndMinutes() => (assemblyHall.CurrentSlot!.assembleEndTime!.Value - DateTime.UnixEpoch).TotalMinutes;
    }
}

/// <summary>Watches one rewarded ad at each location in the city and in the store that offers any.</summary>
public sealed class AdsInCityTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void Rewarded_ads_in_city_and_store_grant_the_expected_rewards()
    {
        // gives the player everything for which the game offers an ad
        StartInCityWith(static player =>
        {
            player.playerWallet.energy = 20;
            CompleteFirstMission(player);
            StartConstructionAndUpgrade(player);
            AccumulateIncome(player, hours: 9);
        });
        DisableNetworthPopups();

        CheckCityGift();
        CheckConstruction();
        CheckUpgrade();
        CheckIncome();
        CheckMissionReward();
        CheckEnergyInStore();
        AssertAdsReturnNextDay();
    }

    /// <summary>Completes the first mission. The player hasn't collected its reward yet.</summary>
    static void CompleteFirstMission(PlayerData player)
    {
        player.playerMission.chapterOrder = 1;
        player.playerMission.missionOrder = 1;
        player.playerMission.status = MissionStatus.COLLECT_REWARD;
    }

    /// <summary>Starts the construction of the auction house, and an upgrade of the storage. Both take one more hour.</summary>
    static void StartConstructionAndUpgrade(PlayerData player)
    {
        var endTime = GameTimeController.GetServerCurrentTime().AddHours(1);
        var auctionHouse = player.playerCity.buildingsData.First(static building => building.buildingType == BuildingType.AUCTION);
        auctionHouse.cityBuildingStatus = BuildingStatus.BUILDING;
        auctionHouse.level = 1;
        auctionHouse.endDateTime = endTime;

        // the upgrade requires that all ten small steps of the current level are paid
        var storage = player.playerCity.GetBuildingSaveData(BuildingType.DEPOSIT)!;
        storage.minorLevel = 10;
        storage.endDateTime = endTime;
    }

    /// <summary>Lets a house have earned income for some hours, which the player hasn't collected yet.</summary>
    static void AccumulateIncome(PlayerData player, int hours)
    {
        var house = player.playerCity.buildingsData.First(static building => building.buildingType == BuildingType.RENT_HOUSE);
        house.cityBuildingStatus = BuildingStatus.NORMAL;
        house.level = 1;
        house.collectDataStartTime = GameTimeController.GetServerCurrentTime().AddHours(-hours);
    }

    /// <summary>Watches the ad for a gift that lies in the city, and contains one gem.</summary>
    void CheckCityGift()
    {
        // waits until the gift has landed
        RunUntil(() => World.Scenes.Find<RewardedVideoCityObjView>()?.RewardSign is { IsActiveInHierarchy: true });

        // a tap on the gift calls this method, which starts the ad
        var gemsBeforeAd = Player.playerWallet.Gems;
        World.Scenes.Find<RewardedVideoCityObjView>()!.OnInteractableObj();
        WatchAd();
        RunUntil(() => Player.playerWallet.Gems == gemsBeforeAd + 1);
        AssertAdCounted(AdLocationIds.CityGift);
    }

    void CheckConstruction()
    {
        var view = City.GetBuildingViewByType(BuildingType.AUCTION)!;
        SelectBuilding(view);
        CityPages.OpenPage(CityPages.ConstructionTimer);
        CheckAdShortensWork(view, AdLocationIds.HurryConstruction, view.GetSecondsToBuild());
    }

    void CheckUpgrade()
    {
        var view = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        SelectBuilding(view);
        CityPages.OpenPopup(CityPages.UpgradePopup);
        var nextLevel = view.buildingSaveData!.GetBuildingData()!.GetNextLevelBuilding()!.Data;
        CheckAdShortensWork(view, AdLocationIds.HurryUpgrade, nextLevel.secondsToBuild);
    }

    static void SelectBuilding(BuildingView view)
    {
        City.SetSelectedBuilding(view, changeCityStatus: true);
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(view.buildingSaveData);
    }

    /// <summary>Checks that an ad takes off a tenth of the time for a construction or an upgrade. Returns to the city.</summary>
    void CheckAdShortensWork(BuildingView building, string adLocation, int totalSeconds)
    {
        RunSeconds(1);
        var savedSeconds = 0.1 * totalSeconds;
        AssertAdReward(adLocation, measure: GetEndSeconds, change: -savedSeconds, tolerance: 1);
        HelperCity.GoToCityPage();
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunUntil(static () => IsCityIdle);

        double GetEndSeconds() => (building.buildingSaveData!.endDateTime!.Value - DateTime.UnixEpoch).TotalSeconds;
    }

    /// <summary>Collects the income of all buildings together, with an ad.</summary>
    void CheckIncome()
    {
        CityPages.OpenPage(CityPages.CityIncome);
        RunSeconds(1);
        var income = CollectableIncome.CalculateTotal([.. Player.playerCity.GetBuildingsIncomeData()],
            GameData.Get<SettingsSquareStatueScriptable>().Data, GameTimeController.GetServerCurrentTime()).Coins;

        // the ad multiplies the income by a factor that depends on the amount
        var multiplier = GameData.EconomySettings.GetCollectAllRange(income)!.adMultiplier;
        var expectedCoins = income * multiplier;

        // about 2 % more income arrives while the ad is running
        var tolerance = income * 0.02 + 3;
        AssertAdReward(AdLocationIds.CollectAllIncome, measure: static () => Player.playerWallet.Coins, change: expectedCoins, tolerance);
        HelperCity.GoToCityPage();
        RunUntil(static () => IsCityIdle);
    }

    void CheckMissionReward()
    {
        // opens the popup with the player's tasks, and there the tab with the missions
        Press(World.Scenes.Find<HubTasksIconController>()!);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        Press(World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab("IN_MISSIONS")!);

        // the first mission brings 80 coins, and its ad a fifth more
        const int coinsOfMission = 80, coinsOfAd = coinsOfMission / 5;
        AssertAdReward(AdLocationIds.MissionReward, measure: static () => Player.playerWallet.Coins, change: coinsOfMission + coinsOfAd);
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Gets energy twice in the store. The first energy of each day is free, and the second needs an ad.</summary>
    void CheckEnergyInStore()
    {
        const int energyInPack = 5;
        var energyCard = OpenStoreWithEnergyCard();
        var buyButton = energyCard.buyButton;
        var shop = World.Scenes.FindAll<StoreGroup>().Find(group => group.cards.Contains(energyCard))!;
        var freeTag = shop.Tab!.freeTag!;
        Assert.Equal("Free", freeTag.GetInBranch<Text>()!.Content);

        // after the free energy, the button and the shop's tab offer an ad. The tab would also offer the ad for the daily box, so the test hides that one
        var energy = Player.playerWallet.energy;
        Press(buyButton.button);
        RunUntil(() => Player.playerWallet.energy == energy + energyInPack);
        HideAdForDailyBox();
        Assert.Contains("Watch", buyButton.button.textButton!.Content);
        Assert.True(freeTag.IsActiveSelf);
        AssertTagShowsAdIcon();

        // after the ad, the button says when the next one is available
        Press(buyButton.button);
        WatchAd();
        RunUntil(() => Player.playerWallet.energy == energy + 2 * energyInPack);
        HideAdForDailyBox();
        Assert.Contains(HelperConvertAndFormat.GetTextIcon(EnumIcons.TIME), buyButton.button.textButton!.Content);
        Assert.False(freeTag.IsActiveSelf);
        AssertTagShowsAdIcon();
        Assert.False(buyButton.IsInteractable);

        void AssertTagShowsAdIcon() =>
            Assert.Equal(HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH), freeTag.GetInBranch<Text>(withInactive: true)!.Content);
    }

    /// <summary>Opens the store, and returns its card for energy.</summary>
    ProductCard OpenStoreWithEnergyCard()
    {
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", goDirectlyToStore: true));
        RunUntil(() => FindEnergyCard() is not null);
        RunSeconds(2);
        return FindEnergyCard()!;

        ProductCard? FindEnergyCard() => World.Scenes.FindAll<ProductCard>().Find(static card => card.ProductData.gameProductId == "energy_ad");
    }

    /// <summary>Marks the ad for the daily box as watched, because the tab of the shop would otherwise offer this ad. The server doesn't know about this, so
    /// the ad can appear again after the server has counted another one.</summary>
    void HideAdForDailyBox()
    {
        var adState = GameData.AdsState.GetRewardedAdState("free_box")!;
        adState.dailyAmountUsed = 1;
        adState.stock = 0;

        // the next ad must not become available during the test
        var timeAfterTest = GameTimeController.GetServerCurrentTime().AddHours(9);
        adState.resetDateTime = timeAfterTest;
        adState.nextAvailableOn = timeAfterTest;

        // the shop updates its tab within this time
        RunSeconds(1.5f);
    }
}

/// <summary>Watches one rewarded ad at each location on the way to an auction, during it and on the way home.</summary>
public sealed class AdsInAuctionsTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    const int PlayerLevel = 30;

    [Fact]
    public void Rewarded_ads_around_an_auction_grant_the_expected_rewards()
    {
        StartInCity();
        ChangePlayer(static player =>
        {
            player.playerStatus.level = PlayerLevel;
            player.playerWallet.Coins = 1_000_000;
            player.playerWallet.energy = 60;
        });

        CheckAuctionEntry();
        CheckReturnAfterKick();
        CheckTrailerRental();
        CheckSaleOfItems();
        AssertAdsReturnNextDay();
    }

    /// <summary>Enters an auction for half of its energy, because the player watches an ad.</summary>
    void CheckAuctionEntry()
    {
        const string auctionId = "coast_5";
        var pin = GameData.MapPinSettings.GetPinByAuctionId(auctionId)!;
        HelperCore.GoToMap(skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        GameData.MapPins.GetPinOnMap(pin.id)!.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        var price = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!.entrances[0].cost[0].price;
        AssertAdReward(AdLocationIds.AuctionEntryDiscount, measure: static () => Player.playerWallet.energy, change: -price / 2);
    }

    /// <summary>A rival kicks the player out of the auction, and an ad brings the player back.</summary>
    void CheckReturnAfterKick()
    {
        RunUntilBidding();
        Send(new OnBotUsedKick(bidderIndex: 1));
        AssertAdReward("kick_retry_ad", measure: static () => Auction.usedKickRetry ? 1 : 0, change: 1);
    }

    /// <summary>Wins all units, and rents a trailer with space for three more items.</summary>
    void CheckTrailerRental()
    {
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static _ => true);
        RunSeconds(2);
        Send(new TriggerOpenPopup(HaulCarSlotsIAPView.PageName));
        AssertAdReward(AdLocationIds.TrailerRental,
            static () => GameData.Get<RuntimePlayerHaulShopScriptable>().Data.TrailerItemSlotCount, change: 3);
    }

    /// <summary>Sells the items that stay behind. With an ad, the player gets 80 % of their full price for them.</summary>
    void CheckSaleOfItems()
    {
        // at level 1, the game offers this ad even for a few coins
        Player.playerStatus.level = 1;
        PlayUntilPage(AuctionPageNames.HaulChoice);
        var fullPrice = World.Scenes.Find<HaulChoiceView>()!.CalculateBaseValue();
        AssertAdReward(AdLocationIds.HaulSale, measure: static () => Player.playerWallet.Coins, change: fullPrice * 0.8,
            tolerance: 1, isCountedLater: true);
        Player.playerStatus.level = PlayerLevel;

        // returns to the city, because the server only learns of the sale from the report at the end of the auction
        PlayUntilBackInCity();
        AssertAdCounted(AdLocationIds.HaulSale);
        Assert.Equal(ServerPlayer.playerWallet.Coins, Player.playerWallet.Coins);
    }
}
