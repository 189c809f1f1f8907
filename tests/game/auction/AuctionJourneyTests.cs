namespace Tests.Game.Auction;

/// <summary>Tests whole auctions, from the city and back, with a failing connection or a restart of the game in between.</summary>
public sealed class AuctionJourneyTests : AuctionGameTest
{
    /// <summary>How many items the first car can carry.</summary>
    const int FirstCarSlots = 6;

    static List<string> StoredItemIds => Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId);

    /// <summary>
    /// Returns what the player has paid for the won units of this auction. The wallet counts it as a negative amount until the server knows of it.
    /// </summary>
    static int GetPriceOfWonUnits() => -Player.playerWallet.tempSC;

    /// <summary>Lets the server receive the report of the auction, but loses all responses, until the game gives up repeating the report.</summary>
    void LoseResponsesToReport() => FailNextRequests(12);

    /// <summary>Returns a list to which all sounds are added that the game plays from now on.</summary>
    static List<SoundName> RecordSounds()
    {
        var sounds = new List<SoundName>();
        EventManager.Instance.AddListener<TriggerAudio>(sound => sounds.Add(sound.data.audioClip));
        return sounds;
    }

    /// <summary>Buys a product, and pays with the practice card.</summary>
    void BuyProduct(string productId)
    {
        var buying = IAPController.Instance.InitiatePurchase(productId);
        PayWithPracticeCard();
        WaitForTask(buying);
    }

    [Fact]
    public void Auction_continues_after_16_minutes_in_the_background()
    {
        StartInCity();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Auction);
        var auction = World.Scenes.Find<AuctionGenerator>()!;

        // in the city, the game would restart after 15 minutes
        World.SetFocus(false);
        Clock.Advance(TimeSpan.FromMinutes(16));
        World.SetFocus(true);
        RunSeconds(4);

        // the auction must still be the same one, because the game hasn't restarted
        Assert.Same(auction, World.Scenes.Find<AuctionGenerator>());
    }

    [Fact]
    public void Delayed_store_purchase_is_delivered_only_after_the_auction()
    {
        StartInCityWith(static state => state.playerWallet.energy = 100);

        // buys a product in the city; the payment is only confirmed a minute later
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        BuyProduct("starter_bundle");

        // the player is in an auction when the payment is confirmed, so the product must not be delivered yet
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Auction);
        RunSeconds(90);
        Assert.True(Auction.hasEntered);
        Assert.Equal(0, Player.playerStoreData.GetAmountPurchased("starter_bundle"));

        // the product must arrive when the player has left the auction
        PlayUntil(static () => Player.playerStoreData.GetAmountPurchased("starter_bundle") == 1);
        Assert.False(Auction.hasEntered);

        // a restart with the delivered product must lead to the city, too
        ReopenGame();
        RunUntilCityIsIdle();
    }

    [Fact]
    public void Items_and_coins_after_an_auction_are_correct_and_survive_a_restart()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var coinsBefore = Player.playerWallet.Coins;
        var itemCountBefore = StoredItemCount;
        var levelBefore = Player.playerStatus.level;
        var playedSounds = RecordSounds();

        // wins the first unit, and leaves the second to the rivals
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Results, wantsUnit: static unit => unit == 0);
        var wonUnit = Auction.auctionUnitModels[0];
        var lostUnit = Auction.auctionUnitModels[1];
        Assert.True(wonUnit.IsOwnedByPlayer());
        Assert.False(lostUnit.IsOwnedByPlayer());
        AssertDoorAndAuctioneerWereHeard(playedSounds);

        // the player must bring home as many of the won items as the car can carry
        PlayUntilBackInCity();
        var itemsBroughtHome = Player.playerInventory.itemsData[itemCountBefore..];
        Assert.Equal(Math.Min(FirstCarSlots, wonUnit.GetItems().Count), itemsBroughtHome.Count);

        // the items that didn't fit on the car are sold
        var salePrice = GetSalePriceOfOtherItems(wonUnit, itemsBroughtHome);
        var levelRewardCoins = GetLevelRewardCoins(levelBefore, Player.playerStatus.level);
        var expectedCoins = coinsBefore - wonUnit.GetPaidValue() + salePrice + levelRewardCoins;
        Assert.Equal(expectedCoins, Player.playerWallet.Coins);

        // a restart must change neither the coins nor the number of items
        ReopenGame();
        RunUntilCityIsIdle();
        Assert.Equal(expectedCoins, Player.playerWallet.Coins);
        Assert.Equal(itemCountBefore + itemsBroughtHome.Count, StoredItemCount);
    }

    static void AssertDoorAndAuctioneerWereHeard(List<SoundName> playedSounds)
    {
        SoundName[] expectedSounds = ["gate_open", AudioList.AUCTION_START, AudioList.AUCTIONEER_OPENED,
            AudioList.AUCTIONEER_ONCE, AudioList.AUCTIONEER_TWICE, "auction_end"];
        Assert.Empty(expectedSounds.Except(playedSounds));
    }

    /// <summary>Returns how many coins the player gets for the items of a unit that stay behind.</summary>
    static int GetSalePriceOfOtherItems(GameplayUnitModel unit, List<RuntimeItemData> itemsBroughtHome)
    {
        var valueLeftBehind = unit.GetItems().Where(item => !itemsBroughtHome.Exists(ownItem => ownItem.playerItemId == item.playerItemId))
            .Sum(static item => item.price);
        return LeftoverItemSaleCalculator.GetSalePrice(valueLeftBehind, GameData.Get<SettingsHaulScriptable>().Data.normalProfit);
    }

    /// <summary>Returns how many coins a player gets for the levels that were reached after the old level.</summary>
    static int GetLevelRewardCoins(int oldLevel, int newLevel)
    {
        var levelSettings = GameData.Get<SettingsPlayerLevelScriptable>().Data;
        return Enumerable.Range(oldLevel + 1, newLevel - oldLevel)
            .SelectMany(levelSettings.GetRewards)
            .Where(static reward => reward.rewardSubType == CurrencyType.SC)
            .Sum(static reward => reward.value);
    }

    [Fact]
    public void Pressing_Enter_repeatedly_after_an_auction_stops_at_the_haul_confirmation()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Results, wantsUnit: static unit => unit == 0);

        // the Enter key must lead to the question whether to leave items behind, but must not answer this question
        for (var times = 0; times < 30; times++)
            Press(Key.Enter, stepsAfterwards: 12);
        Assert.Equal(AuctionPageNames.Haul, Pages.currentPage);
        Assert.Equal("IN_HAUL_CONFIRMATION", Pages.GetCurrentPopup());

        // after the confirmation, the player must still be able to return to the car
        Press(FindButton("confirm")!);
        RunUntil(static () => Pages.currentPage == AuctionPageNames.HaulChoice);
        RunSeconds(1);
        GoBack();
        Assert.Equal(AuctionPageNames.Haul, Pages.currentPage);
    }

    [Fact]
    public void Restart_during_an_auction_delivers_won_items_and_charges_for_them_once()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // enters a new auction for each of these pages, and restarts the game there
        string[] pagesToQuit = [AuctionPageNames.CameraAnimation, AuctionPageNames.Inspect,
            AuctionPageNames.Auction, AuctionPageNames.Results, AuctionPageNames.Haul];
        foreach (var pageToQuit in pagesToQuit)
        {
            var coinsBefore = ServerPlayer.playerWallet.Coins;
            EnterAuction();
            PlayUntilPage(pageToQuit, wantsUnit: static unit => unit == 0);
            RestartAndCheckWonItems(coinsWithoutWonUnits: coinsBefore);
        }

        // restarts the game while the player loads the car, just after buying another slot for it
        var coinsBeforeLastAuction = ServerPlayer.playerWallet.Coins;
        EnterAuction();
        PlayUntil(static () => GameData.Haul.carItems.Count == 2, wantsUnit: static _ => true);
        var slotPrice = BuyCarSlot();
        RestartAndCheckWonItems(coinsWithoutWonUnits: coinsBeforeLastAuction - slotPrice);
    }

    /// <summary>Buys a slot for the car, and returns its price.</summary>
    int BuyCarSlot()
    {
        var coinsBefore = Player.playerWallet.Coins;
        var shop = GameData.Get<RuntimePlayerHaulShopScriptable>().Data;
        WaitForTask(shop.PurchaseHaulCarSlot(shop.GetCarSelected()!));
        RunSteps(2);
        return coinsBefore - Player.playerWallet.Coins;
    }

    /// <summary>Restarts the game during an auction. The player must then receive the items won so far, and must have paid for them once.</summary>
    /// <param name="coinsWithoutWonUnits">The coins that the player would have if no unit had been won in this auction.</param>
    void RestartAndCheckWonItems(int coinsWithoutWonUnits)
    {
        var hasWonItems = GameData.Haul.allItems.Count > 0;
        AssertReportIsStoredButNotSent(hasWonItems);

        var itemIdsBefore = StoredItemIds;
        var expectedItemIds = GetIdsOfItemsToTakeHome();
        Assert.Equal(hasWonItems, expectedItemIds.Count > 0);
        var coinsAfterPaying = coinsWithoutWonUnits - GetPriceOfWonUnits();
        var maxExtraCoins = hasWonItems ? GetMaxCoinsForSaleAndLevels(expectedItemIds) : 0;

        RestartAndReturnToCity(hasWonItems);
        Assert.False(Auction.hasUnreadItemArrival);

        var receivedItemIds = StoredItemIds.Except(itemIdsBefore);
        Assert.Equal(expectedItemIds.Order(), receivedItemIds.Order());
        Assert.InRange(Player.playerWallet.Coins, coinsAfterPaying, coinsAfterPaying + maxExtraCoins);
        Assert.Equal(Player.playerWallet.Coins, ServerPlayer.playerWallet.Coins);
    }

    /// <summary>Returns the most coins that the player can get when the items left behind are sold, and when the auction leads to new levels.</summary>
    static int GetMaxCoinsForSaleAndLevels(List<string> idsOfItemsToTakeHome)
    {
        const int maxLevelRewardCoins = 5000;
        var itemsLeftBehind = GameData.Haul.allItems.Where(item => !idsOfItemsToTakeHome.Contains(item.playerItemId));
        return itemsLeftBehind.Sum(static item => item.price) + maxLevelRewardCoins;
    }

    /// <summary>Restarts the game during an auction, and waits until the player is in the city and the server has received the report.</summary>
    void RestartAndReturnToCity(bool hasWonItems)
    {
        ReopenGame();
        RunUntilCityLoaded();

        // a player who hasn't won anything learns from a popup that the auction has ended
        if (!hasWonItems)
            RunUntil(static () => Pages.GetCurrentPopup() == "IN_AUCTION_LEFT");
        PlayUntil(static () => IsBackInCity && !AuctionReportSender.HasUnsentReport);
    }

    /// <summary>Checks that the game has stored a report about the won items, but doesn't send it yet, because it ends the auction on the server.</summary>
    static void AssertReportIsStoredButNotSent(bool hasWonItems)
    {
        Assert.Equal(hasWonItems, AuctionReportSender.HasUnsentReport);
        Assert.Null(AuctionReportSender.CreateUnsentReportRequest());
    }

    /// <summary>Returns the ids of the items that come home if the player quits now. Those on the car must come before all others.</summary>
    static List<string> GetIdsOfItemsToTakeHome()
    {
        var itemIds = GameData.Haul.GetItemsToTakeHome().Select(static item => item.playerItemId).ToList();
        var loadedItemIds = GameData.Haul.carItems.ConvertAll(static item => item.playerItemId);
        Assert.Equal(loadedItemIds, itemIds.Take(loadedItemIds.Count));
        return itemIds;
    }

    [Fact]
    public void Auction_report_that_is_sent_again_after_a_restart_counts_only_once()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var itemCountBefore = StoredItemCount;
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static unit => unit == 0);

        // the server receives the report, but the game doesn't learn of it
        LoseResponsesToReport();
        PlayUntil(static () => Pages.currentPage == CityPages.Main && !Auction.isLeavingAuction);
        var freeStorageSlots = Player.playerInventory.GetEmptySpaces();

        // after a restart, the game sends the report again
        ReopenGame();
        RunUntilCityLoaded();
        PlayUntilBackInCity();
        RunUntil(static () => !AuctionReportSender.HasUnsentReport);
        RunSteps(200);

        // the won items must be in the storage only once
        AssertSameCoinsAndItemsOnServer();
        Assert.Equal(freeStorageSlots, ServerPlayer.playerInventory.GetEmptySpaces());
        Assert.Equal(freeStorageSlots, Player.playerInventory.GetEmptySpaces());
        Assert.InRange(StoredItemCount, itemCountBefore + 1, itemCountBefore + FirstCarSlots);

        AssertNextAuctionOpensWithSingleRequest();
    }

    void AssertNextAuctionOpensWithSingleRequest()
    {
        EnterAuction();
        PlayUntilBackInCity();
        var requestsSinceReport = Proxy.ReceivedRequests.SkipWhile(static request => !request.Contains("auction/finish"));
        Assert.Single(requestsSinceReport, static request => request.Contains("auction/get-info"));
    }

    [Fact]
    public void Won_items_arrive_automatically_when_the_connection_returns()
    {
        expectsErrors = true;
        StartInCity();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static unit => unit == 0);

        // interrupts the connection for so long that the game can report the won items neither after the auction nor from the city
        FailNextRequests(60);
        PlayUntilBackInCity();
        RunSeconds(20);
        Assert.True(AuctionReportSender.HasUnsentReport);

        // restores the connection; a popup must then tell the player that the items have arrived
        Proxy.NextFaults.Clear();
        RunUntil(static () => Pages.GetCurrentPopup() == "IN_AUCTION_SETTLED");
        Assert.Equal(ServerPlayer.playerInventory.itemsData.Count, StoredItemCount);
    }

    /// <param name="quitsGame">True if the player quits the game before the results appear, false if the connection fails at that moment.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Experience_from_an_auction_without_wins_survives_a_restart_or_connection_failure(bool quitsGame)
    {
        StartInCity();
        var experienceBefore = ServerPlayer.playerStatus.experience;
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Results, wantsUnit: static _ => false);

        // in both cases, the game can't report the result at once
        if (quitsGame)
        {
            ReopenGame();
            RunUntilCityLoaded();
        }
        else
            LoseResponsesToReport();

        // no popup may speak of a problem, because the player hasn't lost anything
        PlayUntil(static () =>
        {
            string[] problemPopups = ["IN_AUCTION_LEFT", "IN_AUCTION_SETTLED", "IN_AUCTION_UNSETTLED"];
            Assert.DoesNotContain(Pages.GetCurrentPopup(), problemPopups);
            return IsBackInCity && !AuctionReportSender.HasUnsentReport;
        });

        // the player gets experience for taking part
        Assert.NotEqual(experienceBefore, ServerPlayer.playerStatus.experience);
    }

    [Fact]
    public void Full_storage_can_be_upgraded_from_the_haul_page()
    {
        // at this level, the player may upgrade the storage
        StartInCityWith(static state => state.playerStatus.level = 5);
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static _ => true);

        // buys another slot for the full storage
        var originalSlotCount = Player.playerInventory.itemsLimitCount;
        LoadCarUntilStorageIsFull();
        AssertUpgradeButtonOffersStorage();
        BuyStorageSlot(expectedSlotCount: originalSlotCount + 1);

        // before the car leaves, the player must also be able to buy slots for it, and the next level of the storage
        BuyTwoCarSlots();
        UpgradeStorageWithGems();
        PlayUntilBackInCity();
        AssertSameCoinsAndItemsOnServer();
    }

    /// <summary>Leaves only two free slots in the storage, and loads the car. It must then take only two items, although it has more slots.</summary>
    void LoadCarUntilStorageIsFull()
    {
        Player.playerInventory.itemsLimitCount = StoredItemCount + 2;
        PlayUntil(static () => GameData.Haul.carItems.Count == 2);
        Assert.Equal(GameData.Haul.carItems, GameData.Haul.GetItemsToTakeHome());
        Assert.Equal(StringTables.Get(TextTables.Haul, "storage_is_full"), World.Scenes.Find<HaulView>()!.capacityWarningText.Content);
    }

    /// <summary>Checks that the upgrade button sells slots for the storage, because more slots on the car don't help when the storage is full.</summary>
    void AssertUpgradeButtonOffersStorage()
    {
        // the button gets its new text with this event
        Send(new OnPlayerDataChanged());
        var upgradeButton = World.Scenes.Find<HaulView>()!.upgradeButton;
        Assert.Equal(StringTables.Get(TextTables.Haul, "more_storage"), upgradeButton.Get<ButtonUI>()!.textButton!.Content);

        // the button is still hidden, because this player doesn't have the building that sells cars
        upgradeButton.SetActive(true);
        RunSteps(10);
        Press(upgradeButton.Get<Button>()!);
        Assert.Equal(CityPages.UpgradePopup, Pages.GetCurrentPopup());
        RunSeconds(1);
        GoBack();
    }

    /// <summary>Taps an item that no longer fits into the storage. This must open the upgrade of the storage, where the player buys a slot.</summary>
    void BuyStorageSlot(int expectedSlotCount)
    {
        var itemCells = World.Scenes.Find<HaulView>()!.GetCells()!;
        var itemThatDoesNotFit = itemCells.Find(static cell => !GameData.Haul.IsItemOnCar(cell.runtimeItemData!))!;
        Press(itemThatDoesNotFit);
        Assert.Equal(CityPages.UpgradePopup, Pages.GetCurrentPopup());
        RunSeconds(1);

        // this button buys all small upgrades up to the next slot
        Press(World.Scenes.Find<UpgradeBuildingView>()!.minorUpgradeView.upgradeUntilSlotBt);
        RunUntil(() => Player.playerInventory.itemsLimitCount == expectedSlotCount);
        RunSeconds(1);

        // the page below the popup must show the new number of slots
        var storageText = World.Scenes.Find<HaulView>()!.itemValue.valueText.Content;
        Assert.Contains($"{expectedSlotCount}", storageText);
        GoBack();
    }

    /// <summary>Starts the upgrade of the storage to its next level for gems. It must cost no coins, because the player needs them for the won units.</summary>
    void UpgradeStorageWithGems()
    {
        var priceOfWonUnits = GetPriceOfWonUnits();
        PrepareStorageUpgradeOnServer(coins: priceOfWonUnits, gems: 1000);

        // the server ignores this value, because it calculates the price itself
        const int shownPriceInGems = 0;
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(FindStorageBuilding(Player), upgradeWithoutFeedback: true);
        Send(new TriggerUpgradeBuilding(boughtHc: true, boughtHcValue: shownPriceInGems));

        // an upgrade that has begun has an end time
        RunUntil(() => FindStorageBuilding(Player).endDateTime is not null);
        Assert.Equal(priceOfWonUnits, ServerPlayer.playerWallet.Coins);
    }

    /// <summary>Sets the player's balance, and completes the small upgrades of the storage, without which it can't reach the next level.</summary>
    void PrepareStorageUpgradeOnServer(int coins, int gems) => ChangePlayer(serverPlayer =>
    {
        serverPlayer.playerWallet.Coins = coins;
        serverPlayer.playerWallet.Gems = gems;
        FindStorageBuilding(serverPlayer).minorLevel = 10;
    }, alsoInGame: false);

    static BuildingSaveData FindStorageBuilding(PlayerData player) =>
        player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.DEPOSIT)!;

    /// <summary>Buys two slots for the car, one after the other.</summary>
    void BuyTwoCarSlots()
    {
        var slotCountBefore = GetCarSlotCount();
        Send(new TriggerOpenPopup(HaulCarUpgradePopup.PageName));
        RunSeconds(1.5f);
        Press(World.Scenes.Find<HaulCarUpgradePopup>()!.upgradeButton);
        WaitForNewSlots(1);

        // the popup that shows the new slot also has a button that buys the next one
        var buyNextSlotButton = World.Scenes.Find<HaulCarIncreasedPopup>()!.nextButton;
        Press(buyNextSlotButton);
        WaitForNewSlots(2);
        GoBack();

        static int GetCarSlotCount() => GameData.Get<RuntimePlayerHaulShopScriptable>().Data.GetCarSelected()!.slots;

        void WaitForNewSlots(int count)
        {
            RunUntil(() => GetCarSlotCount() == slotCountBefore + count && Pages.IsTopPopup(HaulCarIncreasedPopup.PageName));
            RunSeconds(1.5f);
        }
    }

    [Fact]
    public void Larger_truck_bought_during_the_haul_can_be_loaded_immediately()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 16;
            state.playerWallet.Coins = 1_000_000;
            state.playerWallet.energy = 100;
            state.playerInventory.itemsLimitCount = 60;
        });

        // stays away for three weeks, after which the practice card has enough money for the truck
        SpendTimeInBackground(TimeSpan.FromDays(21));
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);

        // wins all units, so that the items don't fit on the old car
        PreventKicks();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul && !GameData.Haul.HasSpaceOnCar, wantsUnit: static _ => true);

        // buys the truck in the store, and returns to the page where the car is loaded
        Send(new TriggerChangePage(StorePageNames.Store));
        RunSeconds(1);
        BuyProduct("monster_truck");
        Send(new TriggerChangePage(AuctionPageNames.Haul));

        // all items must fit on the truck, which gets their boxes one after the other as soon as it stands
        PlayUntil(static () => GameData.Haul.carItems.Count == GameData.Haul.allItems.Count);
        RunSeconds(HaulCarModel.DriveInSeconds + 2);
        AssertTruckShowsBoxes(GameData.Haul.allItems.Count);

        // the player must own all loaded items afterwards
        var loadedItemIds = GameData.Haul.carItems.ConvertAll(static item => item.playerItemId);
        PlayUntilBackInCity();
        var ownedItemIds = ServerPlayer.playerInventory.itemsData.Select(static item => item.playerItemId);
        Assert.Empty(loadedItemIds.Except(ownedItemIds));
    }

    void AssertTruckShowsBoxes(int expectedCount)
    {
        // the first model is the truck, and the others are the boxes on it
        var models = World.Scenes.Find<AnimatedHaulCarView>()!.carParent.GetAllInBranch<ModelView>();
        var boxCount = models.Count - 1;
        Assert.Equal("monster_truck_haul", models[0].ModelName);
        Assert.Equal(expectedCount, boxCount);
    }

    [Fact]
    public void Rented_trailer_stays_behind_the_haul_car_until_it_has_left()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static unit => unit == 0);

        // rents a trailer, loads all items, and lets the car leave
        var shop = GameData.Get<RuntimePlayerHaulShopScriptable>().Data;
        WaitForTask(shop.RentCarBucket());
        PlayUntil(static () => GameData.Haul.carItems.Count == GameData.Haul.allItems.Count);
        World.Scenes.Find<HaulController>()!.FinishHaul();

        // the rental already ends while the car is leaving, but the trailer must still be visible
        RunUntil(() => shop.rentalCarBucketUses == 0);
        RunSteps(5);
        Assert.Contains(World.Scenes.FindAll<ModelView>(), static model => model.ModelName == "car_trailer");
    }

    [Fact]
    public void Auction_unknown_to_the_server_shows_a_popup_and_restores_the_coins()
    {
        expectsErrors = true;
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Results, wantsUnit: static _ => true);

        // requests another auction, as a second device with the same account would do
        var mapPinId = GameData.MapPinSettings.GetPinByAuctionId("coast_1")!.id;
        WaitForTask(AuctionRequests.GetAuction("coast_1", mapPinId, TutorialStageType.None, hasDiscount: false, paymentCurrency: ""));

        // the server no longer knows the first auction, so it refuses the report about it; a popup must tell the player
        PlayUntil(static () => Pages.GetCurrentPopup() == "IN_AUCTION_UNKNOWN");

        // the player must have the same coins and items as on the server, where nothing was paid for the units
        PlayUntilBackInCity();
        Assert.False(AuctionReportSender.HasUnsentReport);
        AssertSameCoinsAndItemsOnServer();
    }

    /// <summary>The second attempt to enter is free. The third one costs energy again.</summary>
    /// <param name="failures">How many attempts fail before the player gets into the auction.</param>
    /// <param name="paidEntries">For how many attempts the player pays.</param>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 2)]
    public void Player_can_retry_once_for_free_if_an_auction_fails_to_open(int failures, int paidEntries)
    {
        expectsErrors = true;
        StartInCity();
        GiveMoneyAndEnergy();
        var energyBefore = ServerPlayer.playerWallet.energy;
        for (var attempt = 0; attempt < failures; attempt++)
            FailToEnterAuction();

        // the next attempt must be free only after the first failure
        var hasFreeEntry = AuctionRequests.HasUnusedPaidEntry(Player.playerGameplayData.GetAuctionData("coast_1"));
        Assert.Equal(failures == 1, hasFreeEntry);
        EnterAuction();
        Assert.Equal(energyBefore - EntryEnergy * paidEntries, ServerPlayer.playerWallet.energy);
    }

    /// <summary>Tries to enter an auction that can't open, and returns to the city.</summary>
    void FailToEnterAuction()
    {
        // the auction can't open with an item that is null
        Auction.forcedItems.Add(null!);
        RequestAuctionEntry("coast_1");
        WaitForPopup("IN_AUCTION_NOT_ENTERED");
        Auction.forcedItems.Clear();

        // closes the popup, and leaves the map
        GoBack();
        Send(new TriggerMapGoToCity());
        RunUntil(static () => IsBackInCity);
    }

    [Fact]
    public void Bidding_pauses_while_the_quit_question_or_the_settings_are_open()
    {
        StartInCity();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Auction);
        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        var playedSounds = RecordSounds();

        // the sound of a heartbeat begins when the auctioneer is about to sell the unit
        RunUntil(() => CountHeartbeats() > 0);
        AssertPausesBidding(GoBack);
        AssertPausesBidding(static () => Send(new TriggerOpenPopup(PopupSettings.PageName)));

        // the bidding must continue afterwards
        var lastBidCount = unit.totalBids;
        RunUntil(() => unit.totalBids > lastBidCount || Pages.currentPage != AuctionPageNames.Auction);

        void AssertPausesBidding(Action openPopup)
        {
            openPopup();
            RunSeconds(0.5f);
            var bidsBefore = unit.totalBids;
            var heartbeatsBefore = CountHeartbeats();

            // within 15 seconds, nobody may bid, the unit may not be sold, and no heartbeat may be heard
            RunSeconds(15);
            Assert.Equal(AuctionPageNames.Auction, Pages.currentPage);
            Assert.Equal(bidsBefore, unit.totalBids);
            Assert.Equal(heartbeatsBefore, CountHeartbeats());
            GoBack();
        }

        int CountHeartbeats() => playedSounds.Count(static sound => sound == AudioList.AUCTION_HEARTBEAT);
    }

    [Fact]
    public void Bid_button_shows_that_the_player_leads_until_a_rival_bids()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        var bidButton = World.Scenes.Find<BidButton>()!;
        var normalLabel = bidButton.labelText.Content;
        var normalStyle = bidButton.image.Style;
        var characterVoices = RecordCharacterVoices();

        // after the player's bid, the button must have another look, and can't be pressed
        Press(bidButton.button);
        Assert.False(bidButton.button.IsInteractable);
        Assert.Equal(bidButton.leadingStyle, bidButton.image.Style);
        Assert.NotEqual(normalLabel, bidButton.labelText.Content);
        Assert.Equal(Colour.White, bidButton.labelText.Style.Colour);

        // the coins for the leading bid are reserved, so that the player can't spend them on anything else
        Assert.Equal(unit.lastBidValue, Player.playerWallet.reservedSC);

        // the button can be pressed again after a rival's bid
        RunUntil(() => bidButton.button.IsInteractable);
        Assert.Equal(0, Player.playerWallet.reservedSC);
        Assert.Equal(normalLabel, bidButton.labelText.Content);
        Assert.Equal(normalStyle, bidButton.image.Style);

        // taps the button just after a rival has raised the price; the tap was meant for the old price and must not bid
        Press(bidButton.button);
        Assert.False(unit.lastBidderIsPlayer);

        // the rival must have announced its bid aloud
        Assert.Contains(characterVoices, static voice => voice.EndsWith("bid_make_bid", StringComparison.Ordinal));
    }

    /// <summary>Returns a list to which the names of all character voices are added that the game plays from now on.</summary>
    static List<string> RecordCharacterVoices()
    {
        var voices = new List<string>();
        EventManager.Instance.AddListener<TriggerNpcAudio>(voice => voices.Add(voice.audio.npcAudioClip!.Name));
        return voices;
    }

    /// <summary>Puts the finger on a button, and leaves it there until <see cref="ReleaseButton"/> is called.</summary>
    void TouchButton(Component button) => World.Input.AddEvent(new InputEvent(InputKind.PointerDown, button.Rect.WorldBounds.Centre));

    void ReleaseButton(Component button) => World.Input.AddEvent(new InputEvent(InputKind.PointerUp, button.Rect.WorldBounds.Centre));

    [Fact]
    public void Holding_the_bid_button_starts_automatic_bidding_until_the_next_tap()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        Player.playerStatus.level = AutoBidLevel;
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        var button = World.Scenes.Find<BidButton>()!.button;

        // a press that is too short for automatic bidding must make a single bid
        HoldButton(button, steps: 40);
        RunUntil(() => button.IsInteractable);
        Assert.Equal(1, unit.bidsByPlayer);

        // if the question about quitting opens while the button is held, no bid may follow
        HoldButtonWhileQuitQuestionOpens(button);
        Assert.Equal(1, unit.bidsByPlayer);

        // a tap must stop automatic bidding before it answers a rival again, and a second tap must not bid either
        const int allBids = 1 + 2; // the single bid, and two automatic ones
        StartAutomaticBidding(button);
        RunUntil(() => unit.bidsByPlayer == allBids && !unit.lastBidderIsPlayer);
        Press(button);
        Press(button);
        RunSeconds(1);
        Assert.Equal(allBids, unit.bidsByPlayer);

        AssertAutomaticBiddingEndsWithoutMoney(unit, button);
    }

    void HoldButtonWhileQuitQuestionOpens(Button button)
    {
        TouchButton(button);
        RunSteps(20);
        GoBack(); // opens the question
        ReleaseButton(button);
        GoBack(); // closes the question
    }

    /// <summary>Holds the bid button until automatic bidding starts. A hint must then tell the player to let go.</summary>
    void StartAutomaticBidding(Button button)
    {
        RunUntil(() => button.IsInteractable);
        TouchButton(button);
        RunSteps(AutoBidHoldSteps);
        var hint = World.Scenes.Find<BidButton>()!.holderText;
        Assert.Equal(StringTables.Get(TextTables.Auction, "auto_bid_let_go"), hint.Content);
        ReleaseButton(button);
    }

    /// <summary>Takes the player's money for a moment, which must end the automatic bidding for good.</summary>
    void AssertAutomaticBiddingEndsWithoutMoney(ClassicAuctionUnitModel unit, Button button)
    {
        HoldButton(button, AutoBidHoldSteps);
        RunUntil(() => unit.lastBidderIsPlayer);
        var bidsBefore = unit.bidsByPlayer;

        // automatic bidding ends here, because the player has no money when a rival bids
        var coins = Player.playerWallet.Coins;
        Player.playerWallet.Coins = 0;
        RunUntil(() => !unit.lastBidderIsPlayer);
        Player.playerWallet.Coins = coins;

        // the player still wants to stop the automatic bidding; this tap must not bid, so the next bid must come from a rival
        Press(button);
        var priceAfterTap = unit.nextBidValue;
        RunUntil(() => unit.nextBidValue > priceAfterTap);
        RunSeconds(1);
        Assert.Equal(bidsBefore, unit.bidsByPlayer);
    }

    /// <param name="isSold">True if the unit is sold to a rival while the player holds the button, false if a rival kicks the player out.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Held_bid_button_does_not_bid_after_the_sale_or_a_kick(bool isSold)
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var coinsBefore = Player.playerWallet.Coins;
        Player.playerStatus.level = AutoBidLevel;
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        var button = World.Scenes.Find<BidButton>()!.button;

        // waits until a rival has made the first bid
        RunUntil(() => unit.WasBiddenOn);
        if (isSold)
            RunUntilJustBeforeSale(unit);

        // the sale or the kick comes just after the player has put a finger on the button
        TouchButton(button);
        RunSteps(10);
        if (!isSold)
            Send(new OnBotUsedKick(bidderIndex: 1));

        // holds the button for so long that automatic bidding would start, which must not bid any more
        RunSteps(AutoBidHoldSteps);
        Assert.Equal(0, unit.bidsByPlayer);
        Assert.Equal(coinsBefore, Player.playerWallet.Coins);
    }

    /// <summary>Takes all money from the rivals, so that none of them answers the last bid. Waits until the unit is about to be sold.</summary>
    void RunUntilJustBeforeSale(ClassicAuctionUnitModel unit)
    {
        SetMoneyOfAllRivals(unit, coins: 0);
        var isGoingTwice = false;
        new Listeners().Add<OnAuctionGoingTwice>(_ => isGoingTwice = true);
        RunUntil(() => isGoingTwice);
        RunSeconds(1);
    }

    [Fact]
    public void Player_passes_one_unit_wins_the_next_and_keeps_only_loaded_items()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var itemCountBefore = StoredItemCount;
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Auction);
        PassUnit();

        // bids for all other units
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static unit => unit > 0);
        Assert.False(Auction.auctionUnitModels[0].IsOwnedByPlayer());
        Assert.True(Auction.auctionUnitModels[1].IsOwnedByPlayer());
        Assert.True(GameData.Haul.allItems.Count > 1);

        // the price of the unit must no longer be reserved, because it has been paid
        Assert.Equal(0, Player.playerWallet.reservedSC);

        // if the storage has only one free slot left, one of the two loaded items must leave the car
        PlayUntil(static () => GameData.Haul.carItems.Count == 2);
        Player.playerInventory.itemsLimitCount = StoredItemCount + 1;
        PlayUntil(static () => GameData.Haul.carItems.Count == 1);

        // only the item that is still on the car must come home
        var loadedItemId = GameData.Haul.carItems[0].playerItemId;
        PlayUntilBackInCity();
        var serverPlayer = ServerPlayer;
        var newItemIds = serverPlayer.playerInventory.itemsData[itemCountBefore..].Select(static item => item.playerItemId);
        Assert.Equal([loadedItemId], newItemIds);

        // the game and the server must also agree on the player's progress on the map
        Assert.Equal(GameJson.Serialize(serverPlayer.mapPinsData), GameJson.Serialize(Player.mapPinsData));
    }

    /// <summary>Passes the current unit. The player must not be able to bid for it any more while its page is still open.</summary>
    void PassUnit()
    {
        var bidButton = WaitForBidButton();
        Press(FindButton("pass")!);
        for (var steps = 0; steps < 60 && Pages.currentPage == AuctionPageNames.Auction; steps++)
        {
            StepWorld();
            Assert.False(bidButton.IsInteractable);
        }
    }

    [Fact]
    public void Camera_still_frames_the_items_after_the_window_is_resized()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // begins the auction in a narrow window
        World.Ui.ScreenSizeInPixels = new(960, 1080);
        EnterAuction();

        // makes the window wider while the camera flies to the first unit
        RunUntil(() => FindUnitWithFlyingCamera() is not null);
        var unit = FindUnitWithFlyingCamera()!;
        RunSteps(40);
        World.Ui.ScreenSizeInPixels = new(1440, 1080);

        // the flight must end where the unit's own camera stands, which shows the items afterwards
        RunUntil(() => !unit.cameraAnimator.Object.IsActiveSelf);
        Assert.InRange(Vector3.Distance(unit.thisCamera.Object.Position, unit.animationCamera.Position), 0, 0.01f);

        // in a window of the usual size, the items must take up between 50 and 90 % of the width
        RunUntilBidding();
        World.Ui.ScreenSizeInPixels = Canvas.ReferenceSize;
        StepWorld(2);
        Assert.InRange(GetWidthOfItemsOnScreen(), 0.5f, 0.9f);

        // the animator of a unit's camera is active only during the flight
        AuctionSpaceView? FindUnitWithFlyingCamera() =>
            World.Scenes.FindAll<AuctionSpaceView>().Find(static view => view.cameraAnimator.Object.IsActiveSelf);
    }

    /// <summary>Returns which part of the screen's width the items of the current unit take up, from 0 to 1. Items in boxes don't count.</summary>
    float GetWidthOfItemsOnScreen()
    {
        var itemsOutsideBoxes = Auction.GetCurrentUnit().GetItemViews().Where(static view => view.box is null);
        var itemSides = GetItemSidesOnScreen(itemsOutsideBoxes);
        return itemSides.Max() - itemSides.Min();
    }
}
