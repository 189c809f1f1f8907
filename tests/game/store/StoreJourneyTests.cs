using Tests.Game.City;
using static Vantor.TestPaymentSettings;

namespace Tests.Game.Purchases;

/// <summary>Tests the store, its offers, and the popups that sell missing coins, gems or energy.</summary>
public sealed class StoreJourneyTests : CityGameTest
{
    // the contents and prices of the products that these tests buy
    const int GemsInPack = 110, CoinsInPack = 1500, CoinPackPriceInGems = 90, SilverBoxPriceInGems = 30;

    PlayerWalletData Wallet => Player.playerWallet;

    StoreController Store => World.Scenes.Find<StoreController>()!;

    /// <summary>Starts the game with a player at level 9 who owns 20,000 coins, without further changes.</summary>
    void StartInCityAtLevel9() => StartInCityWith(prepare: static _ => { });

    /// <summary>Opens the store at one of its shops, and waits until all shops are built.</summary>
    /// <param name="section">The id of the shop, or the currency that it sells.</param>
    void OpenStore(string section)
    {
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: section, goDirectlyToStore: true));
        RunUntil(() => World.Scenes.Find<StoreController>() is { page.isPageEnabled: true });

        // the shops are built one after another
        const string lastShopId = "ResourcePackages";
        RunUntil(() => World.Scenes.FindAll<StoreGroup>().Exists(static group => group.GroupData.groupId == lastShopId));
        RunSeconds(1.5f);
    }

    void WaitForPayments() => RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);

    /// <summary>Opens the popup that offers the missing amount of a currency, as if the player wanted to pay this price.</summary>
    void OfferMissingCurrency(CurrencyType currency, int price, Action? onReturnToSource = null)
    {
        var cost = Currencies.CreateCost(currency, price);
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", costData: cost, onReturnToSource: onReturnToSource));
        RunUntilPopupOpens(StorePageNames.MissingCurrency);
        RunSeconds(1);
    }

    /// <summary>Pays for a product that arrives a minute later, and closes the popup that tells the player to wait.</summary>
    void BuyWithLateDelivery(Component buyButton)
    {
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = TestPaymentResult.Late;
        Press(buyButton);
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.FailedOrLatePurchase);
        RunSeconds(1);
        GoBack();
    }

    OfferIcon? FindOfferIcon(string offerId) => World.Scenes.FindAll<OfferIcon>().Find(icon => icon.Offer.id == offerId);

    bool IsOfferAvailable(string offerId) => FindOfferIcon(offerId) is { IsOfferAvailable: true };

    void WaitForAnyOffer() => RunUntil(() => World.Scenes.FindAll<OfferIcon>().Exists(static icon => icon.IsOfferAvailable));

    ProductCard FindCard(string productId) => World.Scenes.FindAll<ProductCard>().Find(card => card.ProductData.gameProductId == productId)!;

    void PressBuyButton(string productId) => Press(FindCard(productId).buyButton);

    /// <summary>Scrolls the open store to one of its shops.</summary>
    void ScrollToShop(string shopId)
    {
        Store.GoToStoreSession(shopId);
        RunSeconds(1.5f);
    }

    /// <summary>Pays for a product with the practice card, and closes the popup that thanks for the purchase.</summary>
    void PayAndCloseSuccessPopup()
    {
        PayWithPracticeCard();
        RunUntilPopupOpens(StorePageNames.BuySuccess);
        RunSeconds(1);
        GoBack();
    }

    /// <summary>True if the page is open on which the player opens a mystery box.</summary>
    bool IsBoxPageOpen => World.Scenes.Find<RewardsView>() is { boxAnimationPanelTransition.hasEntered: true };

    /// <summary>Answers the question that appears when a purchase costs most of the player's gems.</summary>
    void ConfirmPurchase()
    {
        RunUntilPopupOpens(StorePageNames.PurchaseConfirmation);
        RunSeconds(1);
        const string questionName = "dear";
        Press(World.Scenes.FindObject(questionName)!.Find("yes")!.Get<Button>()!);
    }

    [Fact]
    public void Store_purchases_are_kept_after_a_game_restart()
    {
        StartInCity();
        WaitForPayments();
        var coins = Wallet.Coins;
        var gems = Wallet.Gems;

        // buys gems for money
        OpenStore("HC");
        Assert.Equal("HCGroup", Store.tabsGroup.selectedTab?.id);
        PressBuyButton("hc_pack_2");
        PayAndCloseSuccessPopup();
        RunUntilPopupOpens(StorePageNames.Store);
        gems += GemsInPack;
        Assert.Equal(gems, Wallet.Gems);

        // buys coins for gems, which must not happen before the player has confirmed it
        ScrollToShop("SCGroup");
        AssertUnaffordablePriceStaysGrey();
        PressBuyButton("sc_pack_1");
        RunUntilPopupOpens(StorePageNames.PurchaseConfirmation);
        Assert.Equal(coins, ServerPlayer.playerWallet.Coins);
        Assert.Equal(gems, ServerPlayer.playerWallet.Gems);
        ConfirmPurchase();
        RunUntil(() => Wallet.Coins == coins + CoinsInPack);

        // buys a mystery box for gems, and waits until its page opens or the server has taken the price
        ScrollToShop("boxes");
        PressBuyButton("box_silver");
        ConfirmPurchase();
        var remainingGems = gems - CoinPackPriceInGems - SilverBoxPriceInGems;
        RunUntil(() => IsBoxPageOpen || ServerPlayer.playerWallet.Gems == remainingGems);

        // after a restart of the game, it must show the same balances as the server
        var coinsOnServer = ServerPlayer.playerWallet.Coins;
        var gemsOnServer = ServerPlayer.playerWallet.Gems;
        ReopenGame();
        RunUntilCityIsIdle();
        Assert.Equal(coinsOnServer, Wallet.Coins);
        Assert.Equal(gemsOnServer, Wallet.Gems);

        // three purchases must have been counted: the gems, the coins and the box
        Assert.Equal(3, Player.playerStoreData.purchaseCount);
    }

    /// <summary>Checks that a price in gems that the player can't pay keeps the colours of a disabled button, even while it is pressed.</summary>
    void AssertUnaffordablePriceStaysGrey()
    {
        var expensiveCard = World.Scenes.FindAll<ProductCard>().Find(card => CostsTooManyGems(card.ProductData))!;
        var button = expensiveCard.buyButton.Object.Get<Button>()!;

        // lets the button look as if a finger were on it
        button.StateChanged!(ControlState.Pressed);
        Assert.Equal(Theme.Grey, button.Object.Get<BoxGraphic>()!.Style.FillColour);
        Assert.Equal(Theme.DisabledTextColour, button.Object.GetInBranch<Text>()!.Style.Colour);

        bool CostsTooManyGems(ProductData product) => product.productCostType == CurrencyType.HC && product.pricing.cost > Wallet.Gems;
    }

    [Fact]
    public void Store_that_is_closed_before_its_shops_are_built_stays_closed_until_reopened()
    {
        StartInCityAtLevel9();
        Send(new TriggerOpenPopup(StorePageNames.Store));
        RunUntil(() => World.Scenes.FindAll<StoreGroup>().Count == 3);
        Send(new TriggerClosePopup());
        RunSeconds(2);
        Assert.False(Store.storeWindow.IsActiveSelf);

        OpenStore("HC");
        Assert.True(Store.storeWindow.IsActiveSelf);
        GoBackToCity();
    }

    [Fact]
    public void Tab_of_the_chosen_shop_stays_selected()
    {
        StartInCity();

        // in a wide window, the last shop can't get to the middle
        World.Ui.ScreenSizeInPixels = new(1400, 720);
        OpenStore("ResourcePackages");
        Assert.Equal("ResourcePackages", Store.tabsGroup.selectedTab?.id);

        // on the way back to the gems, the store passes other shops
        Store.GoToStoreSession("HCGroup");
        RunSeconds(0.2f);
        Assert.Equal("HCGroup", Store.tabsGroup.selectedTab?.id);
    }

    [Fact]
    public void Store_stays_open_behind_mystery_box_contents_and_reports_new_products()
    {
        StartInCity();
        OpenStore("boxes");

        // the store must stay visible behind the popup that lists the contents of a mystery box
        var infoButton = FindCard("box_silver").Object.GetAllInBranch<Button>().Find(static button => button.Object.Name == "what is in it")!;
        Press(infoButton);
        RunUntilPopupOpens(MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO);
        Assert.True(Store.storeWindow.IsActiveSelf);

        // when the player closes the store, all its products count as seen
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunUntil(static () => IsCityIdle);
        Assert.False(StoreController.HasNewProduct);

        // at level 8, the store has more products
        changesOnlyClientData = true; // the server doesn't know this level
        Player.playerStatus.level = 8;
        Assert.True(StoreController.HasNewProduct);
    }

    [Fact]
    public void Items_from_mystery_boxes_opened_during_a_city_visit_enter_the_album()
    {
        StartInCityWith(static player =>
        {
            player.playerWallet.busTicket = 1;
            player.playerWallet.Gems = 1000;
        });
        var initialItemCount = Player.playerInventory.itemsData.Count;
        VisitOtherCity();
        OpenStore("boxes");
        PressBuyButton("box_gold");
        RunUntil(() => IsBoxPageOpen);

        // the Enter key opens the box and takes the items out
        while (Player.playerInventory.itemsData.Count == initialItemCount)
        {
            Press(Key.Enter);
            RunSeconds(0.5f);
        }

        // back in the own city, the album must contain all items that the player owns
        ReturnFromVisit();
        var album = GameData.Catalog;
        Assert.All(Player.playerInventory.itemsData, item => Assert.True(album.HasDiscoveredItem(item.itemConfigId), item.itemConfigId));
    }

    /// <summary>Presses the back key until the player is in the own city again.</summary>
    void ReturnFromVisit()
    {
        while (Player.isVisitingCity)
        {
            RunSeconds(1);
            GoBack();
        }

        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Store_is_no_longer_marked_as_new_after_its_first_visit()
    {
        StartInCityAtLevel9();
        var newBadge = World.Scenes.FindAll<NotificationUI>().Find(static notification => notification.key == "seen_store")!;
        Assert.True(newBadge.IsNew);

        OpenStore("SC");
        Assert.False(newBadge.IsNew);
    }

    [Fact]
    public void Purchase_confirmation_stays_open_behind_an_error_about_another_purchase()
    {
        StartInCity();

        // asks whether the player really wants to buy a mystery box
        var product = GameData.StoreSettings.storeData.GetProductByID("box_gold")!;
        PurchasePopups.AskForConfirmation(product, onConfirmed: static () => { });
        RunSeconds(1);

        // reports that another purchase has failed, and closes this report
        PurchasePopups.ShowError(new(PurchaseOutcome.Failed)).Forget();
        RunUntilPopupOpens(StorePageNames.FailedOrLatePurchase);
        RunSeconds(1);
        GoBack();
        Assert.Equal(StorePageNames.PurchaseConfirmation, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Repeated_taps_on_the_free_daily_energy_do_not_start_an_ad()
    {
        StartInCity();
        OpenStore("ENERGY");
        var energyButton = FindCard("energy_ad").buyButton.Object.Get<Button>()!;
        RunUntil(() => energyButton.CanBeTapped);
        var position = new Vector3(energyButton.Rect.WorldBounds.Centre, 0);

        // the first tap gets the free energy. After that, the same button offers an ad, which the other taps must not start
        for (var taps = 0; taps < 5; taps++)
        {
            World.Tap(position);
            RunSteps(8);
            var openAd = World.Scenes.Find<Vantor.Theatre.FakeMediationCanvas>();
            Assert.Null(openAd);
        }

        // the free energy counts as the first ad of the day
        var watchedAdCount = GameData.AdsState.GetRewardedAdState("energy_ad")!.dailyAmountUsed;
        Assert.Equal(1, watchedAdCount);
    }

    [Fact]
    public void Free_store_product_delivers_rewards_that_the_server_gives_for_ads()
    {
        StartInCity();
        OpenStore("ENERGY");
        var gems = Wallet.Gems;

        // usually, the server gives energy for this product; with the id of another ad, it gives a gem
        var energyCard = FindCard("energy_ad");
        energyCard.ProductData.gameProductId = "CityBuilding~CityFreeReward";

        // the player must get the gem from the server, although the card shows energy
        Press(energyCard.buyButton);
        RunUntil(() => Wallet.Gems == gems + 1);
    }

    [Fact]
    public void Missing_coins_popup_sells_gems_first_if_the_player_also_lacks_them()
    {
        StartInCity();
        WaitForPayments();

        // shows the popup for energy, which has no button to the store
        OfferMissingCurrency(CurrencyType.ENERGY, Wallet.energy + 1);
        GoBack();

        // in the popup for coins, the button to the store must be there again, and as wide as the other one
        var coins = Wallet.Coins;
        var returnCount = 0;
        OfferMissingCurrency(CurrencyType.SC, coins + 1000, onReturnToSource: () => returnCount++);
        var popup = World.Scenes.Find<StoreBuyMorePopup>()!;
        Assert.Equal(popup.hcButton.Rect.Size.X, popup.storeButton.Rect!.Size.X, 1f);

        // the player has too few gems for the coins, so the popup must sell gems first
        Press(popup.hcButton);
        RunSeconds(0.5f);
        Press(popup.iapButton);
        PayAndCloseSuccessPopup();

        // then it must sell the coins, close, and return to where the player came from
        RunUntil(() => Pages.IsTopPopup(StorePageNames.MissingCurrency) && popup.hcButton.Object.IsActiveInHierarchy);
        RunSeconds(1);
        Press(popup.hcButton);
        RunUntil(static () => IsCityIdle);
        Assert.Equal(coins + CoinsInPack, Wallet.Coins);
        Assert.Equal(1, returnCount);
    }

    [Fact]
    public void Missing_gems_popup_closes_when_purchased_gems_arrive_late()
    {
        StartInCity();
        WaitForPayments();
        var gems = Wallet.Gems;
        var returnCount = 0;

        // the player lacks 30 gems, so the popup sells the smallest pack of gems
        const int gemsInSmallestPack = 50;
        OfferMissingCurrency(CurrencyType.HC, price: gems + 30, onReturnToSource: () => returnCount++);

        // the popup must stay open while the gems are paid, but not delivered
        BuyWithLateDelivery(World.Scenes.Find<StoreBuyMorePopup>()!.iapButton);
        Assert.Equal(StorePageNames.MissingCurrency, Pages.GetCurrentPopup());

        // the gems arrive later. The popup must then close and return to where the player came from
        RunUntil(() => Wallet.Gems == gems + gemsInSmallestPack);
        RunUntil(static () => !Pages.IsTopPopup(StorePageNames.MissingCurrency));
        Assert.Equal(1, returnCount);
    }

    [Fact]
    public void Missing_energy_popup_closes_when_enough_energy_has_refilled()
    {
        // the player lacks two units of energy
        const int initialEnergy = 4, neededEnergy = 6;
        StartInCityWith(static player =>
        {
            player.playerWallet.energy = initialEnergy;
            player.playerWallet.Gems = 0;
        });
        OfferMissingCurrency(CurrencyType.ENERGY, neededEnergy);
        var popup = World.Scenes.Find<StoreBuyMorePopup>()!;

        // every six minutes, the player gets one unit
        var refillTime = TimeSpan.FromMinutes(6);
        Clock.Advance(refillTime);
        RunSeconds(1);
        Assert.Equal($"{initialEnergy + 1} / {neededEnergy}", popup.balanceText.Content);

        // tries to buy the last unit for gems. The player has no gems, so the popup now sells gems for money
        Press(popup.hcButton);
        Assert.True(popup.iapButton.Object.IsActiveInHierarchy);

        // when the player gets the last unit, the popup must close, although it was selling gems
        Clock.Advance(refillTime);
        RunUntil(static () => IsCityIdle);
        Assert.Equal(neededEnergy, Wallet.energy);
    }

    [Fact]
    public void Offer_popup_closes_when_its_product_is_delivered_late()
    {
        StartInCityAtLevel9();
        WaitForPayments();
        WaitForAnyOffer();
        StoreOfferQueue.Current.OpenOffer(FindOfferIcon("starter")!.Offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1.5f);

        // the offer must stay open while its product is paid, but not delivered
        BuyWithLateDelivery(FindCard("starter_bundle").buyButton);
        Assert.Equal(StorePageNames.Offer, Pages.GetCurrentPopup());

        // it must close by itself when the product is delivered
        RunUntil(static () => Player.playerStoreData.GetAmountPurchased("starter_bundle") == 1);
        RunSeconds(1);
        Assert.NotEqual(StorePageNames.Offer, Pages.GetCurrentPopup());

        // the city must still be usable after a restart
        ReopenGame();
        RunUntilCityIsIdle();
    }

    [Fact]
    public void Offer_popup_shows_the_chosen_offer_after_the_purchase_of_another()
    {
        StartInCityWith(static player => player.playerStatus.level = 10);
        RunUntil(() => IsOfferAvailable("trailer") && IsOfferAvailable("builder"));
        StoreOfferQueue.Current.OpenOffer(FindOfferIcon("trailer")!.Offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1);

        // after a purchase, the offer closes together with the popup that shows the bought product
        PurchasePopups.ShowSuccess(GameData.StoreSettings.storeData.GetProductByID("car_bucket")).Forget();
        RunUntilPopupOpens(StorePageNames.BuySuccess);
        RunSeconds(1);
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunSeconds(1);

        StoreOfferQueue.Current.OpenOffer(FindOfferIcon("builder")!.Offer);
        Assert.Equal("builder", World.Scenes.Find<OfferBanner>()!.currentData?.id);
    }

    [Fact]
    public void Remaining_time_in_the_offer_popup_counts_down()
    {
        StartInCityWith(static player => player.playerStatus.level = 10);
        RunUntil(() => IsOfferAvailable("builder"));

        // the offer lasts 48 hours, and has begun 47 hours ago. In its last hour, the remaining time is shown with seconds
        Player.playerStoreData.groupsAvailability["builder_offer"].startedDate = Clock.GetUtcNow().UtcDateTime.AddHours(-47);
        StoreOfferQueue.Current.OpenOffer(FindOfferIcon("builder")!.Offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1);

        var timeText = World.Scenes.Find<OfferBanner>()!.Object.Find("time")!.GetInBranch<Text>()!;
        var initialContent = timeText.Content;
        RunSeconds(1.5f);
        Assert.NotEqual(initialContent, timeText.Content);
    }

    /// <summary>Starts the game with a new offer that waits in a queue, because the player is busy in the city.</summary>
    void StartWithWaitingOffer()
    {
        StartInCityAtLevel9();
        WaitForAnyOffer();

        // after a drag in the city, the player counts as busy until another page has been opened and closed
        Drag(World.Ui.ScreenSizeInPixels / 2, new(60, 0));

        // eleven minutes later, the offer must still be waiting
        for (var minute = 0; minute < 11; minute++)
            RunSeconds(60);
        Assert.Equal(1, StoreOfferQueue.Current.OfferCountThisSession);
        Assert.False(Pages.HasPopupOpen);
    }

    [Fact]
    public void Offer_that_was_never_shown_opens_after_the_next_game_start()
    {
        StartWithWaitingOffer();

        // after a restart, the offer must open by itself
        ReopenGame();
        RunUntilCityLoaded();
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1);

        // no other offer may have opened by itself
        var openingCount = Player.playerStoreData.bannersSeen.Values.Sum(static offer => offer.amountSeen);
        Assert.Equal(1, openingCount);
    }

    [Fact]
    public void Waiting_offer_does_not_open_after_its_product_was_bought()
    {
        // buys the product of the offer before the offer has opened
        StartWithWaitingOffer();
        BuyStarterBundle();
        RunSeconds(1);

        // gives the offer 15 seconds to open after a restart
        ReopenGame();
        RunUntilCityLoaded();
        for (var step = 0; step < 15 * GameTime.StepsPerSecond && !Pages.IsTopPopup(StorePageNames.Offer); step++)
            RunSteps(1);
        Assert.NotEqual(StorePageNames.Offer, Pages.GetCurrentPopup());
    }

    void BuyStarterBundle()
    {
        var purchase = IAPController.Instance.InitiatePurchase("starter_bundle");
        PayWithPracticeCard();
        WaitForTask(purchase);
    }

    [Fact]
    public void Starter_offer_returns_after_restoring_a_save_from_before_its_purchase()
    {
        StartInCityAtLevel9();
        RunUntil(IsOffered);
        var saveBeforePurchase = GameJson.Serialize(ServerPlayer);
        BuyStarterBundle();
        RunUntil(() => !IsOffered());

        // restores the save on the server, in which the product wasn't bought yet
        WaitForTask(SendAsStaff("save-full-game-state", saveBeforePurchase));
        ReopenGame();
        RunUntilCityIsIdle();
        RunUntil(IsOffered);

        bool IsOffered() => IAPController.Instance.hasSuccessfullyInitialized && IsOfferAvailable("starter");
    }

    [Fact]
    public void Store_stays_readable_with_notices_after_a_restart_and_in_another_language()
    {
        // the store hides the city
        StartInCity();
        OpenStore("SC");
        Assert.False(World.Cameras.IsWorldVisible);

        // notices can appear above the store, but must not cover the sign with the shop's name
        AssertNoticesDoNotCoverShopSign();

        // the restart closes the store, so the city must be visible again
        ReopenGame();
        RunUntilCityIsIdle();
        Assert.True(World.Cameras.IsWorldVisible);

        // in German, the store must show the German word for coins
        StringTables.Language = "de";
        RunSteps(10);
        OpenStore("SC");
        Assert.Contains(World.Scenes.FindAll<Text>(), static text => text.Content == "Münzen" && text.Object.IsActiveInHierarchy);
        StringTables.Language = "en";
    }

    /// <summary>Shows notices about two new power-ups. They must appear side by side, and above the shops.</summary>
    void AssertNoticesDoNotCoverShopSign()
    {
        // tells the game that the player has received the power-ups
        RewardValueData[] newPowerUps =
        [
            new() { rewardSubType = CurrencyType.POWER_UP_KICK, value = 1 },
            new() { rewardSubType = CurrencyType.POWER_UP_WALLET, value = 1 },
        ];
        Send(new TriggerGameUpdateUpdatableValueEvent(newPowerUps, doFeedback: false));
        RunSeconds(1);

        // the notices must be side by side
        var notices = World.Scenes.Find<BalanceChangeToasts>()!;
        var kickPosition = notices.FindVisibleIcon(CurrencyType.POWER_UP_KICK)!.Position;
        var walletPosition = notices.FindVisibleIcon(CurrencyType.POWER_UP_WALLET)!.Position;
        Assert.Equal(kickPosition.Y, walletPosition.Y);
        Assert.NotEqual(kickPosition.X, walletPosition.X);

        // they must not cover the sign, which is the highest part of a shop
        var sign = World.Scenes.Find<StoreGroup>()!.Object.Find("sign")!;
        Assert.True(kickPosition.Y > sign.Rect!.WorldBounds.Max.Y);
    }

    [Fact]
    public void Random_taps_neither_lock_the_store_nor_corrupt_the_balances()
    {
        StartInCity();
        WaitForPayments();
        OpenStore("SC");
        const int screenWidth = 1280, screenHeight = 720;
        var random = new Random(5);
        for (var taps = 0; taps < 400; taps++)
        {
            World.Tap(new Vector3(random.Next(screenWidth), random.Next(screenHeight), 0));
            StepWorld(random.Next(1, 12));
        }

        // the back key must lead out of all open popups
        var backCount = 0;
        while (Pages.HasPopupOpen || World.Scenes.Find<PaymentWindow>() is not null)
        {
            Assert.True(backCount < 20, $"locked at {Pages.GetCurrentPopup()}");
            GoBack();
            backCount++;
        }

        RunUntil(static () => IsCityIdle);
        Assert.Equal(ServerPlayer.playerWallet.Coins, Wallet.Coins);
        Assert.Equal(ServerPlayer.playerWallet.Gems, Wallet.Gems);
        Assert.True(World.Cameras.IsWorldVisible);
    }
}
