using Tests.Game.City;

namespace Tests.Game.Purchases;

/// <summary>Tests that repeated fast taps don't buy anything when a price appears below the finger.</summary>
public sealed class HastyTapTests() : CityGameTest(SampleProgress.Full)
{
    void TapOn()
    {
        RunUntil(() => World.Ui.Pointers.Raycast(World.Input.Pointer)?.GetInParents<Newcomer>() is { IsGrowing: true });
        var owned = (Player.playerWallet.hc, Player.playerWallet.sc);
        for (var taps = 0; taps < 5; taps++)
        {
            World.Tap(new Vector3(World.Input.Pointer, 0));
            Rest(8);
        }
        Assert.Equal(owned, (Player.playerWallet.hc, Player.playerWallet.sc));
    }

    [Fact]
    public void Who_looks_at_an_offer_neither_sells_nor_pays_for_another_one()
    {
        Begin();
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Exists(IsOffered) == true);
        Rest(150);
        // closes the popup of a manager who may be asking for work
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        shop.managerController.popUpManager.ClosePopUp();
        Rest(60);
        var offer = shop.GetSlots().Find(IsOffered)!.checkOfferButton.button!;
        offer.Click();
        Rest(90);
        foreach (var place in shop.offerPopup.Object.GetAllInBranch<Newcomer>().ConvertAll(static button => button.Rect.World.Centre))
        {
            GoBack();
            Rest(60);
            World.Input.Add(new InputEvent(InputKind.PointerMove, place));
            Rest(5);
            offer.Click();
            TapOn();
        }

        static bool IsOffered(SlotPawnshop slot) => slot.GetOfferData() is { IsOnTable: true };
    }

    [Fact]
    public void Who_taps_on_buys_nothing_in_a_window_that_opens_by_itself()
    {
        Begin();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        RunUntil(() => World.Scenes.FindAll<OfferIcon>().Exists(static icon => icon.IsOn));
        // an offer that has ended opens no popup, and doesn't block the queue
        OfferQueue.Now.Add(new() { groupId = "over" });
        RunUntil(static () => Pages.HasPopupOpen);
        RunUntil(static () => !Pages.HasPopupOpen);
        Rest(15);
        Assert.True(World.Scenes.FindObject("to the auctions")!.Get<Button>()!.IsWithinReach);
        var offer = World.Scenes.FindAll<OfferIcon>().Find(static icon => icon.IsOn)!.Offer;
        OfferQueue.Now.Open(offer);
        RunUntil(static () => Pages.GetCurrentPopup() == StorePages.Offer);
        Rest(90);
        var price = FindPrice();
        GoBack();
        World.Input.Add(new InputEvent(InputKind.PointerMove, price));
        OfferQueue.Now.Add(offer);
        RunUntil(static () => Pages.GetCurrentPopup() == StorePages.Offer);
        for (var taps = 0; taps < 12; taps++)
        {
            World.Tap(new Vector3(price, 0));
            Rest(14);
        }
        Assert.Null(World.Scenes.Find<PaymentWindow>());
        // the popup has closed because of the tap on the city, so the player opens it again
        while (!IsCityFree)
        {
            GoBack();
            Rest(60);
        }
        OfferQueue.Now.Open(offer);
        RunUntil(static () => Pages.GetCurrentPopup() == StorePages.Offer);
        Rest(90);
        World.Tap(new Vector3(FindPrice(), 0));
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is not null);
        // the game restarts while the payment window is open
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        Assert.Null(World.Scenes.Find<PaymentWindow>());

        Vector2 FindPrice() => World.Scenes.FindAll<BuyButtonStore>().Find(static one => one.Object.ActiveInHierarchy)!.Rect.World.Centre;
    }

    [Fact]
    public void Who_taps_a_price_twice_has_paid_nothing_yet()
    {
        Begin();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
        RunUntil(static () => Pages.GetCurrentPopup() == RemoveAdsOfferPopup.PageName);
        Rest(90);
        // the offer's price is at the same position as the button of the payment window
        var price = World.Scenes.Find<RemoveAdsOfferPopup>()!.offerButton.Rect.World.Centre;
        for (var taps = 0; taps < 3; taps++)
        {
            World.Tap(new(price, 0));
            Rest(16);
        }
        Assert.True(World.Scenes.Find<PaymentWindow>()!.keys.ActiveInHierarchy);
        Rest(60);
        World.Tap(new(price, 0));
        RunUntil(() => Player.playerWallet.hasDisabledInterstitials);
    }

    [Fact]
    public void What_was_to_be_paid_before_a_long_break_is_not_asked_for_after_it()
    {
        Begin();
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        var pack = Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.products.First(static product => product.productCostType == CurrencyType.REAL_MONEY);
        IAPController.Instance.InitiatePurchase(pack.gameProductId).Forget();
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        Rest(60);
        Assert.Null(World.Scenes.Find<PaymentWindow>());
    }

    [Fact]
    public void Who_taps_a_lot_again_and_again_buys_no_land()
    {
        var free = "";
        BeginWith(state =>
        {
            (state.playerStatus.level, state.playerWallet.sc) = (50, 1_000_000);
            var garden = state.playerCity.buildingsData.FindLast(static building => building.buildingType == BuildingType.DECORATION)!;
            free = garden.lotConfigId;
            state.playerCity.buildingsData.Remove(garden);
            state.playerCity.lotsData.RemoveAll(lot => lot.lotConfigId == free);
        });
        var lot = City.GetLotView(free)!;
        Ask();
        Rest(60);
        var place = World.Scenes.FindAll<LandPrice>().Find(static price => price.Object.ActiveInHierarchy)!.costButton.Rect.World.Centre;
        GoBack();
        RunUntil(static () => IsCityFree);
        Rest(60);
        World.Input.Add(new InputEvent(InputKind.PointerMove, place));
        Rest(5);
        Ask();
        TapOn();
        Assert.Same(lot, City.SelectedLot);

        void Ask()
        {
            lot.OnTapLot();
            RunUntil(static () => Pages.currentPage == CityPages.BuyLot);
        }
    }

    [Fact]
    public void Who_taps_a_cross_again_and_again_opens_nothing_that_lay_below_it()
    {
        Begin();
        Send(new TriggerChangePage(CollectionPages.Catalog));
        RunUntil(() => World.Scenes.Find<CatalogMenuView>() is { Object.ActiveInHierarchy: true, interactableCanvas.Interactable: true });
        Rest(60);
        var cross = World.Scenes.Find<CatalogMenuView>()!.Object.GetAllInBranch<Button>().Find(static one => one is { Object.Name: "close", IsWithinReach: true })!.Rect.World.Centre;
        for (var taps = 0; taps < 5; taps++)
        {
            World.Tap(new(cross, 0));
            Rest(5);
        }
        Rest(60);
        Assert.Equal((CityPages.Main, ""), (Pages.currentPage, Pages.GetCurrentPopup()));
    }

    Button GoToPriceOf(string ware, string shop)
    {
        Send(new TriggerBuyMoreStore("", "", shop, goDirectlyToStore: true));
        RunUntil(() => Find() is not null);
        Rest(90);
        return Find()!.buyButton.button.button;

        ProductCard? Find() => World.Scenes.FindAll<ProductCard>().Find(card => card.IsShown && card.ProductData.gameProductId == ware);
    }

    [Fact]
    public void Who_taps_a_ware_twice_buys_one_and_who_taps_while_the_shops_pass_by_buys_none()
    {
        Begin();
        var (gems, price) = (Player.playerWallet.hc, GoToPriceOf("energy_pack_1", "ENERGY"));
        for (var taps = 0; taps < 2; taps++)
        {
            Press(price);
            Rest(14);
        }
        Assert.Equal((gems - 15, gems - 15), (Player.playerWallet.hc, Server.playerWallet.hc));

        Rest(60);
        var store = World.Scenes.Find<StoreController>()!;
        store.GoToStoreSession("HCGroup");
        for (var taps = 0; taps < 6; taps++)
        {
            if (World.Scenes.FindAll<BuyButtonStore>().Find(one => one.button.button.IsWithinReach && one.Rect.World.Min.X > 0 && one.Rect.World.Max.X < World.Ui.ScreenSize.X) is { } passing)
                Press(passing);
            Step(1);
        }
        Rest(60);
        Assert.Equal((gems - 15, StorePages.Store), (Player.playerWallet.hc, Pages.GetCurrentPopup()));
        Assert.Null(World.Scenes.Find<PaymentWindow>());
    }

    [Fact]
    public void Who_taps_twice_to_collect_stays_before_his_incomes()
    {
        Begin();
        LeaveFor(TimeSpan.FromHours(5));
        CityPages.Open(CityPages.Incomes);
        WaitFor(CityPages.Incomes);
        var coins = Player.playerWallet.sc;
        var place = World.Scenes.FindAll<CityIncomeCell>().Find(static cell => cell.collectButton.button.IsWithinReach)!.collectButton.Rect.World.Centre;
        TapTwice(place, 20);
        Rest(60);
        Assert.True(Player.playerWallet.sc > coins);
        Assert.Equal(CityPages.Incomes, Pages.currentPage);
    }

    [Fact]
    public void Who_taps_twice_to_collect_for_a_task_is_not_sent_to_the_next_one()
    {
        BeginWith(static player =>
        {
            player.playerStatus.level = 30;
            var done = player.playerTasks.season.tasks[0];
            done.progress = done.goal;
        });
        CloseAllWindows();
        HubTasksController.Open(HubTasksTab.SEASON_TASKS);
        RunUntil(static () => Pages.GetCurrentPopup() == HubTasksController.PageName);
        Rest(90);
        // the remaining buttons are at other positions
        var collect = World.Scenes.FindAll<ButtonUI>().Find(static one => one is { Object.Name: "collect", button.IsWithinReach: true })!.Rect.World;
        TapTwice(collect.Min + collect.Size * new Vector2(0.92f, 0.5f), 20);
        Rest(120);
        Assert.Equal(HubTasksController.PageName, Pages.GetCurrentPopup());
    }

    [Theory]
    [InlineData("leave the store")]
    [InlineData("leave")]
    public void Who_taps_the_way_out_twice_stands_in_his_town(string name)
    {
        Begin();
        if (name == "leave")
            CityPages.Open(Vantor.Season.Page);
        else
            Send(new TriggerBuyMoreStore("", "", "ENERGY", goDirectlyToStore: true));
        RunUntil(() => World.Scenes.FindObject(name) is { ActiveInHierarchy: true });
        Rest(120);
        var way = World.Scenes.FindObject(name)!.Rect!.World.Centre;
        TapTwice(way, 22);
        Rest(60);
        Assert.True(IsCityFree);
        World.Tap(new(way, 0));
        RunUntil(static () => Pages.HasPopupOpen);
    }

    [Fact]
    public void Who_taps_twice_for_his_gifts_sees_them()
    {
        Begin();
        // the popup's close button appears at this position
        var way = World.Scenes.FindObject("gifts_button")!.Rect!.World.Centre;
        TapTwice(way);
        Rest(60);
        Assert.Equal(DailyRewardsPopup.PageName, Pages.GetCurrentPopup());
        World.Tap(new(way, 0));
        RunUntil(static () => IsCityFree);
    }

    [Fact]
    public void Who_taps_twice_to_stay_has_touched_nothing_in_his_town()
    {
        Begin();
        GoBack();
        var stay = World.Scenes.Find<QuitGamePopup>()!.Object.Find("stay")!.Rect!.World.Centre;
        var touched = 0;
        EventManager.Instance.AddListener<OnWorldTap>(_ => touched++);
        TapTwice(stay, 20);
        Assert.Equal(0, touched);
        Rest(20);
        World.Tap(new(stay, 0));
        RunUntil(() => touched == 1);
    }

    [Fact]
    public void Who_has_closed_a_window_goes_on_through_his_town_from_there_at_once()
    {
        Begin();
        GoBack();
        var stay = World.Scenes.Find<QuitGamePopup>()!.Object.Find("stay")!.Rect!.World.Centre;
        var (camera, view) = (World.Scenes.Find<CityCameraController>()!, Containers.Get<RuntimeCameraStateScriptable>().Data);
        var (place, zoom) = (camera.cameraTarget.Position, view.GetCurrentZoom());
        World.Tap(new(stay, 0));
        Rest(15);
        World.Input.Add(new InputEvent(InputKind.Scroll, stay, Scroll: new(0, 1)));
        Step(2);
        Assert.NotEqual(zoom, view.GetCurrentZoom());
        Drag(stay, new(-300, 0));
        Rest(30);
        Assert.InRange(Vector3.Distance(place, camera.cameraTarget.Position), 5, 50);
    }

    [Fact]
    public void Who_goes_on_by_a_double_tap_sees_what_was_in_his_box()
    {
        Begin();
        Press(GoToPriceOf("box_silver", "boxes"));
        RunUntil(() => World.Scenes.FindAll<Button>().Exists(static one => one is { Object.Name: "continue", IsWithinReach: true }));
        Rest(60);
        var place = World.Scenes.FindAll<Button>().Find(static one => one is { Object.Name: "continue", IsWithinReach: true })!.Rect.World.Centre;
        var seen = 0;
        EventManager.Instance.AddListener<OnNewItemCollectButtonClicked>(_ => seen++);
        TapTwice(place, 18);
        Rest(30);
        Assert.Equal(0, seen);
        World.Tap(new(place, 0));
        RunUntil(() => seen == 1);
    }

    [Fact]
    public void Who_lacks_coins_does_not_buy_them_by_the_same_tap()
    {
        Begin();
        Ask();
        Rest(60);
        var place = World.Scenes.Find<StoreBuyMorePopup>()!.hcButton.Rect.World.Centre;
        GoBack();
        World.Input.Add(new InputEvent(InputKind.PointerMove, place));
        Rest(5);
        Ask();
        TapOn();

        void Ask()
        {
            Send(new TriggerBuyMoreStore("", "", "", costData: Currencies.CreateCost(CurrencyType.SC, Player.playerWallet.sc + 1000)));
            RunUntil(static () => Pages.GetCurrentPopup() == StorePages.BuyMore);
        }
    }
}
