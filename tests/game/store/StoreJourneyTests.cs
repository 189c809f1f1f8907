using Tests.Game.City;

namespace Tests.Game.Purchases;

/// <summary>Tests the store, its offers, and the popups that sell missing coins, gems or energy.</summary>
public sealed class StoreJourneyTests : CityGameTest
{
    PlayerWalletData Wallet => Player.playerWallet;

    StoreController Store => World.Scenes.Find<StoreController>()!;

    void OpenStore(string section)
    {
        Send(new TriggerBuyMoreStore("", "", section, goDirectlyToStore: true));
        RunUntil(() => World.Scenes.Find<StoreController>() is { page.isPageEnabled: true });
        RunUntil(() => World.Scenes.FindAll<StoreGroup>().Exists(group => group.GroupData.groupId == "ResourcePackages"));
        RunSeconds(1.5f);
    }

    ProductCard FindCard(string productId) => World.Scenes.FindAll<ProductCard>().Find(card => card.ProductData.gameProductId == productId)!;

    void PressBuyButton(string productId) => Press(FindCard(productId).buyButton.button);

    void ConfirmPurchase()
    {
        RunUntilPopupOpens(StorePageNames.BuyQuestion);
        RunSeconds(1);
        Press(World.Scenes.FindObject("dear")!.Find("yes")!.Get<Button>()!);
    }

    [Fact]
    public void Store_purchases_are_kept_after_a_game_restart()
    {
        StartInCity();
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        var coins = Wallet.Coins;
        var gems = Wallet.Gems;
        OpenStore("HC");
        Assert.Equal("HCGroup", Store.tabsGroup.selectedTab?.id);
        PressBuyButton("hc_pack_2");
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuySuccess);
        RunSeconds(1);
        GoBack();
        RunUntilPopupOpens(StorePageNames.Store);
        Assert.Equal(gems + 110, Wallet.Gems);

        Store.GoToStoreSession("SCGroup");
        RunSeconds(1.5f);

        // a price that the player can't pay stays grey while it is pressed
        var expensive = World.Scenes.FindAll<ProductCard>().Find(card => card.ProductData is { productCostType: CurrencyType.HC } product
            && product.pricing.cost > Wallet.Gems)!.buyButton.button.button;
        expensive.StateChanged!(ControlState.Pressed);
        Assert.Equal(Theme.Grey, expensive.Object.Get<BoxGraphic>()!.Style.FillColour);
        Assert.Equal(Theme.DisabledTextColour, expensive.Object.GetInBranch<Text>()!.Style.Colour);
        PressBuyButton("sc_pack_1");

        // waits for the confirmation, which appears because the purchase costs most of the player's gems
        RunUntilPopupOpens(StorePageNames.BuyQuestion);
        Assert.Equal(coins, ServerPlayer.playerWallet.Coins);
        Assert.Equal(gems + 110, ServerPlayer.playerWallet.Gems);
        ConfirmPurchase();
        RunUntil(() => Wallet.Coins == coins + 1500);
        Store.GoToStoreSession("boxes");
        RunSeconds(1.5f);
        PressBuyButton("box_silver");
        ConfirmPurchase();
        RunUntil(() => World.Scenes.Find<RewardsView>() is { boxAnimationPanelTransition.hasEntered: true }
            || ServerPlayer.playerWallet.Gems == gems + 110 - 90 - 30);
        var moneyOnServer = (ServerPlayer.playerWallet.Coins, ServerPlayer.playerWallet.Gems);

        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        Assert.Equal(moneyOnServer, (Wallet.Coins, Wallet.Gems));
        Assert.Equal(3, Player.playerStoreData.purchaseCount);
    }

    [Fact]
    public void Store_stays_open_behind_mystery_box_contents_and_reports_new_products()
    {
        StartInCity();
        OpenStore("boxes");
        Press(FindCard("box_silver").Object.GetAllInBranch<Button>().Find(static button => button.Object.Name is "info" or "what is in it")!);
        RunUntilPopupOpens(MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO);
        Assert.True(Store.storeWindow.IsActiveSelf);
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunUntil(static () => IsCityIdle);
        Assert.False(StoreController.HasNewProduct);
        changesOnlyClientData = true;
        Player.playerStatus.level = 8;
        Assert.True(StoreController.HasNewProduct);
    }

    [Fact]
    public void Items_from_mystery_boxes_opened_during_a_city_visit_enter_the_album()
    {
        StartInCityWith(static state => (state.playerWallet.busTicket, state.playerWallet.Gems) = (1, 1000));
        var itemCount = Player.playerInventory.itemsData.Count;
        VisitOtherCity();
        OpenStore("boxes");
        PressBuyButton("box_gold");
        RunUntil(() => World.Scenes.Find<RewardsView>() is { boxAnimationPanelTransition.hasEntered: true });

        // Enter opens the box and takes the items out
        for (; Player.playerInventory.itemsData.Count == itemCount; RunSeconds(0.5f))
            Press(Key.Enter);
        while (Player.isVisitingCity)
        {
            RunSeconds(1);
            GoBack();
        }

        RunUntil(static () => IsCityIdle);
        var album = GameData.Catalog;
        Assert.All(Player.playerInventory.itemsData, item => Assert.True(album.HasDiscoveredItem(item.itemConfigId), item.itemConfigId));
    }

    [Fact]
    public void Store_is_no_longer_marked_as_new_after_its_first_visit()
    {
        StartInCityWith(static _ => { });
        var mark = World.Scenes.FindAll<NotificationUI>().Find(static notification => notification.key == "seen_store")!;
        Assert.True(mark.IsNew);
        OpenStore("SC");
        Assert.False(mark.IsNew);
    }

    [Fact]
    public void Purchase_confirmation_stays_open_behind_an_error_about_another_purchase()
    {
        StartInCity();
        PurchasePopups.AskForConfirmation(GameData.StoreSettings.storeData.GetProductByID("box_gold")!, static () => { });
        RunSeconds(1);
        PurchasePopups.ShowError(new(PurchaseOutcome.Failed)).Forget();
        RunUntilPopupOpens(StorePageNames.BuyError);
        RunSeconds(1);
        GoBack();
        Assert.Equal(StorePageNames.BuyQuestion, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Repeated_taps_on_the_free_daily_energy_do_not_start_an_ad()
    {
        StartInCity();
        OpenStore("ENERGY");
        var cup = FindCard("energy_ad").buyButton.button.button;
        RunUntil(() => cup.CanBeTapped);
        var position = new Vector3(cup.Rect.WorldBounds.Centre, 0);
        for (var taps = 0; taps < 5; taps++)
        {
            World.Tap(position);
            RunSteps(8);
            Assert.Null(World.Scenes.Find<Vantor.Theatre.FakeMediationCanvas>());
        }

        Assert.Equal(1, GameData.AdsState.GetRewardedAdState("energy_ad")!.dailyAmountUsed);
    }

    [Fact]
    public void Free_store_product_delivers_rewards_that_the_server_gives_for_ads()
    {
        StartInCity();
        OpenStore("ENERGY");
        var gems = Wallet.Gems;
        var cup = FindCard("energy_ad");

        // exchanges the product for one whose rewards the server sends by itself after the ad
        cup.ProductData.gameProductId = "CityBuilding~CityFreeReward";
        Press(cup.buyButton.button);
        RunUntil(() => Wallet.Gems == gems + 1);
    }

    [Fact]
    public void Missing_coins_popup_sells_gems_first_if_the_player_also_lacks_them()
    {
        StartInCity();
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);

        // opens the popup that sells missing energy; there, it has no button to the store
        Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(CurrencyType.ENERGY, Wallet.energy + 1)));
        RunUntilPopupOpens(StorePageNames.BuyMore);
        RunSeconds(1);
        GoBack();
        var returns = 0;
        Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(CurrencyType.SC, Wallet.Coins + 1000), onReturnToSource: () => returns++));
        RunUntilPopupOpens(StorePageNames.BuyMore);
        RunSeconds(1);
        var coins = Wallet.Coins;
        var popup = World.Scenes.Find<StoreBuyMorePopup>()!;
        Assert.Equal(popup.hcButton.Rect.Size.X, popup.storeButton.Rect!.Size.X, 1f);
        Press(popup.hcButton);
        RunSeconds(0.5f);
        Press(popup.iapButton);
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuySuccess);
        RunSeconds(1);
        GoBack();
        RunUntil(() => Pages.IsTopPopup(StorePageNames.BuyMore) && popup.hcButton.Object.IsActiveInHierarchy);
        RunSeconds(1);
        Press(popup.hcButton);
        RunUntil(static () => IsCityIdle);
        Assert.Equal(coins + 1500, Wallet.Coins);
        Assert.Equal(1, returns);
    }

    [Fact]
    public void Missing_gems_popup_closes_when_purchased_gems_arrive_late()
    {
        StartInCity();
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        var gems = Wallet.Gems;
        var returns = 0;
        Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(CurrencyType.HC, gems + 30), onReturnToSource: () => returns++));
        RunUntilPopupOpens(StorePageNames.BuyMore);
        RunSeconds(1);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        Press(World.Scenes.Find<StoreBuyMorePopup>()!.iapButton);
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuyError);
        RunSeconds(1);
        GoBack();
        Assert.Equal(StorePageNames.BuyMore, Pages.GetCurrentPopup());
        RunUntil(() => Wallet.Gems == gems + 50);
        RunUntil(static () => !Pages.IsTopPopup(StorePageNames.BuyMore));
        Assert.Equal(1, returns);
    }

    [Fact]
    public void Missing_energy_popup_closes_when_enough_energy_has_refilled()
    {
        StartInCityWith(static player => (player.playerWallet.energy, player.playerWallet.Gems) = (4, 0));
        Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(CurrencyType.ENERGY, 6)));
        RunUntilPopupOpens(StorePageNames.BuyMore);
        RunSeconds(1);
        var popup = World.Scenes.Find<StoreBuyMorePopup>()!;
        Clock.Advance(TimeSpan.FromMinutes(6));
        RunSeconds(1);
        Assert.Equal("5 / 6", popup.balanceText.Content);

        // the player also lacks the gems for the energy, so the popup now sells gems
        Press(popup.hcButton);
        Assert.True(popup.iapButton.Object.IsActiveInHierarchy);
        Clock.Advance(TimeSpan.FromMinutes(6));
        RunUntil(static () => IsCityIdle);
        Assert.Equal(6, Wallet.energy);
    }

    [Fact]
    public void Offer_popup_closes_when_its_product_is_delivered_late()
    {
        StartInCityWith(static _ => { });
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized && World.Scenes.FindAll<OfferIcon>().Exists(static icon => icon.IsOfferAvailable));
        StoreOfferQueue.Current.OpenOffer(World.Scenes.FindAll<OfferIcon>().Find(static icon => icon.Offer.id == "starter")!.Offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1.5f);
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentSettings.TestPaymentResult.Late;
        PressBuyButton("starter_bundle");
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuyError);
        RunSeconds(1);
        GoBack();
        Assert.Equal(StorePageNames.Offer, Pages.GetCurrentPopup());
        RunUntil(static () => Player.playerStoreData.GetAmountPurchased("starter_bundle") == 1);
        RunSeconds(1);
        Assert.NotEqual(StorePageNames.Offer, Pages.GetCurrentPopup());
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
    }

    [Fact]
    public void Remaining_time_in_the_offer_popup_counts_down()
    {
        StartInCityWith(static player => player.playerStatus.level = 10);
        RunUntil(() => World.Scenes.FindAll<OfferIcon>().Exists(static icon => icon is { IsOfferAvailable: true, Offer.id: "builder" }));
        Player.playerStoreData.groupsAvailability["builder_offer"].startedDate = Clock.GetUtcNow().UtcDateTime.AddHours(-47);
        StoreOfferQueue.Current.OpenOffer(World.Scenes.FindAll<OfferIcon>().Find(static icon => icon.Offer.id == "builder")!.Offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1);
        var clock = World.Scenes.Find<OfferBanner>()!.Object.Find("time")!.GetInBranch<Text>()!;
        var before = clock.Content;
        RunSeconds(1.5f);
        Assert.NotEqual(before, clock.Content);
    }

    /// <summary>Keeps the player busy in the city for eleven minutes, in which a new offer must not open.</summary>
    void KeepPlayerBusy()
    {
        StartInCityWith(static _ => { });
        RunUntil(() => World.Scenes.FindAll<OfferIcon>().Exists(static icon => icon.IsOfferAvailable));
        Drag(World.Ui.ScreenSizeInPixels / 2, new(60, 0));
        for (var minute = 0; minute < 11; minute++)
            RunSeconds(60);
        Assert.Equal(1, StoreOfferQueue.Current.OfferCountThisSession);
        Assert.False(Pages.HasPopupOpen);
    }

    [Fact]
    public void Offer_that_was_never_shown_opens_after_the_next_game_start()
    {
        KeepPlayerBusy();
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityLoaded();
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1);
        Assert.Equal(1, Player.playerStoreData.bannersSeen.Values.Sum(static seen => seen.amountSeen));
    }

    [Fact]
    public void Waiting_offer_does_not_open_after_its_product_was_bought()
    {
        KeepPlayerBusy();
        var buying = IAPController.Instance.InitiatePurchase("starter_bundle");
        PayWithPracticeCard();
        WaitForTask(buying);
        RunSeconds(1);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityLoaded();
        var remainingSteps = 900;
        RunUntil(() => Pages.IsTopPopup(StorePageNames.Offer) || remainingSteps-- == 0);
        Assert.NotEqual(StorePageNames.Offer, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Starter_offer_returns_after_restoring_a_save_from_before_its_purchase()
    {
        StartInCityWith(static _ => { });
        RunUntil(IsOffered);
        var copy = GameJson.Serialize(ServerPlayer);
        var buying = IAPController.Instance.InitiatePurchase("starter_bundle");
        PayWithPracticeCard();
        WaitForTask(buying);
        RunUntil(() => !IsOffered());
        WaitForTask(SendAsStaff("save-full-game-state", copy));
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        RunUntil(IsOffered);

        bool IsOffered() => IAPController.Instance.hasSuccessfullyInitialized
            && World.Scenes.FindAll<OfferIcon>().Exists(static icon => icon is { IsOfferAvailable: true, Offer.id: "starter" });
    }

    [Fact]
    public void Store_works_after_a_game_restart_and_a_language_change()
    {
        StartInCity();
        OpenStore("SC");
        Assert.False(World.Cameras.IsWorldVisible);

        // reports new power-ups, whose counters must appear below the shop's sign
        Send(new TriggerGameUpdateUpdatableValueEvent([.. new[] { CurrencyType.POWER_UP_KICK, CurrencyType.POWER_UP_WALLET }
            .Select(static kind => new RewardValueData { rewardSubType = kind, value = 1 })], false));
        RunSeconds(1);
        var sign = World.Scenes.Find<StoreGroup>()!.Object.Find("sign")!.Position;
        var counters = World.Scenes.Find<BalanceChangeToasts>()!;
        var first = counters.FindVisibleIcon(CurrencyType.POWER_UP_KICK)!.Position;
        var second = counters.FindVisibleIcon(CurrencyType.POWER_UP_WALLET)!.Position;
        Assert.Equal(first.Y, second.Y);
        Assert.True(first.Y < sign.Y - 100 && first.X != second.X);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        Assert.True(World.Cameras.IsWorldVisible);
        StringTables.Language = "de";
        RunSteps(10);
        OpenStore("SC");
        Assert.Contains(World.Scenes.FindAll<Text>(), static text => text.Content == "Münzen" && text.Object.IsActiveInHierarchy);
        StringTables.Language = "en";
    }

    /// <summary>Taps fast at random in the store. The store must stay usable, and the balances must equal those on the server.</summary>
    [Fact]
    public void Random_taps_neither_lock_the_store_nor_corrupt_the_balances()
    {
        StartInCity();
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        OpenStore("SC");
        var coins = Wallet.Coins;
        var gems = Wallet.Gems;
        var random = new Random(5);
        for (var taps = 0; taps < 400; taps++)
        {
            World.Tap(new Vector3(random.Next(1280), random.Next(720), 0));
            StepWorld(random.Next(1, 12));
        }

        for (var backs = 0; Pages.HasPopupOpen || World.Scenes.Find<PaymentWindow>() is not null; backs++)
        {
            Assert.True(backs < 20, $"locked at {Pages.GetCurrentPopup()}");
            GoBack();
        }

        RunUntil(static () => IsCityIdle);
        Assert.Equal(ServerPlayer.playerWallet.Coins, Wallet.Coins);
        Assert.Equal(ServerPlayer.playerWallet.Gems, Wallet.Gems);
        Assert.True(World.Cameras.IsWorldVisible);
    }
}
