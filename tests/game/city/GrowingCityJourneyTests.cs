namespace Tests.Game.City;

/// <summary>Tests the life of a rental house: building, upgrading, archiving and placing it again, with simulated touches and a real server.</summary>
public sealed class GrowingCityJourneyTests : CityGameTest
{
    const string CottageId = "001_renthouse_v_1", LotId = "27_lot";

    static BuildingView House => City.BuildingsView.Find(static view => view.GetBuildingType() == BuildingType.RENT_HOUSE)!;

    static BuildingSaveData HouseRecord => House.buildingSaveData!;

    /// <summary>Taps the house, and presses a button of the menu that opens around it.</summary>
    void PressInRadialMenu(string buttonName)
    {
        Tap(House);
        WaitForPage(CityPages.BuildingRadialMenu);
        RunSeconds(0.5f);
        Press(World.Scenes.FindObject(buttonName)!.GetInBranch<Button>()!);
    }

    [Fact]
    public void Rental_house_can_be_built_upgraded_archived_and_placed_again()
    {
        StartInCityWith(static state =>
        {
            state.playerWallet.Gems = 500;
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 0);
        });
        const int InitialCoins = 20_000, HousePrice = 200, MinorLevelPrice = 40, SecondLevelPrice = 400;
        var wallet = Player.playerWallet;

        // builds the house, and opens the page about its construction
        BuildOnLot(CottageId, LotId);
        Assert.Equal(InitialCoins - HousePrice, wallet.Coins);
        Tap(House);
        WaitForPage(CityPages.ConstructionTimer);
        RunSeconds(1);

        // pays gems for the remaining waiting time first, and then for the missing bricks
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(House.CheckEndDateTime);
        RunSeconds(1);
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(static () => IsCityIdle && House.GetBuildingStatus() == BuildingStatus.NORMAL);

        // buys all small upgrades within the current level, which unlocks the upgrade to the next level
        PressInRadialMenu("upgrade_button");
        RunUntilPopupOpens(CityPages.UpgradePopup);
        RunSeconds(1);
        var view = World.Scenes.Find<UpgradeBuildingView>()!;
        HoldButton(view.minorUpgradeView.upgradeBt, steps: 120);
        RunUntil(() => !view.minorUpgradeView.minorUpgradesPending && view.majorUpgradeView.costBtTransition.hasEntered);
        Assert.Equal(5, HouseRecord.minorLevel);
        Assert.Equal(InitialCoins - HousePrice - 5 * MinorLevelPrice, wallet.Coins);

        // starts the upgrade, and pays gems for the missing bricks
        var previousGems = wallet.Gems;
        var previousCoins = wallet.Coins;
        RunSeconds(1);
        Press(view.majorUpgradeView.upgradeCostBt);
        RunUntil(static () => HouseRecord.endDateTime is not null);
        Assert.True(wallet.Gems < previousGems);
        Assert.Equal(previousCoins - SecondLevelPrice, wallet.Coins);

        // pays gems for the remaining time of the upgrade
        previousGems = wallet.Gems;
        RunUntil(() => view.majorUpgradeView.hurryUpBtTransition.hasEntered);
        RunSeconds(1);
        Press(view.majorUpgradeView.hurryUpBt);
        RunUntil(() => view.majorUpgradeView.readyBtTransition.hasEntered);
        Assert.True(wallet.Gems < previousGems);

        // lets the house earn some rent before the upgrade is completed
        Clock.Advance(TimeSpan.FromMinutes(6));
        RunSeconds(1);

        // completes the upgrade, which must also pay out this rent
        var rent = HouseRecord.GetCurrentCollectValue(GameTimeController.GetServerCurrentTime())!.Value;
        Assert.True(rent > 0);
        previousCoins = wallet.Coins;
        Press(view.majorUpgradeView.readyBtTransition);
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        Assert.Equal(2, HouseRecord.level);
        Assert.Equal(0, HouseRecord.minorLevel);
        RunSeconds(2);
        GoBackToCity();
        Assert.Equal(previousCoins + rent, wallet.Coins);

        // moves the house into the storage
        PressInRadialMenu("archive");
        RunUntilPopupOpens(CityPages.ArchiveWarning);

        // lets the next rent become due while the popup asks for a confirmation
        Clock.Advance(TimeSpan.FromMinutes(11));
        RunSeconds(1);

        // notes at each change of the player's data whether the house is still in the city
        var isHouseCounted = true;
        EventManager.Instance.AddListener<OnPlayerDataChanged>(_ =>
            isHouseCounted = Player.playerCity.buildingsData.Exists(static building => building.buildingType == BuildingType.RENT_HOUSE));

        // confirms the popup
        World.Scenes.Find<CityBuildingArchiveWarning>()!.DoArchiveBuilding();
        RunUntil(static () => IsCityIdle && House is null);

        // the house must have been gone at the last change, because this event updates the numbers on the game's buttons
        Assert.False(isHouseCounted);

        // places the house on another lot; it must keep its level
        BuildOnLot(CottageId, "28_lot");
        Assert.Equal(2, HouseRecord.level);
        Assert.Equal(BuildingStatus.NORMAL, House.GetBuildingStatus());

        // collects the next rent in the list of all incomes
        Clock.Advance(TimeSpan.FromMinutes(11));
        RunUntil(House.CanCollect);
        previousCoins = wallet.Coins;
        Press(World.Scenes.Find<CityIncomeButtonController>()!.iconTransition);
        WaitForPage(CityPages.CityIncome);
        RunSeconds(1);
        var incomes = World.Scenes.Find<CityIncomeMenu>()!;
        Assert.Contains("×", incomes.adButton.text!.Content);
        Press(incomes.normalButton);
        RunUntil(() => wallet.Coins > previousCoins);
        RunSeconds(1);

        // the button must be hidden, because there is no more income to collect
        Assert.False(incomes.normalButton.Object.IsActiveInHierarchy);
        GoBackToCity();

        // the house earns 57 coins every 10 minutes
        Assert.Equal(previousCoins + 57, wallet.Coins);
        AssertSameCurrenciesOnServer();
    }
}
