using Tests.Game.City;

namespace Tests.Game.Cars;

/// <summary>Tests the car dealer, where players buy, enlarge and select the cars that carry their items.</summary>
public sealed class HaulShopJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>The page of the car dealer. <see cref="EnterCarDealer"/> sets it.</summary>
    HaulShopBuildingMenu dealer = null!;

    /// <summary>The id of the car that the dealer shows now.</summary>
    string ShownCarId => dealer.CurrentCar.haulShopCarConfigId;

    /// <summary>Enters the car dealer, and waits until it shows a car.</summary>
    void EnterCarDealer()
    {
        EnterBuilding(BuildingType.HAULSHOP);
        RunUntil(() => World.Scenes.Find<HaulShopBuildingMenu>() is { stateMachineHaulShop.currentStateValue: not null } menu
            && menu.stateMachineHaulShop.GetDictionary().Values.Any(static state => state.Object.IsActiveInHierarchy));
        RunSeconds(2);
        dealer = World.Scenes.Find<HaulShopBuildingMenu>()!;
    }

    /// <summary>Leaves the car dealer, and enters it again.</summary>
    void ReenterCarDealer()
    {
        dealer.Close();

        // closes the popup that presents a product which was delivered late
        RunUntil(static () => IsCityIdle || Pages.IsTopPopup(StorePageNames.ExternalPurchases));
        while (!IsCityIdle)
        {
            RunSeconds(1);
            GoBack();
        }
        EnterCarDealer();
    }

    /// <summary>Selects a car that the player owns, and waits until the player uses it.</summary>
    void SelectCar(string carId)
    {
        ShowCar(carId);
        Press(GetState<UnselectedCarHaulShopState>().selectCarButton);
        RunUntil(() => dealer.haulShopData.defaultHaulCar == carId);
    }

    /// <summary>Presses the arrow on the right until the dealer shows this car.</summary>
    void ShowCar(string carId)
    {
        const int maxPresses = 1000;
        for (var presses = 0; ShownCarId != carId; presses++)
        {
            Assert.True(presses < maxPresses, $"the dealer doesn't show the car {carId}");
            Press(dealer.rightButton);
            RunSteps(1);
        }

        RunSeconds(1);
    }

    /// <summary>Returns the part of the page with the buttons for the shown car. Checks that the car has the expected state, such as "can be bought".</summary>
    T GetState<T>() where T : HaulShopStateBase => Assert.IsType<T>(dealer.stateMachineHaulShop.currentStateValue);

    /// <summary>Checks that the dealer shows this number of slots for the car. The highest possible number stands behind it.</summary>
    void AssertShownSlots(int slots) => Assert.StartsWith($"{slots}/", dealer.carCell.fillBar.text!.Content, StringComparison.Ordinal);

    [Fact]
    public void Double_tap_buys_or_upgrades_a_car_only_once()
    {
        const int vanPrice = 6500, slotPrice = 1500, slotsOfNewVan = 10;
        StartGame();
        WaitForCityAndClosePopups();

        // the player can buy the van from level 6 on, so the dealer must have a badge until the player has seen the cars
        Player.playerStatus.level = Math.Max(Player.playerStatus.level, 6);
        Assert.True(HasDealerBadge());
        EnterCarDealer();
        Assert.False(HasDealerBadge());
        Assert.Equal("pickup", ShownCarId);

        // a double tap must buy the van only once
        ShowCar("van");
        var coins = Player.playerWallet.Coins;
        PressTwice(GetState<BuyCarHaulShopState>().buyCostButton);
        RunUntil(() => dealer.haulShopData.defaultHaulCar == "van" && dealer.stateMachineHaulShop.currentStateValue is SelectedCarHaulShopState);

        // the button for upgrades has just appeared at the same place, so the next tap must not buy an upgrade yet
        Press(GetState<SelectedCarHaulShopState>().upgradeButton);
        RunSteps(70);
        Assert.Equal(coins - vanPrice, Player.playerWallet.Coins);
        Assert.Equal(slotsOfNewVan, dealer.CurrentCar.slots);

        // a double tap must buy only one more slot
        PressTwice(GetState<SelectedCarHaulShopState>().upgradeButton);
        RunUntil(() => dealer.CurrentCar.slots > slotsOfNewVan);
        RunSeconds(1);
        Assert.Equal(coins - vanPrice - slotPrice, Player.playerWallet.Coins);
        Assert.Equal(slotsOfNewVan + 1, dealer.CurrentCar.slots);

        // the dealer also counts the slots that each car gets from the dealer's level
        AssertShownSlots(slotsOfNewVan + 1 + HaulShopExtensions.ExtraSlotsFromCarDealerBuilding);

        CheckOnlyOwnedCarsCanBeSelected();

        // when the player comes back, the dealer must show the selected van with its new slot
        ReenterCarDealer();
        Assert.Equal("van", ShownCarId);
        Assert.Equal(slotsOfNewVan + 1, dealer.CurrentCar.slots);
    }

    /// <summary>Selects the pickup, and then the van again. The next car must still be locked.</summary>
    void CheckOnlyOwnedCarsCanBeSelected()
    {
        SelectCar("pickup");
        SelectCar("van");
        ShowCar("box_truck");
        Assert.IsType<BlockCarHaulShopState>(dealer.stateMachineHaulShop.currentStateValue);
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
        WaitForStore();

        // the banner of the special offer in the city
        var offerRoute = PageNavigator.FindPageRoute("offer truck")!;
        WaitForTask(offerRoute.OpenPage!());
        RunSeconds(1);
        Assert.StartsWith($"{capacity} ", World.Scenes.Find<OfferBanner>()!.txtSubTitle.Content, StringComparison.Ordinal);
        GoBack();
        RunUntil(static () => IsCityIdle);

        // the page of the car dealer
        EnterCarDealer();
        ShowCar("monster_truck");
        AssertShownSlots(capacity);

        // the window for the payment
        Press(GetState<BuyCarHaulShopState>().realMoneyButton);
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
        EnterCarDealer();
        var cars = dealer.haulShopController.scrollCars;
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
        WaitForStore();

        // buys the truck
        EnterCarDealer();
        ShowCar("monster_truck");
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = paymentResult;
        Press(GetState<BuyCarHaulShopState>().realMoneyButton);
        ConfirmPayment();

        // a popup tells the player whether the truck is delivered now or later
        RunUntilPopupOpens(expectedPopup);
        RunSeconds(1);
        GoBack();

        // the truck is selected when it is delivered
        RunUntil(() => dealer.stateMachineHaulShop.currentStateValue is SelectedCarHaulShopState);
        Assert.Equal("monster_truck", ShownCarId);

        // the dealer shows the same car when the player comes back
        ReenterCarDealer();
        Assert.Equal("monster_truck", ShownCarId);
    }

    /// <summary>Waits until the player can buy products for real money.</summary>
    void WaitForStore() => RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);

    void ConfirmPayment()
    {
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSteps(40);

        // the first button cancels the payment, and the second one confirms it
        Press(World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1]);
    }
}
