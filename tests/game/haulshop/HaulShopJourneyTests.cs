using Tests.Game.City;

namespace Tests.Game.Cars;

/// <summary>Tests the car dealer, where players buy, enlarge and select the cars that carry their items.</summary>
public sealed class HaulShopJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    HaulShopBuildingMenu EnterCarDealer()
    {
        EnterBuilding(BuildingType.HAULSHOP);
        RunUntil(() => World.Scenes.Find<HaulShopBuildingMenu>() is { stateMachineHaulShop.currentStateValue: not null } menu
            && menu.stateMachineHaulShop.GetDictionary().Values.Any(static state => state.Object.IsActiveInHierarchy));
        RunSeconds(2);
        return World.Scenes.Find<HaulShopBuildingMenu>()!;
    }

    /// <summary>Waits until the player owns and uses this car.</summary>
    void WaitUntilSelected(HaulShopBuildingMenu menu, string carId) => RunUntil(() => menu.haulShopData.defaultHaulCar == carId);

    void SelectCar(HaulShopBuildingMenu menu, string carId)
    {
        ShowCar(menu, carId);
        Press(GetState<UnselectedCarHaulShopState>(menu).selectCarButton);
        WaitUntilSelected(menu, carId);
    }

    /// <summary>Presses the arrow on the right until the dealer shows this car.</summary>
    void ShowCar(HaulShopBuildingMenu menu, string carId)
    {
        const int maxPresses = 1000;
        for (var presses = 0; menu.CurrentCar.haulShopCarConfigId != carId; presses++)
        {
            Assert.True(presses < maxPresses, $"the dealer doesn't show the car {carId}");
            Press(menu.rightButton);
            RunSteps(1);
        }

        RunSeconds(1);
    }

    /// <summary>Returns the dealer's state, and checks that it has the expected type.</summary>
    static T GetState<T>(HaulShopBuildingMenu menu) where T : HaulShopStateBase => Assert.IsType<T>(menu.stateMachineHaulShop.currentStateValue);

    [Fact]
    public void Double_tap_buys_or_upgrades_a_car_only_once()
    {
        const int vanPrice = 6500, slotPrice = 1500, slotsOfNewVan = 10;
        StartGame();
        WaitForCityAndClosePopups();

        // the player can buy the van from level 6 on
        Player.playerStatus.level = Math.Max(Player.playerStatus.level, 6);
        Assert.True(HasDealerBadge());
        var menu = EnterCarDealer();

        // the badge must have disappeared, because the player has seen the cars by now
        Assert.False(HasDealerBadge());
        Assert.Equal("pickup", menu.CurrentCar.haulShopCarConfigId);

        // a double tap buys the van once
        ShowCar(menu, "van");
        var coins = Player.playerWallet.Coins;
        PressTwice(GetState<BuyCarHaulShopState>(menu).buyCostButton);
        RunUntil(() => menu.haulShopData.defaultHaulCar == "van" && menu.stateMachineHaulShop.currentStateValue is SelectedCarHaulShopState);

        // presses the button that has just appeared below the pointer, which must not buy an upgrade yet
        Press(GetState<SelectedCarHaulShopState>(menu).upgradeButton);
        RunSteps(70);
        Assert.Equal(coins - vanPrice, Player.playerWallet.Coins);
        Assert.Equal(slotsOfNewVan, menu.CurrentCar.slots);

        // a double tap buys one more slot
        PressTwice(GetState<SelectedCarHaulShopState>(menu).upgradeButton);
        RunUntil(() => menu.CurrentCar.slots > slotsOfNewVan);
        RunSeconds(1);
        Assert.Equal(coins - vanPrice - slotPrice, Player.playerWallet.Coins);
        Assert.Equal(slotsOfNewVan + 1, menu.CurrentCar.slots);

        // the dealer shows the slots together with those that each car gets from the dealer's level
        var shownSlots = slotsOfNewVan + 1 + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding;
        Assert.StartsWith($"{shownSlots}/", menu.carCell.fillBar.text!.Content, StringComparison.Ordinal);

        // the player can change between the owned cars, but the next car is still locked
        SelectCar(menu, "pickup");
        SelectCar(menu, "van");
        ShowCar(menu, "box_truck");
        Assert.IsType<BlockCarHaulShopState>(menu.stateMachineHaulShop.currentStateValue);

        // the dealer shows the selected car again after the player has left
        menu.Close();
        RunUntil(static () => IsCityIdle);
        menu = EnterCarDealer();
        Assert.Equal("van", menu.CurrentCar.haulShopCarConfigId);
        Assert.Equal(slotsOfNewVan + 1, menu.CurrentCar.slots);
    }

    void PressTwice(Component button)
    {
        Press(button);
        Press(button);
    }

    /// <summary>Returns whether the car dealer has a badge in the city, because there is something new to buy.</summary>
    static bool HasDealerBadge() => GameData.Get<RuntimePlayerHaulShopScriptable>().Data
        .HasAnythingToBuy(Player.playerWallet, Player.playerStatus, GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.haulCars);

    [Fact]
    public void Monster_truck_shows_the_same_capacity_wherever_it_is_sold()
    {
        // at level 3, the car dealer gives each car two more slots
        const int dealerLevel = 3, slotsOfTruck = 22, slotsFromDealer = 2;
        const int capacity = slotsOfTruck + slotsFromDealer;
        StartInCityWith(static player =>
        {
            player.playerStatus.level = 16;
            player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.HAULSHOP)!.level = dealerLevel;
        });
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);

        // the banner of the special offer in the city
        var offerRoute = PageNavigator.FindPageRoute("offer truck")!;
        WaitForTask(offerRoute.OpenPage!());
        RunSeconds(1);
        Assert.StartsWith($"{capacity} ", World.Scenes.Find<OfferBanner>()!.txtSubTitle.Content, StringComparison.Ordinal);
        GoBack();
        RunUntil(static () => IsCityIdle);

        // the page of the car dealer, which also shows the highest possible number
        var menu = EnterCarDealer();
        ShowCar(menu, "monster_truck");
        Assert.StartsWith($"{capacity}/", menu.carCell.fillBar.text!.Content, StringComparison.Ordinal);

        // the window for the payment
        Press(GetState<BuyCarHaulShopState>(menu).realMoneyButton);
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is not null);
        var paymentTexts = World.Scenes.Find<PaymentWindow>()!.Object.GetAllInBranch<Text>();
        Assert.Contains(paymentTexts, static text => text.Content == $"Takes {capacity} finds home");
        GoBack();
        RunSeconds(1);
    }

    [Fact]
    public void Switching_cars_often_leaves_no_extra_models_at_the_car_dealer()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = EnterCarDealer();
        var cars = menu.haulShopController.scrollCars;
        var modelCount = cars.Object.GetAllInBranch<ModelView>().Count;

        // scrolls forwards and backwards, with pauses of 0 to 18 steps, so that many animations are interrupted
        for (var turn = 0; turn < 100; turn++)
        {
            var distance = turn % 3 == 0 ? -4 : 4;
            cars.ScrollTo(cars.Index + distance);
            StepWorld(turn % 7 * 3);
        }

        // returns to the first car, at which only the initial models must be left
        cars.JumpTo(0).Forget();
        RunSeconds(2);
        Assert.Equal(modelCount, cars.Object.GetAllInBranch<ModelView>().Count);
    }

    /// <summary>The truck costs more than the practice card holds at first, so the test waits for three weeks of play money.</summary>
    [Theory]
    [InlineData(TestPaymentSettings.TestPaymentResult.None, StorePageNames.BuySuccess)]
    [InlineData(TestPaymentSettings.TestPaymentResult.Late, StorePageNames.FailedOrLatePurchase)]
    public void Bought_monster_truck_is_selected_even_if_it_is_delivered_late(TestPaymentSettings.TestPaymentResult paymentResult,
        string expectedPopup)
    {
        StartInCityWith(static state => state.playerStatus.level = 16);
        SpendTimeInBackground(TimeSpan.FromDays(21));
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);

        // buys the truck
        var menu = EnterCarDealer();
        ShowCar(menu, "monster_truck");
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = paymentResult;
        Press(GetState<BuyCarHaulShopState>(menu).realMoneyButton);
        ConfirmPayment();

        // a popup tells the player whether the truck is delivered now or later
        RunUntilPopupOpens(expectedPopup);
        RunSeconds(1);
        GoBack();

        // the truck is selected when it is delivered
        RunUntil(() => menu.stateMachineHaulShop.currentStateValue is SelectedCarHaulShopState);
        Assert.Equal("monster_truck", menu.CurrentCar.haulShopCarConfigId);

        // the dealer shows the same car when the player comes back
        menu.Close();
        RunUntil(static () => IsCityIdle);
        Assert.Equal("monster_truck", EnterCarDealer().CurrentCar.haulShopCarConfigId);
    }

    void ConfirmPayment()
    {
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSteps(40);

        // the first button cancels the payment, and the second one confirms it
        Press(World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1]);
    }
}
