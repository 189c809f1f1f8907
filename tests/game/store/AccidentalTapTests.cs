using Tests.Game.City;
using Vantor.Theatre;

namespace Tests.Game.Purchases;

/// <summary>Tests fast repeated taps on a position at which another button appears in the meantime. They must neither press it nor buy anything.</summary>
public sealed class AccidentalTapTests() : CityGameTest(SamplePlayerProgress.Full)
{
    void TapWhileBlocked()
    {
        RunUntil(() => World.Ui.Input.FindElementAt(World.Input.PointerPosition)?.GetInParents<AccidentalTapGuard>() is { IsBlockingTaps: true });
        var owned = (Player.playerWallet.Gems, Player.playerWallet.Coins);
        for (var taps = 0; taps < 5; taps++)
        {
            World.Tap(new Vector3(World.Input.PointerPosition, 0));
            RunSteps(8);
        }

        Assert.Equal(owned, (Player.playerWallet.Gems, Player.playerWallet.Coins));
    }

    [Fact]
    public void Fast_taps_while_a_pawnshop_offer_opens_neither_sell_nor_buy_anything()
    {
        StartInCity();
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Exists(IsOffered) == true);
        RunSeconds(2.5f);

        // closes the popup of a manager, who may be asking for work
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        shop.managerController.popUpManager.ClosePopUp();
        RunSeconds(1);
        var offer = shop.GetSlots().Find(IsOffered)!.checkOfferButton.button!;
        offer.Click();
        RunSeconds(1.5f);
        foreach (var position in shop.offerPopup.Object.GetAllInBranch<AccidentalTapGuard>().ConvertAll(static button => button.Rect.WorldBounds.Centre))
        {
            GoBack();
            RunSeconds(1);
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, position));
            RunSteps(5);
            offer.Click();
            TapWhileBlocked();

            // a second finger hits the button just after it has appeared, while the pointer was elsewhere
            GoBack();
            RunSeconds(1);
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, Vector2.One));
            RunSteps(5);
            var owned = (Player.playerWallet.Gems, Player.playerWallet.Coins);
            offer.Click();
            RunSteps(12);
            World.Tap(new(position, 0));
            RunSeconds(0.5f);
            Assert.Equal(owned, (Player.playerWallet.Gems, Player.playerWallet.Coins));
        }

        static bool IsOffered(SlotPawnshop slot) => slot.GetOfferData() is { HasBuyer: true };
    }

    [Fact]
    public void Fast_taps_do_not_buy_a_store_offer_that_opens_by_itself()
    {
        StartInCity();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        RunUntil(() => World.Scenes.FindAll<OfferIcon>().Exists(static icon => icon.IsOfferAvailable));

        // queues an offer that has already ended, which must neither open a popup nor block the next offer
        StoreOfferQueue.Current.AddOffer(new() { groupId = "over" });
        RunUntil(static () => Pages.HasPopupOpen);
        RunUntil(static () => !Pages.HasPopupOpen);
        RunSteps(15);
        Assert.True(World.Scenes.FindObject("to the auctions")!.Get<Button>()!.CanBeTapped);
        var offer = World.Scenes.FindAll<OfferIcon>().Find(static icon => icon.IsOfferAvailable)!.Offer;
        StoreOfferQueue.Current.OpenOffer(offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1.5f);
        var price = FindPrice();
        GoBack();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, price));
        StoreOfferQueue.Current.AddOffer(offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        for (var taps = 0; taps < 12; taps++)
        {
            World.Tap(new Vector3(price, 0));
            RunSteps(14);
        }

        Assert.Null(World.Scenes.Find<PaymentWindow>());

        // returns to the city and opens the offer again, because one of the taps has closed it
        while (!IsCityIdle)
        {
            GoBack();
            RunSeconds(1);
        }

        StoreOfferQueue.Current.OpenOffer(offer);
        RunUntilPopupOpens(StorePageNames.Offer);
        RunSeconds(1.5f);
        World.Tap(new Vector3(FindPrice(), 0));
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is not null);

        // restarts the game while the payment window is open, which must close the window
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        Assert.Null(World.Scenes.Find<PaymentWindow>());

        Vector2 FindPrice() => World.Scenes.FindAll<BuyButtonStore>().Find(static button => button.Object.IsActiveInHierarchy)!.Rect.WorldBounds.Centre;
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
        var price = World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton.Rect.WorldBounds.Centre;
        for (var taps = 0; taps < 3; taps++)
        {
            World.Tap(new(price, 0));
            RunSteps(16);
        }

        Assert.True(World.Scenes.Find<PaymentWindow>()!.buttonRow.IsActiveInHierarchy);
        RunSeconds(1);
        World.Tap(new(price, 0));
        RunUntil(() => Player.playerWallet.hasDisabledInterstitials);
    }

    [Fact]
    public void Payment_window_does_not_open_after_a_game_restart_during_a_purchase()
    {
        StartInCity();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        var pack = GameData.StoreSettings.storeData.products
            .First(static product => product.productCostType == CurrencyType.REAL_MONEY);
        IAPController.Instance.InitiatePurchase(pack.gameProductId).Forget();
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        RunSeconds(1);
        Assert.Null(World.Scenes.Find<PaymentWindow>());
    }

    [Fact]
    public void Repeated_taps_on_a_lot_do_not_buy_it()
    {
        var free = "";
        StartInCityWith(state =>
        {
            state.playerStatus.level = 50;
            state.playerWallet.Coins = 1_000_000;
            var garden = state.playerCity.buildingsData.FindLast(static building => building.buildingType == BuildingType.DECORATION)!;
            free = garden.lotConfigId;
            state.playerCity.buildingsData.Remove(garden);
            state.playerCity.lotsData.RemoveAll(lot => lot.lotConfigId == free);
        });
        var lot = City.GetLotView(free)!;
        Ask();
        RunSeconds(1);
        var position = World.Scenes.FindAll<LandPurchaseControls>().Find(static price => price.Object.IsActiveInHierarchy)!.buyButton.Rect.WorldBounds.Centre;
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, position));
        RunSteps(5);
        Ask();
        TapWhileBlocked();
        Assert.Same(lot, City.SelectedLot);

        void Ask()
        {
            lot.OnTapLot();
            RunUntil(static () => Pages.currentPage == CityPages.BuyLot);
        }
    }

    [Fact]
    public void Repeated_taps_on_the_catalog_close_button_open_nothing_in_the_city()
    {
        StartInCity();
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        RunUntil(() => World.Scenes.Find<CatalogMenuView>() is { Object.IsActiveInHierarchy: true, interactableCanvas.IsInteractable: true });
        RunSeconds(1);
        var cross = World.Scenes.Find<CatalogMenuView>()!.Object.GetAllInBranch<Button>()
            .Find(static button => button is { Object.Name: "close", CanBeTapped: true })!.Rect.WorldBounds.Centre;
        for (var taps = 0; taps < 5; taps++)
        {
            World.Tap(new(cross, 0));
            RunSteps(5);
        }

        RunSeconds(1);
        Assert.Equal(CityPages.Main, Pages.currentPage);
        Assert.Equal("", Pages.GetCurrentPopup());
    }

    Button OpenStoreAndFindPrice(string productName, string storeSection)
    {
        Send(new TriggerBuyMoreStore("", "", storeSection, goDirectlyToStore: true));
        RunUntil(() => Find() is not null);
        RunSeconds(1.5f);
        return Find()!.buyButton.button.button;

        ProductCard? Find() => World.Scenes.FindAll<ProductCard>().Find(card => card.IsProductShown && card.ProductData.gameProductId == productName);
    }

    [Fact]
    public void Double_tap_buys_one_store_product_and_taps_while_scrolling_buy_none()
    {
        StartInCity();
        var gems = Player.playerWallet.Gems;
        var price = OpenStoreAndFindPrice("energy_pack_1", "ENERGY");
        for (var taps = 0; taps < 2; taps++)
        {
            Press(price);
            RunSteps(14);
        }

        Assert.Equal(gems - 15, Player.playerWallet.Gems);
        Assert.Equal(gems - 15, ServerPlayer.playerWallet.Gems);

        RunSeconds(1);
        var store = World.Scenes.Find<StoreController>()!;
        store.GoToStoreSession("HCGroup");
        for (var taps = 0; taps < 6; taps++)
        {
            if (World.Scenes.FindAll<BuyButtonStore>().Find(button => button.button.button.CanBeTapped
                && button.Rect.WorldBounds.Min.X > 0 && button.Rect.WorldBounds.Max.X < World.Ui.ScreenSizeInPixels.X) is { } passing)
                Press(passing);
            StepWorld(1);
        }

        RunSeconds(1);
        Assert.Equal(gems - 15, Player.playerWallet.Gems);
        Assert.Equal(StorePageNames.Store, Pages.GetCurrentPopup());
        Assert.Null(World.Scenes.Find<PaymentWindow>());
    }

    [Fact]
    public void Double_tap_on_collect_does_not_leave_the_city_income_page()
    {
        StartInCity();
        SpendTimeInBackground(TimeSpan.FromHours(5));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);
        var coins = Player.playerWallet.Coins;
        var position = World.Scenes.FindAll<CityIncomeCell>().Find(static cell => cell.collectButton.button.CanBeTapped)!.collectButton.Rect.WorldBounds.Centre;
        TapTwice(position, 20);
        RunSeconds(1);
        Assert.True(Player.playerWallet.Coins > coins);
        Assert.Equal(CityPages.CityIncome, Pages.currentPage);
    }

    [Fact]
    public void Double_tap_on_a_task_reward_does_not_press_the_next_button()
    {
        StartInCityWith(static player =>
        {
            player.playerStatus.level = 30;
            var done = player.playerTasks.season.tasks[0];
            done.progress = done.goal;
        });
        CloseAutomaticPopups();
        HubTasksController.OpenBoard(HubTasksTab.SEASON_TASKS);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1.5f);

        // taps near the right edge of the button, because the next button appears there
        var collect = World.Scenes.FindAll<ButtonUI>()
            .Find(static buttonUI => buttonUI is { Object.Name: "collect", button.CanBeTapped: true })!.Rect.WorldBounds;
        TapTwice(collect.Min + collect.Size * new Vector2(0.92f, 0.5f), 20);
        RunSeconds(2);
        Assert.Equal(HubTasksController.PageName, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Store_ignores_taps_while_it_is_opening()
    {
        StartInCity();
        var gems = Player.playerWallet.Gems;
        var price = OpenStoreAndFindPrice("energy_pack_1", "ENERGY").Rect.WorldBounds.Centre;
        GoBack();
        Send(new TriggerBuyMoreStore("", "", "ENERGY", goDirectlyToStore: true));
        RunUntilPopupOpens(StorePageNames.Store);
        World.Tap(new(price, 0));
        RunSeconds(1);
        Assert.Equal(gems, Player.playerWallet.Gems);
        World.Tap(new(price, 0));
        RunUntil(() => Player.playerWallet.Gems == gems - 15);
    }

    [Theory]
    [InlineData("leave the store")]
    [InlineData("leave")]
    public void Double_tap_on_a_leave_button_opens_nothing_in_the_city(string name)
    {
        StartInCity();
        if (name == "leave")
            CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        else
            Send(new TriggerBuyMoreStore("", "", "ENERGY", goDirectlyToStore: true));
        RunUntil(() => World.Scenes.FindObject(name) is { IsActiveInHierarchy: true });
        RunSeconds(2);
        var buttonPosition = World.Scenes.FindObject(name)!.Rect!.WorldBounds.Centre;
        TapTwice(buttonPosition, 22);
        RunSeconds(1);
        Assert.True(IsCityIdle);
        World.Tap(new(buttonPosition, 0));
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
        World.Tap(new(buttonPosition, 0));
        RunUntil(static () => IsCityIdle);
    }

    [Theory]
    [InlineData("stay")]
    [InlineData("leave")]
    [InlineData("disc")]
    public void Double_tap_on_a_disappearing_button_does_not_tap_the_city_below(string name)
    {
        StartInCity();
        var position = ShowButton(name).Rect!.WorldBounds.Centre;
        var touched = 0;
        EventManager.Instance.AddListener<OnWorldTap>(_ => touched++);
        TapTwice(position, 24);
        Assert.Equal(0, touched);
        if (name == "disc")
            return;

        RunSteps(20);
        World.Tap(new(position, 0));
        RunUntil(() => touched == 1);
    }

    /// <summary>Returns a button of the question about leaving the game or an ad, or the disc of an arrow at the edge of the city.</summary>
    SceneObject ShowButton(string name)
    {
        if (name == "stay")
        {
            GoBack();
            return World.Scenes.Find<QuitGamePopup>()!.Object.Find(name)!;
        }

        if (name == "disc")
        {
            HelperCore.GoToTarget(City.LotsView.MinBy(static lot => lot.Object.Position.X)!.Object);
            RunSeconds(4);
            return World.Scenes.FindAll<NotificationIndicator>().Find(static arrow => arrow.PictureButton.CanBeTapped)!.PictureButton.Object;
        }

        var ad = FakeMediationCanvas.OpenTheatre(PuppetPlay.AllPlays[0], isFree: false);
        ad.RequestClose();
        RunSeconds(1);
        return ad.Object.Find(name)!;
    }

    [Fact]
    public void City_can_be_zoomed_and_dragged_immediately_after_closing_a_popup()
    {
        StartInCity();
        GoBack();
        var stayButton = World.Scenes.Find<QuitGamePopup>()!.Object.Find("stay")!.Rect!.WorldBounds.Centre;
        var camera = World.Scenes.Find<CityCameraController>()!;
        var view = GameData.Get<RuntimeCameraStateScriptable>().Data;
        var position = camera.cameraTarget.Position;
        var zoom = view.GetCurrentZoom();
        World.Tap(new(stayButton, 0));
        RunSteps(15);
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, stayButton, ScrollNotches: new(0, 1)));
        StepWorld(2);
        Assert.NotEqual(zoom, view.GetCurrentZoom());
        Drag(stayButton, new(-300, 0));
        RunSeconds(0.5f);
        Assert.InRange(Vector3.Distance(position, camera.cameraTarget.Position), 5, 50);
    }

    [Fact]
    public void Double_tap_on_continue_still_shows_the_contents_of_a_mystery_box()
    {
        StartInCity();
        Press(OpenStoreAndFindPrice("box_silver", "boxes"));
        RunUntil(() => World.Scenes.FindAll<Button>().Exists(static button => button is { Object.Name: "continue", CanBeTapped: true }));
        RunSeconds(1);
        var position = World.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "continue", CanBeTapped: true })!.Rect.WorldBounds.Centre;
        var collectCount = 0;
        EventManager.Instance.AddListener<OnNewItemCollectButtonClicked>(_ => collectCount++);
        TapTwice(position, 18);
        RunSeconds(0.5f);
        Assert.Equal(0, collectCount);
        World.Tap(new(position, 0));
        RunUntil(() => collectCount == 1);
    }

    [Fact]
    public void Fast_taps_while_the_missing_coins_popup_opens_buy_nothing()
    {
        StartInCity();
        Ask();
        RunSeconds(1);
        var position = World.Scenes.Find<StoreBuyMorePopup>()!.hcButton.Rect.WorldBounds.Centre;
        GoBack();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, position));
        RunSteps(5);
        Ask();
        TapWhileBlocked();

        void Ask()
        {
            Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(CurrencyType.SC, Player.playerWallet.Coins + 1000)));
            RunUntilPopupOpens(StorePageNames.BuyMore);
        }
    }
}
