using Tests.Game.Auction;
using Tests.Game.Workshops;
using Vantor.Assemble;

namespace Tests.Game.Purchases;

/// <summary>Watches one rewarded ad at each location in the workshops that offers any.</summary>
public sealed class AdsInWorkshopsTests : WorkshopJourneyTest
{
    static double ToMinutes(DateTime? time) => ((time ?? GameTimeController.GetServerCurrentTime()) - DateTime.UnixEpoch).TotalMinutes;

    /// <summary>Returns the time at which a machine finishes, in minutes. Machines that have already finished count as finishing now.</summary>
    static double GetEndMinutes(TimerUI timer) => ToMinutes(timer.GetEndDateTime());

    /// <param name="savedFraction">The share of the total time by which an ad shortens the wait, or null if it is always half an hour.</param>
    void CheckWorkshopAds<TMachine, TSlot>(WorkshopMenu<TMachine, TSlot> menu, BuildingType type, double? savedFraction = null)
        where TMachine : WorkshopSlotController, new() where TSlot : WorkshopSlotData, new()
    {
        var machine = menu.Machines[0];
        if (machine.machine.State != WorkshopMachineState.Working)
            PutFirstItemIntoMachine(menu.inventory, machine,
                savedFraction is null ? Rarity.COMMON : Rarity.RARE); // the wait must be long enough for an ad that takes off a share of it
        RunSeconds(1);
        var savedMinutes = savedFraction * machine.timerUI.totalTime!.Value.TotalMinutes ?? 30;
        AssertAdReward(AdLocationIds.GetHurryUpId(type),
            () => GetEndMinutes(machine.timerUI), -Math.Min(savedMinutes, GetEndMinutes(machine.timerUI) - ToMinutes(null)), 0.5);
        AssertAdReward(AdLocationIds.GetSlotRentalId(type), () => menu.Machines.Count, 1);
    }

    [Fact]
    public void Rewarded_ads_in_the_workshops_grant_the_expected_rewards()
    {
        CheckWorkshopAds(StartInWorkshop<CleaningController>(BuildingType.CLEANING), BuildingType.CLEANING);
        LeaveWorkshop();
        CheckWorkshopAds(EnterWorkshop<CollegeController>(BuildingType.COLLEGE), BuildingType.COLLEGE);
        LeaveWorkshop();

        var repairs = EnterWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        Press(repairs.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        AssertAdReward(AdLocationIds.BetterRepairChance, static () => StoredItems.Count, -1);
        CheckWorkshopAds(repairs, BuildingType.REPAIRSHOP);
        LeaveWorkshop();

        var yard = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        CheckWorkshopAds(yard, BuildingType.DISMANTLE, 0.3);
        Press(yard.tabGroup.GetTab($"{DismantleTab.FRAME}")!.Object.Get<Button>()!);
        RunSteps(80);
        var crane = yard.dismantleFrameMenu;
        Press(crane.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(() => crane.mainPanel.IsActiveInHierarchy);
        AssertAdReward(AdLocationIds.HurryFrameDismantling, () => GetEndMinutes(crane.runningTimer), -15);
        LeaveWorkshop();
        AssertAdsReturnNextDay();
    }
}

/// <summary>Watches one rewarded ad at each location in the pawnshop and the assembly hall that offers any.</summary>
public sealed class AdsInShopsTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    [Fact]
    public void Rewarded_ads_in_pawnshop_and_assembly_hall_grant_the_expected_rewards()
    {
        var shop = StartInWorkshop<PawnshopBuildingMenu>(BuildingType.PAWNSHOP);
        World.Scenes.Find<ManagerController>()!.popUpManager.ClosePopUp();
        RunSeconds(1);

        // waits until no other buyer is due within the next 50 seconds, because the test counts the buyers
        RunUntil(() => shop.GetSlots().TrueForAll(static slot => slot.GetOfferData() is not { HasBuyer: false, endTime: { } comes }
            || comes > GameTimeController.GetServerCurrentTime().AddSeconds(50)));
        AssertAdReward(AdLocationIds.NextBuyer, () => shop.GetSlots().Count(static slot => slot.GetOfferData() is { HasBuyer: true }), 1);
        AssertAdReward(AdLocationIds.GetSlotRentalId(BuildingType.PAWNSHOP), () => shop.GetSlots().Count, 1);
        shop.GetSlots()[0].onClickRemove.Invoke();
        AssertAdReward(AdLocationIds.TakeItemBack, static () => StoredItems.Count, 1);
        LeaveWorkshop();

        var hall = EnterWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        hall.SelectSlot(hall.RuntimeAssembleData.slots!.FindIndex(static slot => slot.HasItem()));
        RunSeconds(2);
        AssertAdReward(AdLocationIds.HurryAssembly, () => (hall.CurrentSlot!.assembleEndTime!.Value - DateTime.UnixEpoch).TotalMinutes, -54, 0.05);
        hall.Close();
        RunSeconds(1.5f);
        LeaveWorkshop();
        AssertAdsReturnNextDay();
    }
}

/// <summary>Watches one rewarded ad at each location in the city and in the store that offers any.</summary>
public sealed class AdsInCityTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void Rewarded_ads_in_city_and_store_grant_the_expected_rewards()
    {
        StartInCityWith(static state =>
        {
            state.playerWallet.energy = 20;
            state.playerMission.chapterOrder = 1;
            state.playerMission.missionOrder = 1;
            state.playerMission.status = MissionStatus.COLLECT_REWARD;
            var now = GameTimeController.GetServerCurrentTime();
            var site = state.playerCity.buildingsData.First(static building => building.buildingType == BuildingType.AUCTION);
            var depot = state.playerCity.GetBuildingSaveData(BuildingType.DEPOSIT)!;
            (site.cityBuildingStatus, site.level, site.endDateTime) = (BuildingStatus.BUILDING, 1, now.AddHours(1));
            var house = state.playerCity.buildingsData.First(static building => building.buildingType == BuildingType.RENT_HOUSE);
            (house.cityBuildingStatus, house.level, house.collectDataStartTime) = (BuildingStatus.NORMAL, 1, now.AddHours(-9));
            (depot.minorLevel, depot.endDateTime) = (10, now.AddHours(1));
        });
        DisableNetworthPopups();
        RunUntil(() => World.Scenes.Find<RewardedVideoCityObjView>() is not null);
        RunSeconds(1);
        var gems = Player.playerWallet.Gems;
        World.Scenes.Find<RewardedVideoCityObjView>()!.OnInteractableObj();
        WatchAd();
        RunUntil(() => Player.playerWallet.Gems == gems + 1);
        AssertAdCounted(AdLocationIds.CityGift);

        foreach (var (type, location, open, secondsOf) in ((BuildingType, string, Action, Func<BuildingView, int>)[])
        [
            (BuildingType.AUCTION, AdLocationIds.HurryConstruction,
                static () => CityPages.OpenPage(CityPages.ConstructionTimer), static view => view.GetSecondsToBuild()),
            (BuildingType.DEPOSIT, AdLocationIds.HurryUpgrade, static () => CityPages.OpenPopup(CityPages.UpgradePopup),
                static view => view.buildingSaveData!.GetBuildingData()!.GetNextLevelBuilding()!.Data.secondsToBuild),
        ])
        {
            var view = City.GetBuildingViewByType(type)!;
            City.SetSelectedBuilding(view, true);
            GameData.UpgradingBuilding.SetSelectedSaveBuilding(view.buildingSaveData);
            open();
            RunSeconds(1);
            AssertAdReward(location, () => (view.buildingSaveData!.endDateTime!.Value - DateTime.UnixEpoch).TotalSeconds, -0.1 * secondsOf(view), 1);
            HelperCity.GoToCityPage();
            Send(new TriggerClosePopup(closeAllPopups: true));
            RunUntil(static () => IsCityIdle);
        }
        CityPages.OpenPage(CityPages.CityIncome);
        RunSeconds(1);

        // allows a difference from the calculated income, because more income arrives while the ad is running
        var income = CollectableIncome.CalculateTotal([.. Player.playerCity.GetBuildingsIncomeData()],
            GameData.Get<SettingsSquareStatueScriptable>().Data, GameTimeController.GetServerCurrentTime()).Coins;
        AssertAdReward(AdLocationIds.CollectAllIncome, static () => Player.playerWallet.Coins,
            income * GameData.EconomySettings.GetCollectAllRange(income)!.adMultiplier, income * 0.02 + 3);
        HelperCity.GoToCityPage();
        RunUntil(static () => IsCityIdle);

        Press(World.Scenes.Find<HubTasksIconController>()!);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        Press(World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab("IN_MISSIONS")!);
        AssertAdReward(AdLocationIds.MissionReward, static () => Player.playerWallet.Coins, 96);
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunUntil(static () => IsCityIdle);

        // opens the store, where the first energy of each day is free and later energy needs an ad
        Send(new TriggerBuyMoreStore("", "", "", goDirectlyToStore: true));
        RunUntil(() => World.Scenes.FindAll<ProductCard>().Exists(static card => card.ProductData.gameProductId == "energy_ad"));
        RunSeconds(2);
        var free = World.Scenes.FindAll<ProductCard>().Find(static card => card.ProductData.gameProductId == "energy_ad")!;
        var energy = Player.playerWallet.energy;
        var plays = GameData.AdsState;
        var tag = World.Scenes.FindAll<StoreGroup>().Find(group => group.cards.Contains(free))!.Tab!.freeTag!;
        Assert.Equal("Free", tag.GetInBranch<Text>()!.Content);
        for (var time = 1; time <= 2; time++)
        {
            Press(free.buyButton.button);
            if (time > 1)
                WatchAd();
            RunUntil(() => Player.playerWallet.energy == energy + 5 * time);

            // marks the ad for the daily box as already watched
            var box = plays.GetRewardedAdState("free_box")!;
            var end = GameTimeController.GetServerCurrentTime().AddHours(9);
            box.dailyAmountUsed = 1;
            box.stock = 0;
            box.resetDateTime = end;
            box.nextAvailableOn = end;
            RunSeconds(1.5f);

            // the button must now say that an ad is needed, or when the next ad is available
            Assert.Contains(time == 1 ? "Watch" : HelperConvertAndFormat.GetTextIcon(EnumIcons.TIME), free.buyButton.button.textButton!.Content);
            Assert.Equal(time == 1, tag.IsActiveSelf);
            Assert.Equal(HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH), tag.GetInBranch<Text>(withInactive: true)!.Content);
        }

        Assert.False(free.buyButton.IsInteractable);
        AssertAdsReturnNextDay();
    }
}

/// <summary>Watches one rewarded ad at each location on the way to an auction, during it and on the way home.</summary>
public sealed class AdsInAuctionsTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void Rewarded_ads_around_an_auction_grant_the_expected_rewards()
    {
        StartInCity();
        ChangePlayer(static state => (state.playerStatus.level, state.playerWallet.Coins, state.playerWallet.energy) = (30, 1_000_000, 60));
        var pin = GameData.MapPinSettings.GetPinByAuctionId("coast_5")!;
        HelperCore.GoToMap(skipsAnimation: true);
        WaitForPage(MapPageNames.Map);
        GameData.MapPins.GetPinOnMap(pin.id)!.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        var price = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById("coast_5")!.entrances[0].cost[0].price;
        AssertAdReward(AdLocationIds.AuctionEntryDiscount, static () => Player.playerWallet.energy, -price / 2);

        RunUntilBidding();
        Send(new OnBotUsedKick(1));
        AssertAdReward("kick_retry_ad", static () => Auction.usedKickRetry ? 1 : 0, 1);

        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static _ => true);
        RunSeconds(2);
        Send(new TriggerOpenPopup(HaulCarSlotsIAPView.PageName));
        AssertAdReward(AdLocationIds.CarBucketRental, static () => GameData.Get<RuntimePlayerHaulShopScriptable>().Data.TrailerItemSlotCount, 3);

        // sets the player to level 1, at which the ad is offered even for a few coins
        Player.playerStatus.level = 1;
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.HaulChoice, static _ => false);
        var baseValue = World.Scenes.Find<HaulChoiceView>()!.CalculateBaseValue();
        AssertAdReward(AdLocationIds.HaulSale, static () => Player.playerWallet.Coins, baseValue * 0.8, 1, isCountedLater: true);
        Player.playerStatus.level = 30;

        // returns to the city, because the server only learns of the sale from the report at the end of the auction
        PlayUntil(static () => IsBackInCity, static _ => false);
        AssertAdCounted(AdLocationIds.HaulSale);
        Assert.Equal(ServerPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        AssertAdsReturnNextDay();
    }
}
