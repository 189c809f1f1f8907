using Tests.Game.Net;

namespace Tests.Game.Auction;

/// <summary>Tests whole auctions, from the city and back, with a failing connection or a restart of the game in between.</summary>
public sealed class AuctionJourneyTests : AuctionGameTest
{
    [Fact]
    public void Auction_continues_after_16_minutes_in_the_background()
    {
        StartInCity();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        var auction = World.Scenes.Find<AuctionGenerator>()!;
        World.SetFocus(false);
        Clock.Advance(TimeSpan.FromMinutes(16));
        World.SetFocus(true);
        RunSteps(240);
        Assert.Same(auction, World.Scenes.Find<AuctionGenerator>());
    }

    [Fact]
    public void Delayed_store_purchase_is_delivered_only_after_the_auction()
    {
        StartInCityWith(static state => state.playerWallet.energy = 100);
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        var buying = IAPController.Instance.InitiatePurchase("starter_bundle");
        PayWithPracticeCard();
        WaitForTask(buying);
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        RunSteps(90 * 60);
        Assert.Equal((true, 0), (Auction.hasEntered, Player.playerStoreData.GetAmountPurchased("starter_bundle")));
        PlayUntil(static () => Player.playerStoreData.GetAmountPurchased("starter_bundle") == 1, static _ => false);
        Assert.False(Auction.hasEntered);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
    }

    [Fact]
    public void Items_and_coins_after_an_auction_are_correct_and_survive_a_restart()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var (coins, items, level) = (Player.playerWallet.sc, StoredItemCount, Player.playerStatus.level);
        var heard = new HashSet<SoundName>();
        EventManager.Instance.AddListener<TriggerAudio>(sound => heard.Add(sound.data.audioClip));
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Results, static unit => unit == 0);
        SoundName[] sounds = ["gate_open", AudioList.AUCTION_START, AudioList.AUCTIONEER_OPENED,
            AudioList.AUCTIONEER_ONCE, AudioList.AUCTIONEER_TWICE, "auction_end"];
        Assert.Empty(sounds.Except(heard));
        var (won, lost) = (Auction.auctionUnitModels[0], Auction.auctionUnitModels[1]);
        Assert.Equal((true, false), (won.IsOwnedByPlayer(), lost.IsOwnedByPlayer()));
        PlayUntil(static () => IsBackInCity, static _ => false);

        var found = won.GetItems();
        var itemsBroughtHome = Player.playerInventory.itemsData[items..];
        Assert.Equal(Math.Min(6, found.Count), itemsBroughtHome.Count);
        var valueLeftBehind = found.Where(item => !itemsBroughtHome.Exists(ownItem => ownItem.playerItemId == item.playerItemId))
            .Sum(static item => item.price);
        var rewards = DataContainers.Get<SettingsPlayerLevelScriptable>().Data;
        coins += LeftoverItemSaleCalculator.GetSalePrice(valueLeftBehind, DataContainers.Get<SettingsHaulScriptable>().Data.normalProfit) - won.GetPaidValue()
            + Enumerable.Range(level + 1, Player.playerStatus.level - level)
                .SelectMany(rewards.GetRewards)
                .Where(static reward => reward.rewardSubType == CurrencyType.SC)
                .Sum(static reward => reward.value);
        Assert.Equal(coins, Player.playerWallet.sc);

        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        Assert.Equal((coins, items + itemsBroughtHome.Count), (Player.playerWallet.sc, StoredItemCount));
    }

    [Fact]
    public void Pressing_Enter_repeatedly_after_an_auction_stops_at_the_haul_confirmation()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Results, static unit => unit == 0);
        for (var times = 0; times < 30; times++)
            Press(Key.Enter, stepsAfterwards: 12);
        Assert.Equal((AuctionPageNames.Haul, "IN_HAUL_CONFIRMATION"), (Pages.currentPage, Pages.GetCurrentPopup()));
        Press(World.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "confirm", CanBeTapped: true })!);
        RunUntil(static () => Pages.currentPage == AuctionPageNames.HaulChoice);
        RunSteps(60);
        GoBack();
        Assert.Equal(AuctionPageNames.Haul, Pages.currentPage);
    }

    [Fact]
    public void Restart_during_an_auction_delivers_won_items_and_charges_for_them_once()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var itemIds = Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId);
        var haul = DataContainers.Get<RuntimeHaulScriptable>();
        foreach (var page in (string[])[AuctionPageNames.CameraAnimation, AuctionPageNames.Inspect,
            AuctionPageNames.Auction, AuctionPageNames.Results, AuctionPageNames.Haul, "a loaded car"])
        {
            var coins = ServerPlayer.playerWallet.sc;
            EnterAuction();
            PlayUntil(() => page == "a loaded car" ? haul.Data.carItems.Count == 2 : Pages.currentPage == page, unit => unit == 0 || page == "a loaded car");
            if (page == "a loaded car")
            {
                // buys another slot on the car, which the player pays just before the game restarts
                var (shop, coinsBefore) = (DataContainers.Get<RuntimePlayerHaulShopScriptable>().Data, Player.playerWallet.sc);
                WaitForTask(shop.PurchaseHaulCarSlot(shop.GetCarSelected()!));
                RunSteps(2);
                coins -= coinsBefore - Player.playerWallet.sc;
            }
            var (won, paid) = (haul.Data.allItems, -Player.playerWallet.tempSC);
            // the game must have stored its report about the auction, but not send it yet, because the report would end the auction on the server
            Assert.Equal((won.Count > 0, null), (AuctionReportSender.HasUnsentReport, AuctionReportSender.CreateUnsentReportRequest()));
            var expected = haul.Data.GetItemsToTakeHome().Select(static item => item.playerItemId).ToList();
            Assert.Equal(haul.Data.carItems.ConvertAll(static item => item.playerItemId), expected.Take(haul.Data.carItems.Count));
            var valueLeftBehind = won.Where(item => !expected.Contains(item.playerItemId)).Sum(static item => item.price);
            World.PostToMainThread(HelperCore.ResetGame);
            RunUntilCityLoaded();
            // waits for the popup that says that the auction has ended; it only appears if the player hasn't won anything
            if (won.Count == 0)
                RunUntil(static () => Pages.GetCurrentPopup() == "IN_AUCTION_LEFT");
            PlayUntil(static () => IsBackInCity && !AuctionReportSender.HasUnsentReport, static _ => false);
            Assert.Equal((page, won.Count > 0, false), (page, expected.Count > 0, Auction.hasUnreadItemArrival));
            Assert.Equal(expected.Order(), Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId).Except(itemIds).Order());
            itemIds.AddRange(expected);
            Assert.Equal((page, Player.playerWallet.sc), (page, ServerPlayer.playerWallet.sc));
            if (won.Count > 0)
                Assert.InRange(Player.playerWallet.sc, coins - paid, coins - paid + valueLeftBehind + 5000);
            else
                Assert.Equal(coins, Player.playerWallet.sc);
        }
    }

    [Fact]
    public void Auction_report_that_is_sent_again_after_a_restart_counts_only_once()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var items = StoredItemCount;
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static unit => unit == 0);
        for (var times = 0; times < 12; times++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        PlayUntil(static () => Pages.currentPage == CityPages.Main && !Auction.isLeavingAuction, static _ => false);
        // The items won already take up slots in the storage. The report about them must arrive before the player can use these slots for other items.
        var freeSpaces = Player.playerInventory.GetEmptySpaces();
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityLoaded();
        PlayUntil(static () => IsBackInCity, static _ => false);
        RunUntil(static () => !AuctionReportSender.HasUnsentReport);
        RunSteps(200);
        var serverPlayer = ServerPlayer;
        Assert.Equal((serverPlayer.playerWallet.sc, serverPlayer.playerInventory.itemsData.Count), (Player.playerWallet.sc, StoredItemCount));
        Assert.Equal((serverPlayer.playerInventory.GetEmptySpaces(), freeSpaces), (freeSpaces, Player.playerInventory.GetEmptySpaces()));
        Assert.InRange(StoredItemCount, items + 1, items + 6);
        EnterAuction();
        PlayUntil(static () => IsBackInCity, static _ => false);
        Assert.Single(Proxy.ReceivedRequests.SkipWhile(static head => !head.Contains("auction/finish")), static head => head.Contains("auction/get-info"));
    }

    [Fact]
    public void Won_items_arrive_automatically_when_the_connection_returns()
    {
        expectsErrors = true;
        StartInCity();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static unit => unit == 0);
        for (var times = 0; times < 60; times++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        PlayUntil(static () => IsBackInCity, static _ => false);
        // waits until the game has also given up the report that it sends on the arrival in the city
        RunSteps(1200);
        Assert.True(AuctionReportSender.HasUnsentReport);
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
        var experience = ServerPlayer.playerStatus.experience;
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Results, static _ => false);
        for (var times = 0; times < 12 && !quitsGame; times++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        if (quitsGame)
        {
            World.PostToMainThread(HelperCore.ResetGame);
            RunUntilCityLoaded();
        }
        PlayUntil(static () =>
        {
            Assert.DoesNotContain(Pages.GetCurrentPopup(), (string[])["IN_AUCTION_LEFT", "IN_AUCTION_SETTLED", "IN_AUCTION_UNSETTLED"]);
            return IsBackInCity && !AuctionReportSender.HasUnsentReport;
        }, static _ => false);
        Assert.NotEqual(experience, ServerPlayer.playerStatus.experience);
    }

    [Fact]
    public void Full_storage_can_be_upgraded_from_the_haul_page()
    {
        StartInCityWith(static state => state.playerStatus.level = 5);
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static _ => true);
        var (storage, storageLimit) = (Player.playerInventory, Player.playerInventory.itemsLimitCount);
        storage.itemsLimitCount = StoredItemCount + 2;
        var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
        PlayUntil(() => haul.carItems.Count == 2, static _ => false);
        Assert.Equal(haul.carItems, haul.GetItemsToTakeHome());
        Assert.Equal(StringTables.Get(TextTables.Haul, "storage_is_full"), World.Scenes.Find<HaulView>()!.capacityWarningText.Content);
        // the offer must be about the storage, because a larger car doesn't help when the storage is full
        var moreRoom = World.Scenes.Find<HaulView>()!.upgradeButton;
        Send(new OnPlayerDataChanged());
        Assert.Equal(StringTables.Get(TextTables.Haul, "more_storage"), moreRoom.Get<ButtonUI>()!.textButton!.Content);
        moreRoom.SetActive(true);
        RunSteps(10);
        Press(moreRoom.Get<Button>()!);
        Assert.Equal(CityPages.UpgradePopup, Pages.GetCurrentPopup());
        RunSteps(60);
        GoBack();
        Press(World.Scenes.Find<HaulView>()!.GetCells()!.Find(cell => !haul.IsItemOnCar(cell.runtimeItemData!))!);
        Assert.Equal(CityPages.UpgradePopup, Pages.GetCurrentPopup());
        RunSteps(60);
        Press(World.Scenes.Find<UpgradeBuildingView>()!.minorUpgradeView.upgradeUntilSlotBt);
        RunUntil(() => storage.itemsLimitCount == storageLimit + 1);
        RunSteps(60);
        Assert.Contains($"{storageLimit + 1}", World.Scenes.Find<HaulView>()!.itemValue.valueText.Content);
        GoBack();
        BuyTwoCarSlots();
        // leaves the player only with the coins that are owed for the units won, so that gems must pay for the upgrade
        var owed = -Player.playerWallet.tempSC;
        ChangePlayer(state => (FindStorage(state).minorLevel, state.playerWallet.sc, state.playerWallet.hc) = (10, owed, 1000), alsoInGame: false);
        DataContainers.Get<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(FindStorage(Player), upgradeWithoutFeedback: true);
        Send(new TriggerUpgradeBuilding(boughtHc: true, boughtHcValue: 0));
        RunUntil(() => FindStorage(Player).endDateTime is not null);
        Assert.Equal(owed, ServerPlayer.playerWallet.sc);
        PlayUntil(static () => IsBackInCity, static _ => false);
        var serverPlayer = ServerPlayer;
        Assert.Equal((serverPlayer.playerInventory.itemsData.Count, serverPlayer.playerWallet.sc), (StoredItemCount, Player.playerWallet.sc));
    }

    static BuildingSaveData FindStorage(PlayerData state) =>
        state.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.DEPOSIT)!;

    /// <summary>Buys two slots for the car. The second one is offered by the popup that shows the first.</summary>
    void BuyTwoCarSlots()
    {
        var car = DataContainers.Get<RuntimePlayerHaulShopScriptable>().Data.GetCarSelected()!.slots;
        Send(new TriggerOpenPopup(HaulCarUpgradePopup.PageName));
        RunSteps(90);
        Press(World.Scenes.Find<HaulCarUpgradePopup>()!.upgradeButton);
        for (var bought = 1; bought <= 2; bought++)
        {
            RunUntil(() => DataContainers.Get<RuntimePlayerHaulShopScriptable>().Data.GetCarSelected()!.slots == car + bought
                && Pages.GetCurrentPopup() == HaulCarIncreasedPopup.PageName);
            RunSteps(90);
            if (bought == 1)
                Press(World.Scenes.Find<HaulCarIncreasedPopup>()!.nextButton);
        }
        GoBack();
    }

    [Fact]
    public void Larger_truck_bought_during_the_haul_can_be_loaded_immediately()
    {
        StartInCityWith(static state =>
            (state.playerStatus.level, state.playerWallet.sc, state.playerWallet.energy, state.playerInventory.itemsLimitCount) = (16, 1_000_000, 100, 60));
        SpendTimeInBackground(TimeSpan.FromDays(21));
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        DataContainers.Get<SettingsBidderBotScriptable>().Data.powerUps.kick.chanceToUse = 0;
        EnterAuction();
        var haul = DataContainers.Get<RuntimeHaulScriptable>();
        PlayUntil(() => Pages.currentPage == AuctionPageNames.Haul && !haul.Data.HasSpaceOnCar, static _ => true);
        Send(new TriggerChangePage(StorePageNames.Store));
        RunSteps(60);
        var buying = IAPController.Instance.InitiatePurchase("monster_truck");
        PayWithPracticeCard();
        WaitForTask(buying);
        Send(new TriggerChangePage(AuctionPageNames.Haul));
        PlayUntil(() => haul.Data.carItems.Count == haul.Data.allItems.Count, static _ => false);
        RunSteps(60);
        var models = World.Scenes.Find<AnimatedHaulCarView>()!.carParent.GetAllInBranch<ModelView>();
        Assert.Equal(("monster_truck_haul", haul.Data.allItems.Count + 1), (models[0].ModelName, models.Count));
        var loaded = haul.Data.carItems.ConvertAll(static item => item.playerItemId);
        PlayUntil(static () => IsBackInCity, static _ => false);
        Assert.Empty(loaded.Except(ServerPlayer.playerInventory.itemsData.Select(static item => item.playerItemId)));
    }

    [Fact]
    public void Rented_trailer_stays_behind_the_haul_car_until_it_has_left()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static unit => unit == 0);
        var (shop, haul) = (DataContainers.Get<RuntimePlayerHaulShopScriptable>().Data, DataContainers.Get<RuntimeHaulScriptable>().Data);
        WaitForTask(shop.RentCarBucket());
        PlayUntil(() => haul.carItems.Count == haul.allItems.Count, static _ => false);
        World.Scenes.Find<HaulController>()!.FinishHaul();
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
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Results, static _ => true);
        // requests another auction, as a second device with the same account would do
        WaitForTask(AuctionRequests.GetAuction("coast_1",
            DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId("coast_1")!.id, TutorialStageType.None, hasDiscount: false, ""));
        PlayUntil(static () => Pages.GetCurrentPopup() == "IN_AUCTION_UNKNOWN", static _ => false);
        PlayUntil(static () => IsBackInCity, static _ => false);
        var serverPlayer = ServerPlayer;
        Assert.Equal((false, serverPlayer.playerWallet.sc, serverPlayer.playerInventory.itemsData.Count),
            (AuctionReportSender.HasUnsentReport, Player.playerWallet.sc, StoredItemCount));
    }

    /// <param name="failures">How often the auction fails to open. The first new attempt is free; after two failures the player pays for a new entry.</param>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 2)]
    public void Player_can_retry_once_for_free_if_an_auction_fails_to_open(int failures, int paidEntries)
    {
        expectsErrors = true;
        StartInCity();
        GiveMoneyAndEnergy();
        var energy = ServerPlayer.playerWallet.energy;
        for (var attempt = 0; attempt < failures; attempt++)
        {
            Auction.forcedItems.Add(null!);
            RequestAuctionEntry("coast_1");
            RunUntil(static () => Pages.GetCurrentPopup() == "IN_AUCTION_NOT_ENTERED");
            Auction.forcedItems.Clear();
            RunSteps(60);
            GoBack();
            Send(new TriggerMapGoToCity());
            RunUntil(static () => IsBackInCity);
        }
        Assert.Equal(failures == 1, AuctionRequests.HasUnusedPaidEntry(Player.playerGameplayData.GetAuctionData("coast_1")));
        EnterAuction();
        Assert.Equal(energy - 3 * paidEntries, ServerPlayer.playerWallet.energy);
    }

    [Fact]
    public void Bidding_pauses_while_the_quit_question_or_the_settings_are_open()
    {
        StartInCity();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        var (unit, beats) = ((ClassicAuctionUnitModel)Auction.GetCurrentUnit(), 0);
        EventManager.Instance.AddListener<TriggerAudio>(sound => beats += sound.data.audioClip == AudioList.AUCTION_HEARTBEAT ? 1 : 0);
        RunUntil(() => beats > 0);
        foreach (var open in (Action[])[GoBack, static () => Send(new TriggerOpenPopup(PopupSettings.PageName))])
        {
            open();
            RunSteps(30);
            var reached = (AuctionPageNames.Auction, unit.totalBids, beats);
            RunSteps(900);
            Assert.Equal(reached, (Pages.currentPage, unit.totalBids, beats));
            GoBack();
        }
        var last = unit.totalBids;
        RunUntil(() => unit.totalBids > last || Pages.currentPage != AuctionPageNames.Auction);
    }

    [Fact]
    public void Bid_button_shows_that_the_player_leads_until_a_rival_bids()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        var bidButton = World.Scenes.Find<BidButton>()!;
        var (label, face) = (bidButton.labelText.Content, bidButton.image.Style);
        var voices = new List<string>();
        EventManager.Instance.AddListener<TriggerNpcAudio>(e => voices.Add(e.audio.npcAudioClip!.Name));
        Press(bidButton.button);
        Assert.Equal((false, bidButton.leadingStyle), (bidButton.button.IsInteractable, bidButton.image.Style));
        Assert.NotEqual(label, bidButton.labelText.Content);
        Assert.Equal(Colour.White, bidButton.labelText.Style.Colour);
        // the player's highest bid is reserved while it leads, so that it can't be spent on anything else
        Assert.Equal(unit.lastBidValue, Player.playerWallet.reservedSC);
        RunUntil(() => bidButton.button.IsInteractable);
        Assert.Equal(0, Player.playerWallet.reservedSC);
        Assert.Equal((label, face), (bidButton.labelText.Content, bidButton.image.Style));
        // taps the button just after a rival has raised the price; the tap was meant for the old price and must not bid
        Press(bidButton.button);
        Assert.False(unit.lastBidderIsPlayer);
        Assert.Contains(voices, static voice => voice.EndsWith("bid_make_bid", StringComparison.Ordinal));
    }

    [Fact]
    public void Holding_the_bid_button_starts_automatic_bidding_until_the_next_tap()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        Player.playerStatus.level = DataContainers.Get<SettingsClassicAuctionGameplayScriptable>().Data.autoBid.unlockLevel;
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        var button = World.Scenes.Find<BidButton>()!.button;
        // presses the button too briefly for automatic bidding, which bids once
        HoldButton(button, 40);
        RunUntil(() => button.IsInteractable);
        Assert.Equal(1, unit.bidsByPlayer);
        // opens the question about quitting while the button is held; no bid may follow behind the question
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, button.Rect.WorldBounds.Centre));
        RunSteps(20);
        GoBack();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, button.Rect.WorldBounds.Centre));
        GoBack();
        Assert.Equal(1, unit.bidsByPlayer);
        RunUntil(() => button.IsInteractable);
        var hint = World.Scenes.Find<BidButton>()!.holderText;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, button.Rect.WorldBounds.Centre));
        RunSteps(130);
        Assert.Equal(StringTables.Get(TextTables.Auction, "auto_bid_let_go"), hint.Content);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, button.Rect.WorldBounds.Centre));
        // stops automatic bidding just before it would answer a rival; the second tap must then make a single bid
        RunUntil(() => unit.bidsByPlayer == 3 && !unit.lastBidderIsPlayer);
        Press(button);
        Press(button);
        RunSteps(60);
        Assert.Equal(3, unit.bidsByPlayer);

        // Automatic bidding ends when the money runs out. Neither new money nor the tap that should stop the bidding may start it again.
        HoldButton(button, 130);
        RunUntil(() => unit.lastBidderIsPlayer);
        var (coinsBefore, bids) = (Player.playerWallet.sc, unit.bidsByPlayer);
        Player.playerWallet.sc = 0;
        RunUntil(() => !unit.lastBidderIsPlayer);
        Player.playerWallet.sc = coinsBefore;
        Press(button);
        var price = unit.nextBidValue;
        RunUntil(() => unit.nextBidValue > price);
        RunSteps(60);
        Assert.Equal(bids, unit.bidsByPlayer);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Held_bid_button_does_not_bid_after_the_sale_or_a_kick(bool hasWonUnit)
    {
        StartInCity();
        GiveMoneyAndEnergy();
        Player.playerStatus.level = DataContainers.Get<SettingsClassicAuctionGameplayScriptable>().Data.autoBid.unlockLevel;
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        var button = World.Scenes.Find<BidButton>()!.button;
        RunUntil(() => unit.WasBiddenOn);
        if (hasWonUnit)
        {
            // takes all money from the rivals, so that none of them answers the last bid
            foreach (var rival in Auction.bidderBots)
                rival.Initialize(rival.bidderIndex, unit, 0, rival.characterData!);
            var isLast = false;
            new Listeners().Add<OnAuctionGoingTwice>(_ => isLast = true);
            RunUntil(() => isLast);
            RunSteps(60);
        }
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, button.Rect.WorldBounds.Centre));
        RunSteps(10);
        if (!hasWonUnit)
            Send(new OnBotUsedKick(1));
        RunSteps(130);
        Assert.Equal((0, 1_000_000), (unit.bidsByPlayer, Player.playerWallet.sc));
    }

    [Fact]
    public void Player_passes_one_unit_wins_the_next_and_keeps_only_loaded_items()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var items = StoredItemCount;
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        var button = World.Scenes.Find<BidButton>()!.button;
        RunUntil(() => button is { IsInteractable: true, CanBeTapped: true });
        Press(World.Scenes.FindObject("pass")!.GetInBranch<Button>()!);
        for (var steps = 0; steps < 60 && Pages.currentPage == AuctionPageNames.Auction; steps++)
        {
            StepWorld();
            Assert.False(button.IsInteractable);
        }
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static unit => unit > 0);
        Assert.Equal([false, true], Auction.auctionUnitModels.Take(2).Select(static unit => unit.IsOwnedByPlayer()));
        var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
        Assert.True(haul.allItems.Count > 1);
        // the price of the unit must no longer be reserved, because it has been paid
        Assert.Equal(0, Player.playerWallet.reservedSC);
        PlayUntil(() => haul.carItems.Count == 2, static _ => false);
        // leaves only one free slot in the storage, as if the player had received items in the meantime
        Player.playerInventory.itemsLimitCount = StoredItemCount + 1;
        PlayUntil(() => haul.carItems.Count == 1, static _ => false);
        var chosen = haul.carItems[0].playerItemId;
        PlayUntil(static () => IsBackInCity, static _ => false);
        var serverPlayer = ServerPlayer;
        Assert.Equal([chosen], serverPlayer.playerInventory.itemsData[items..].Select(static item => item.playerItemId));
        Assert.Equal(GameJson.Serialize(serverPlayer.mapPinsData), GameJson.Serialize(Player.mapPinsData));
    }

    [Fact]
    public void Camera_still_frames_the_items_after_the_window_is_resized()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        World.Ui.ScreenSizeInPixels = new(960, 1080);
        EnterAuction();
        // makes the window wider during the camera's flight, which must still end in front of the items
        AuctionSpaceView? unit = null;
        RunUntil(() => (unit = World.Scenes.FindAll<AuctionSpaceView>().Find(static unit => unit.cameraAnimator.Object.IsActiveSelf)) is not null);
        RunSteps(40);
        World.Ui.ScreenSizeInPixels = new(1440, 1080);
        RunUntil(() => !unit!.cameraAnimator.Object.IsActiveSelf);
        Assert.InRange(Vector3.Distance(unit!.thisCamera.Object.Position, unit.animationCamera.Position), 0, 0.01f);

        RunUntilBidding();
        World.Ui.ScreenSizeInPixels = Canvas.ReferenceSize;
        StepWorld(2);
        var itemEdges = Auction.GetCurrentUnit().GetItemViews().Where(static view => view.box is null)
            .SelectMany(static view => view.GetCollider()!.WorldBounds is var box ? new[] { box.Min, box.Max } : [])
            .Select(corner => World.Cameras.WorldToScreen(corner).X / World.Ui.ScreenSizeInPixels.X).ToList();
        Assert.InRange(itemEdges.Max() - itemEdges.Min(), 0.5f, 0.9f);
    }
}
