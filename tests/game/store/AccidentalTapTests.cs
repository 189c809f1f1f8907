using Tests.Game.City;
using Vantor.Theatre;

namespace Tests.Game.Purchases;

/// <summary>Tests fast repeated taps on a position at which another button appears in the meantime. They must neither press it nor buy anything.</summary>
public sealed class AccidentalTapTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Waits until a button appears under the pointer, and then taps there fast. The player must keep all coins and gems.</summary>
    void AssertFastTapsAtPointerBuyNothing()
    {
        RunUntil(HasButtonAppearedUnderPointer);
        AssertMoneyIsKept(() => TapRepeatedly(World.Input.PointerPosition, count: 5, stepsBetween: 8));

        bool HasButtonAppearedUnderPointer()
        {
            var element = World.Ui.Input.FindElementAt(World.Input.PointerPosition);
            return element?.GetInParents<AccidentalTapGuard>() is { IsBlockingTaps: true };
        }
    }

    /// <summary>Lets the player tap, which must change neither the gems nor the coins.</summary>
    static void AssertMoneyIsKept(Action tap)
    {
        var gems = Player.playerWallet.Gems;
        var coins = Player.playerWallet.Coins;
        tap();
        Assert.Equal(gems, Player.playerWallet.Gems);
        Assert.Equal(coins, Player.playerWallet.Coins);
    }

    void TapRepeatedly(Vector2 position, int count, int stepsBetween)
    {
        for (var taps = 0; taps < count; taps++)
        {
            World.TapAt(position);
            RunSteps(stepsBetween);
        }
    }

    /// <summary>Moves the pointer without touching the screen, and waits a few frames.</summary>
    void MovePointer(Vector2 position)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, position));
        RunSteps(5);
    }

    [Fact]
    public void Fast_taps_while_a_pawnshop_offer_opens_neither_sell_nor_buy_anything()
    {
        StartInCity();
        var shop = EnterPawnshopWithOffer();

        // opens the offer once, to find the positions of its buttons
        var offerButton = shop.GetSlots().Find(HasBuyer)!.checkOfferButton.button!;
        offerButton.Click();
        RunSeconds(1.5f);
        var buttonPositions = shop.offerPopup.Object.GetAllInBranch<AccidentalTapGuard>().ConvertAll(static button => button.Rect.WorldBounds.Centre);
        foreach (var position in buttonPositions)
        {
            // the player taps fast where the button appears
            CloseOffer();
            MovePointer(position);
            offerButton.Click();
            AssertFastTapsAtPointerBuyNothing();

            // a second finger hits the button just after it has appeared, while the pointer was elsewhere
            CloseOffer();
            MovePointer(Vector2.One);
            AssertMoneyIsKept(() =>
            {
                offerButton.Click();
                RunSteps(12);
                World.TapAt(position);
                RunSeconds(0.5f);
            });
        }

        void CloseOffer()
        {
            GoBack();
            RunSeconds(1);
        }
    }

    /// <summary>Enters the pawnshop, and waits until somebody wants to buy an item there.</summary>
    PawnshopBuildingMenu EnterPawnshopWithOffer()
    {
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Exists(HasBuyer) == true);
        RunSeconds(2.5f);

        // closes the popup of a manager, who may be asking for work
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        shop.managerController.popUpManager.ClosePopUp();
        RunSeconds(1);
        return shop;
    }

    static bool HasBuyer(SlotPawnshop slot) => slot.GetOfferData() is { HasBuyer: true };

    [Fact]
    public void Fast_taps_do_not_buy_a_store_offer_that_opens_by_itself()
    {
        StartInCity();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        RunUntil(() => FindAvailableOffer() is not null);

        // the popup of an offer that has already ended must close by itself, and leave the city usable
        StoreOfferQueue.Current.AddOffer(new() { groupId = "over" });
        RunUntil(static () => Pages.HasPopupOpen);
        RunUntil(static () => !Pages.HasPopupOpen);
        RunSteps(15);
        Assert.True(World.Scenes.FindObject("to the auctions")!.Get<Button>()!.CanBeTapped);

        // opens an available offer once, to find the position of its price
        var offer = FindAvailableOffer()!;
        var pricePosition = OpenOfferAndFindPrice(offer);
        GoBack();

        // the offer opens by itself while the player taps at this position, which must not start a payment
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, pricePosition));
        StoreOfferQueue.Current.AddOffer(offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        TapRepeatedly(pricePosition, count: 12, stepsBetween: 14);
        Assert.Null(CurrentPaymentWindow);

        // when the player opens the offer, a tap on its price must start the payment
        ReturnToCity();
        World.TapAt(OpenOfferAndFindPrice(offer));
        RunUntil(() => CurrentPaymentWindow is not null);

        // a restart of the game must close the payment window
        ReopenGame();
        RunUntilCityIsIdle();
        Assert.Null(CurrentPaymentWindow);
    }

    PaymentWindow? CurrentPaymentWindow => World.Scenes.Find<PaymentWindow>();

    OfferBannerData? FindAvailableOffer() => World.Scenes.FindAll<OfferIcon>().Find(static icon => icon.IsOfferAvailable)?.Offer;

    /// <summary>Opens an offer of the store, and returns the position of the button with its price.</summary>
    Vector2 OpenOfferAndFindPrice(OfferBannerData offer)
    {
        StoreOfferQueue.Current.OpenOffer(offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1.5f);
        return World.Scenes.FindAll<BuyButtonStore>().Find(static button => button.Object.IsActiveInHierarchy)!.Rect.WorldBounds.Centre;
    }

    /// <summary>Presses the back key until no page or popup is open above the city.</summary>
    void ReturnToCity()
    {
        while (!IsCityIdle)
        {
            GoBack();
            RunSeconds(1);
        }
    }

    [Fact]
    public void Repeated_taps_on_a_price_do_not_confirm_the_payment()
    {
        StartInCity();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
        RunUntilPopupOpens(RemoveAdsOfferPopup.PageName);
        RunSeconds(1.5f);

        // taps the price three times; the button that confirms the payment appears at the same position
        var pricePosition = World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton.Rect.WorldBounds.Centre;
        TapRepeatedly(pricePosition, count: 3, stepsBetween: 16);

        // the payment window must still wait for the player's decision
        Assert.True(CurrentPaymentWindow!.buttonRow.IsActiveInHierarchy);

        // a second later, a tap at this position confirms the payment
        RunSeconds(1);
        World.TapAt(pricePosition);
        RunUntil(() => Player.playerWallet.hasDisabledInterstitials);
    }

    [Fact]
    public void Payment_window_does_not_open_after_a_game_restart_during_a_purchase()
    {
        StartInCity();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        var product = GameData.StoreSettings.storeData.products.First(static product => product.productCostType == CurrencyType.REAL_MONEY);

        // starts a purchase, which first requests the current prices. The payment window opens when they have arrived
        IAPController.Instance.InitiatePurchase(product.gameProductId).Forget();

        // restarts the game before that, so the window must not open any more
        ReopenGame();
        RunUntilCityIsIdle();
        RunSeconds(1);
        Assert.Null(CurrentPaymentWindow);
    }

    [Fact]
    public void Repeated_taps_on_a_lot_do_not_buy_it()
    {
        var lot = StartWithLotForSale();

        // opens the lot's page once, to find the position of the button that buys the lot
        OpenLotPage();
        RunSeconds(1);
        var buyControls = World.Scenes.FindAll<LandPurchaseControls>().Find(static controls => controls.Object.IsActiveInHierarchy)!;
        var buttonPosition = buyControls.buyButton.Rect.WorldBounds.Centre;
        GoBackToCity();
        RunSeconds(1);

        // opens the page again while the pointer is at this position
        MovePointer(buttonPosition);
        OpenLotPage();
        AssertFastTapsAtPointerBuyNothing();
        Assert.Same(lot, City.SelectedLot);

        void OpenLotPage()
        {
            lot.OnTapLot();
            RunUntil(static () => Pages.currentPage == CityPages.BuyLot);
        }
    }

    /// <summary>Starts with a rich player who doesn't own one of the lots, and returns this lot.</summary>
    LotView StartWithLotForSale()
    {
        var lotId = "";
        StartInCityWith(player =>
        {
            player.playerStatus.level = 50;
            player.playerWallet.Coins = 1_000_000;

            // takes a garden away from the player, together with its lot
            var garden = player.playerCity.buildingsData.FindLast(static building => building.buildingType == BuildingType.DECORATION)!;
            lotId = garden.lotConfigId;
            player.playerCity.buildingsData.Remove(garden);
            player.playerCity.lotsData.RemoveAll(lot => lot.lotConfigId == lotId);
        });
        return City.GetLotView(lotId)!;
    }

    [Fact]
    public void Repeated_taps_on_the_catalog_close_button_open_nothing_in_the_city()
    {
        StartInCity();
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        RunUntil(() => World.Scenes.Find<CatalogMenuView>() is { Object.IsActiveInHierarchy: true, interactableCanvas.IsInteractable: true });
        RunSeconds(1);
        var closeButton = World.Scenes.Find<CatalogMenuView>()!.Object.GetAllInBranch<Button>()
            .Find(static button => button is { Object.Name: "close", CanBeTapped: true })!;

        // the first tap closes the catalog, and the others must not hit anything in the city behind it
        TapRepeatedly(closeButton.Rect.WorldBounds.Centre, count: 5, stepsBetween: 5);
        RunSeconds(1);
        Assert.Equal(CityPages.Main, Pages.currentPage);
        Assert.Equal("", Pages.GetCurrentPopup());
    }

    const int EnergyPackPriceInGems = 15;

    /// <summary>Opens the store at one of its sections, without waiting for it.</summary>
    static void OpenStore(string section) =>
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: section, goDirectlyToStore: true));

    /// <summary>Opens the store, waits until it has opened completely, and returns the button that buys a product.</summary>
    BuyButtonStore OpenStoreAndFindBuyButton(string productId, string storeSection)
    {
        OpenStore(storeSection);
        RunUntil(() => FindCard() is not null);
        RunSeconds(1.5f);
        return FindCard()!.buyButton;

        ProductCard? FindCard() => World.Scenes.FindAll<ProductCard>().Find(card => card.IsProductShown && card.ProductData.gameProductId == productId);
    }

    [Fact]
    public void Double_tap_buys_one_store_product_and_taps_while_scrolling_buy_none()
    {
        StartInCity();

        var gemsAfterPurchase = Player.playerWallet.Gems - EnergyPackPriceInGems;

        // a double tap must buy the energy pack once
        var buyButton = OpenStoreAndFindBuyButton("energy_pack_1", "ENERGY");
        Press(buyButton);
        RunSteps(14);
        Press(buyButton);
        RunSteps(14);
        Assert.Equal(gemsAfterPurchase, Player.playerWallet.Gems);
        Assert.Equal(gemsAfterPurchase, ServerPlayer.playerWallet.Gems);

        // while the store scrolls to another shop, taps on passing products must not buy anything
        RunSeconds(1);
        World.Scenes.Find<StoreController>()!.GoToStoreSession("HCGroup");
        for (var taps = 0; taps < 6; taps++)
        {
            PressAnyVisibleBuyButton();
            StepWorld(1);
        }

        RunSeconds(1);
        Assert.Equal(gemsAfterPurchase, Player.playerWallet.Gems);
        Assert.Equal(StorePageNames.Store, Pages.GetCurrentPopup());
        Assert.Null(CurrentPaymentWindow);
    }

    /// <summary>Presses one of the buy buttons that are completely on the screen now. Does nothing if there is none.</summary>
    void PressAnyVisibleBuyButton()
    {
        var visibleButton = World.Scenes.FindAll<BuyButtonStore>().Find(IsOnScreen);
        if (visibleButton is not null)
            Press(visibleButton);

        bool IsOnScreen(BuyButtonStore button)
        {
            var bounds = button.Rect.WorldBounds;
            return button.button.button.CanBeTapped && bounds.Min.X > 0 && bounds.Max.X < World.Ui.ScreenSizeInPixels.X;
        }
    }

    [Fact]
    public void Double_tap_on_collect_does_not_leave_the_city_income_page()
    {
        StartInCity();
        SpendTimeInBackground(TimeSpan.FromHours(5));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);

        // the first tap collects the income. The second one must not hit another button at the same position
        var coins = Player.playerWallet.Coins;
        var collectButton = World.Scenes.FindAll<CityIncomeCell>().Find(static cell => cell.collectButton.button.CanBeTapped)!.collectButton;
        TapTwice(collectButton.Rect.WorldBounds.Centre, stepsBetween: 20);
        RunSeconds(1);
        Assert.True(Player.playerWallet.Coins > coins);
        Assert.Equal(CityPages.CityIncome, Pages.currentPage);
    }

    [Fact]
    public void Double_tap_on_a_task_reward_does_not_press_the_next_button()
    {
        // the player has completed a task, and opens the board to collect its reward
        StartInCityWith(static player =>
        {
            player.playerStatus.level = 30;
            var completedTask = player.playerTasks.season.tasks[0];
            completedTask.progress = completedTask.goal;
        });
        CloseAutomaticPopups();
        HubTasksController.OpenBoard(HubTasksTab.SEASON_TASKS);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1.5f);

        // taps twice near the right edge of the button. After the first tap, the button of the next task appears there
        var collectButton = World.Scenes.FindAll<ButtonUI>().Find(static button => button is { Object.Name: "collect", button.CanBeTapped: true })!;
        var bounds = collectButton.Rect.WorldBounds;
        var pointNearRightEdge = bounds.Min + bounds.Size * new Vector2(0.92f, 0.5f);
        TapTwice(pointNearRightEdge, stepsBetween: 20);
        RunSeconds(2);

        // that button would have closed the board
        Assert.Equal(HubTasksController.PageName, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Store_ignores_taps_while_it_is_opening()
    {
        StartInCity();
        var gems = Player.playerWallet.Gems;

        // opens the store once, to find the position of a buy button
        var buttonPosition = OpenStoreAndFindBuyButton("energy_pack_1", "ENERGY").Rect.WorldBounds.Centre;
        GoBack();

        // opens the store again, and taps at once where the button appears
        OpenStore("ENERGY");
        RunUntilPopupOpens(StorePageNames.Store);
        World.TapAt(buttonPosition);
        RunSeconds(1);
        Assert.Equal(gems, Player.playerWallet.Gems);

        // a later tap buys the product
        World.TapAt(buttonPosition);
        RunUntil(() => Player.playerWallet.Gems == gems - EnergyPackPriceInGems);
    }

    [Theory]
    [InlineData("leave the store")]
    [InlineData("leave")] // the button of the season's page
    public void Double_tap_on_a_leave_button_opens_nothing_in_the_city(string name)
    {
        StartInCity();
        if (name == "leave the store")
            OpenStore("ENERGY");
        else
            CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        RunUntil(() => World.Scenes.FindObject(name) is { IsActiveInHierarchy: true });
        RunSeconds(2);

        // the first tap leads back to the city, and the second one must not open anything there
        var buttonPosition = World.Scenes.FindObject(name)!.Rect!.WorldBounds.Centre;
        TapTwice(buttonPosition, stepsBetween: 22);
        RunSeconds(1);
        Assert.True(IsCityIdle);

        // the city has a button at the same position, which works a second later
        World.TapAt(buttonPosition);
        RunUntil(static () => Pages.HasPopupOpen);
    }

    [Fact]
    public void Double_tap_on_the_gifts_button_keeps_the_daily_rewards_popup_open()
    {
        StartInCity();

        // taps the gifts button twice; the popup's close button appears at the same position
        var buttonPosition = World.Scenes.FindObject("gifts_button")!.Rect!.WorldBounds.Centre;
        TapTwice(buttonPosition);
        RunSeconds(1);
        Assert.Equal(DailyRewardsPopup.PageName, Pages.GetCurrentPopup());

        // a second later, a tap there closes the popup
        World.TapAt(buttonPosition);
        RunUntil(static () => IsCityIdle);
    }

    [Theory]
    [InlineData("stay")] // answers the question whether to leave the game
    [InlineData("leave")] // answers the question whether to leave an ad
    [InlineData("disc")] // a round button at the edge of the screen, which moves the camera to a building outside the screen
    public void Double_tap_on_a_disappearing_button_does_not_tap_the_city_below(string name)
    {
        StartInCity();
        var position = ShowButton(name).Rect!.WorldBounds.Centre;
        var cityTapCount = 0;
        EventManager.Instance.AddListener<OnWorldTap>(_ => cityTapCount++);
        TapTwice(position, stepsBetween: 24);
        Assert.Equal(0, cityTapCount);

        // a tap on the disc has moved the camera, so this test ends here
        if (name == "disc")
            return;

        // a later tap reaches the city
        RunSteps(20);
        World.TapAt(position);
        RunUntil(() => cityTapCount == 1);
    }

    /// <summary>Opens what contains the button "stay", "leave" or "disc", and returns this button.</summary>
    SceneObject ShowButton(string name) => name switch
    {
        "stay" => AskWhetherToLeaveGame(),
        "leave" => AskWhetherToLeaveAd(),
        _ => ShowDiscOfDistantBuilding(),
    };

    /// <summary>Opens the question with the back key, and returns the button that closes it.</summary>
    SceneObject AskWhetherToLeaveGame()
    {
        GoBack();
        return World.Scenes.Find<QuitGamePopup>()!.Object.Find("stay")!;
    }

    /// <summary>Starts an ad, tries to close it before its end, and returns the button that really closes it.</summary>
    SceneObject AskWhetherToLeaveAd()
    {
        var ad = FakeMediationCanvas.OpenTheatre(PuppetPlay.AllPlays[0], isFree: false);
        ad.RequestClose();
        RunSeconds(1);
        return ad.Object.Find("leave")!;
    }

    /// <summary>Moves the camera to one end of the city. Returns the button at the edge of the screen that leads to a building outside it.</summary>
    SceneObject ShowDiscOfDistantBuilding()
    {
        var firstLot = City.LotsView.MinBy(static lot => lot.Object.Position.X)!;
        HelperCore.GoToTarget(firstLot.Object);
        RunSeconds(4);
        return World.Scenes.FindAll<NotificationIndicator>().Find(static indicator => indicator.PictureButton.CanBeTapped)!.PictureButton.Object;
    }

    [Fact]
    public void City_can_be_zoomed_and_dragged_immediately_after_closing_a_popup()
    {
        StartInCity();
        var camera = World.Scenes.Find<CityCameraController>()!;
        var cameraState = GameData.Get<RuntimeCameraStateScriptable>().Data;

        // opens a popup, and closes it with its button "stay"
        var stayButtonPosition = AskWhetherToLeaveGame().Rect!.WorldBounds.Centre;
        var initialCameraPosition = camera.cameraTarget.Position;
        var initialZoom = cameraState.GetCurrentZoom();
        World.TapAt(stayButtonPosition);
        RunSteps(15);

        // turning the mouse wheel where the button was must zoom the city
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, stayButtonPosition, ScrollNotches: new(0, 1)));
        StepWorld(2);
        Assert.NotEqual(initialZoom, cameraState.GetCurrentZoom());

        // dragging there must move the camera by some metres
        Drag(stayButtonPosition, new(-300, 0));
        RunSeconds(0.5f);
        var metresMoved = Vector3.Distance(initialCameraPosition, camera.cameraTarget.Position);
        Assert.InRange(metresMoved, 5, 50);
    }

    [Fact]
    public void Double_tap_on_an_item_of_a_mystery_box_still_shows_the_amounts()
    {
        StartInCity();

        // opens a mystery box, to find the position of the button "continue", which appears after the item
        OpenBoxUntilItemAppears();
        World.TapAt(World.Ui.ScreenSizeInPixels / 2);
        RunUntil(() => FindContinueButton() is not null);
        RunSeconds(1);
        var position = FindContinueButton()!.Rect.WorldBounds.Centre;
        World.TapAt(position);
        RunUntil(() => FindContinueButton() is null);
        RunSeconds(1);

        // opens another one, and taps its item twice at this position. The button must ignore the second tap
        OpenBoxUntilItemAppears();
        TapTwice(position, stepsBetween: 18);
        RunSeconds(1);
        Assert.NotNull(FindContinueButton());

        // a later tap closes the page
        World.TapAt(position);
        RunUntil(() => FindContinueButton() is null);

        void OpenBoxUntilItemAppears()
        {
            Send(new TriggerRewardBox([
                new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.SC), value = 200 },
                new() { rewardType = EnumType.ITEM, rewardSubType = "jade_frog", value = 1 }], mysteryBoxId: "gold_box"));
            RunUntil(static () => World.Current.Scenes.FindAll<NewItemCollected>().Exists(static page => page.uiPage.isPageEnabled));
            RunSeconds(1);
        }

        Button? FindContinueButton() => World.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "continue", CanBeTapped: true });
    }

    [Fact]
    public void Fast_taps_while_the_missing_coins_popup_opens_buy_nothing()
    {
        StartInCity();

        // opens the popup once, to find the position of the button that buys coins for gems
        OpenMissingCoinsPopup();
        RunSeconds(1);
        var buttonPosition = World.Scenes.Find<StoreBuyMorePopup>()!.hcButton.Rect.WorldBounds.Centre;
        GoBack();

        // opens it again while the pointer is at this position
        MovePointer(buttonPosition);
        OpenMissingCoinsPopup();
        AssertFastTapsAtPointerBuyNothing();

        // this popup opens when the player can't pay a price
        void OpenMissingCoinsPopup()
        {
            var unaffordablePrice = Currencies.CreateCost(CurrencyType.SC, Player.playerWallet.Coins + 1000);
            Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", costData: unaffordablePrice));
            RunUntilPopupOpens(StorePageNames.MissingCurrency);
        }
    }
}
