namespace Tests.Game.City;

/// <summary>Tests the life of a rental house: building, upgrading, archiving and placing it again, with simulated touches and a real server.</summary>
public sealed class GrowingCityJourneyTests : CityGameTest
{
    const string CottageId = "001_renthouse_v_1", LotId = "27_lot";

    static BuildingView House => City.BuildingsView.Find(static view => view.GetBuildingType() == BuildingType.RENT_HOUSE)!;

    static BuildingSaveData HouseRecord => House.buildingSaveData!;

    UpgradeBuildingView UpgradeView => World.Scenes.Find<UpgradeBuildingView>()!;

    [Fact]
    public void Rental_house_can_be_built_upgraded_archived_and_placed_again()
    {
        const int InitialCoins = 20_000, HousePrice = 200, MinorLevelPrice = 40, SecondLevelPrice = 400;
        StartInCityWith(static state =>
        {
            state.playerWallet.Gems = 500;
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 0);
        });
        var wallet = Player.playerWallet;

        // builds the house
        BuildOnLot(CottageId, LotId);
        Assert.Equal(InitialCoins - HousePrice, wallet.Coins);
        PayGemsToCompleteHouse();

        // buys all five minor levels, which unlocks the upgrade to the second major level
        BuyAllMinorLevels();
        Assert.Equal(5, HouseRecord.minorLevel);
        Assert.Equal(InitialCoins - HousePrice - 5 * MinorLevelPrice, wallet.Coins);

        // starts this upgrade, and pays gems for the missing bricks
        var major = UpgradeView.majorUpgradeView;
        var previousGems = wallet.Gems;
        var previousCoins = wallet.Coins;
        RunSeconds(1);
        Press(major.upgradeCostBt);
        RunUntil(static () => HouseRecord.endDateTime is not null);
        Assert.True(wallet.Gems < previousGems);
        Assert.Equal(previousCoins - SecondLevelPrice, wallet.Coins);

        // pays gems for the remaining time of the upgrade
        previousGems = wallet.Gems;
        RunUntil(() => major.hurryUpBtTransition.hasEntered);
        RunSeconds(1);
        Press(major.hurryUpBt);
        RunUntil(() => major.readyBtTransition.hasEntered);
        Assert.True(wallet.Gems < previousGems);

        // the house earns some rent before the player completes the upgrade
        Clock.Advance(TimeSpan.FromMinutes(6));
        RunSeconds(1);
        var rent = HouseRecord.GetCurrentCollectValue(GameTimeController.GetServerCurrentTime())!.Value;
        Assert.True(rent > 0);

        // completes the upgrade, which must also pay out this rent
        previousCoins = wallet.Coins;
        Press(major.readyBtTransition);
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        Assert.Equal(2, HouseRecord.level);
        Assert.Equal(0, HouseRecord.minorLevel);
        RunSeconds(2);
        GoBackToCity();
        Assert.Equal(previousCoins + rent, wallet.Coins);

        // moves the house into the storage; the next rent becomes due while the game asks for a confirmation
        PressInRadialMenu("archive");
        RunUntilPopupOpens(CityPages.ArchiveWarning);
        Clock.Advance(TimeSpan.FromMinutes(11));
        RunSeconds(1);

        // the game updates the numbers on its buttons at each change of the player's data, so the last change must come when the house is gone
        var hadHouseAtLastChange = true;
        EventManager.Instance.AddListener<OnPlayerDataChanged>(_ => hadHouseAtLastChange = HasHouseInCity());
        World.Scenes.Find<CityBuildingArchiveWarning>()!.DoArchiveBuilding();
        RunUntil(static () => IsCityIdle && House is null);
        Assert.False(hadHouseAtLastChange);

        // places the house on another lot; it must keep its level
        BuildOnLot(CottageId, "28_lot");
        Assert.Equal(2, HouseRecord.level);
        Assert.Equal(BuildingStatus.NORMAL, House.GetBuildingStatus());

        // waits for the next rent, and opens the list of all incomes
        Clock.Advance(TimeSpan.FromMinutes(11));
        RunUntil(House.CanCollect);
        previousCoins = wallet.Coins;
        Press(World.Scenes.Find<CityIncomeButtonController>()!.iconTransition);
        WaitForPage(CityPages.CityIncome);
        RunSeconds(1);

        // one button must multiply the income for an ad; the normal one collects it, and must then be hidden
        var incomes = World.Scenes.Find<CityIncomeMenu>()!;
        Assert.Contains("×", incomes.adButton.text!.Content);
        Press(incomes.normalButton);
        RunUntil(() => wallet.Coins > previousCoins);
        RunSeconds(1);
        Assert.False(incomes.normalButton.Object.IsActiveInHierarchy);
        GoBackToCity();

        // the house earns 57 coins every 10 minutes
        Assert.Equal(previousCoins + 57, wallet.Coins);
        AssertSameCurrenciesOnServer();
    }

    /// <summary>Pays gems for the construction of the house: first for the remaining waiting time, and then for the missing bricks.</summary>
    void PayGemsToCompleteHouse()
    {
        Tap(House);
        WaitForPage(CityPages.ConstructionTimer);
        RunSeconds(1);
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(House.CheckEndDateTime);

        RunSeconds(1);
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(static () => IsCityIdle && House.GetBuildingStatus() == BuildingStatus.NORMAL);
    }

    /// <summary>Opens the upgrade popup of the house, and holds its button until no minor level is left to buy.</summary>
    void BuyAllMinorLevels()
    {
        PressInRadialMenu("upgrade_button");
        RunUntilPopupOpens(CityPages.UpgradePopup);
        RunSeconds(1);
        var view = UpgradeView;
        HoldButton(view.minorUpgradeView.upgradeBt, steps: 120);
        RunUntil(() => !view.minorUpgradeView.minorUpgradesPending && view.majorUpgradeView.costBtTransition.hasEntered);
    }

    /// <summary>Taps the house, and presses a button of the menu that opens around it.</summary>
    void PressInRadialMenu(string buttonName)
    {
        Tap(House);
        WaitForPage(CityPages.BuildingRadialMenu);
        RunSeconds(0.5f);
        Press(buttonName);
    }

    static bool HasHouseInCity() => Player.playerCity.buildingsData.Exists(static building => building.buildingType == BuildingType.RENT_HOUSE);
}
