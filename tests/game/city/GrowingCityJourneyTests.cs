namespace Tests.Game.City;

/// <summary>Tests the life of a rental house: building, upgrading, archiving and placing it again, with simulated touches and a real server.</summary>
public sealed class GrowingCityJourneyTests : CityGameTest
{
    const string CottageId = "001_renthouse_v_1", LotId = "27_lot";

    static BuildingView House => City.BuildingsView.Find(static view => view.GetBuildingType() == BuildingType.RENT_HOUSE)!;

    static BuildingSaveData HouseRecord => House.buildingSaveData!;

    void PressInRadialMenu(string buttonName)
    {
        Tap(House);
        WaitForPage(CityPages.BuildingRadialMenu);
        StepWorld(30);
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
        var wallet = Player.playerWallet;
        BuildOnLot(CottageId, LotId);
        Assert.Equal(20_000 - 200, wallet.Coins);
        Tap(House);
        WaitForPage(CityPages.ConstructionTimer);
        StepWorld(60);

        // pays gems for the remaining waiting time first, and then for the missing bricks
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(House.CheckEndDateTime);
        RunSeconds(1);
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntil(static () => IsCityIdle && House.GetBuildingStatus() == BuildingStatus.NORMAL);

        // buys all small upgrades within the current level, which unlocks the upgrade to the next level
        PressInRadialMenu("upgrade_button");
        RunUntilPopupOpens(CityPages.UpgradePopup);
        StepWorld(60);
        var view = World.Scenes.Find<UpgradeBuildingView>()!;
        HoldButton(view.minorUpgradeView.upgradeBt, 120);
        RunUntil(() => !view.minorUpgradeView.minorUpgradesPending && view.majorUpgradeView.costBtTransition.hasEntered);
        Assert.Equal(5, HouseRecord.minorLevel);
        Assert.Equal(20_000 - 200 - 5 * 40, wallet.Coins);

        var gems = wallet.Gems;
        var coins = wallet.Coins;
        StepWorld(60);
        Press(view.majorUpgradeView.upgradeCostBt);
        RunUntil(static () => HouseRecord.endDateTime is not null);
        Assert.True(wallet.Gems < gems);
        Assert.Equal(coins - 400, wallet.Coins);
        gems = wallet.Gems;
        RunUntil(() => view.majorUpgradeView.hurryUpBtTransition.hasEntered);
        StepWorld(60);
        Press(view.majorUpgradeView.hurryUpBt);
        RunUntil(() => view.majorUpgradeView.readyBtTransition.hasEntered);
        Assert.True(wallet.Gems < gems);
        Clock.Advance(TimeSpan.FromMinutes(6));
        StepWorld(60);

        // remembers the uncollected rent, which the upgrade must pay out
        var rent = HouseRecord.GetCurrentCollectValue(GameTimeController.GetServerCurrentTime())!.Value;
        Assert.True(rent > 0);
        coins = wallet.Coins;
        Press(view.majorUpgradeView.readyBtTransition);
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        Assert.Equal(2, HouseRecord.level);
        Assert.Equal(0, HouseRecord.minorLevel);
        RunSeconds(2);
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.Equal(coins + rent, wallet.Coins);

        PressInRadialMenu("archive");
        RunUntilPopupOpens(CityPages.ArchiveWarning);

        // lets the next rent become due while the popup asks for a confirmation
        Clock.Advance(TimeSpan.FromMinutes(11));
        StepWorld(60);
        var isCounted = true;
        EventManager.Instance.AddListener<OnPlayerDataChanged>(_ => isCounted = Player.playerCity.buildingsData
            .Exists(static building => building.buildingType == BuildingType.RENT_HOUSE));
        World.Scenes.Find<CityBuildingArchiveWarning>()!.DoArchiveBuilding();
        RunUntil(static () => IsCityIdle && House is null);

        // the game must have removed the house before the event that updates the numbers on its buttons
        Assert.False(isCounted);
        BuildOnLot(CottageId, "28_lot");
        Assert.Equal(2, HouseRecord.level);
        Assert.Equal(BuildingStatus.NORMAL, House.GetBuildingStatus());

        Clock.Advance(TimeSpan.FromMinutes(11));
        RunUntil(House.CanCollect);
        coins = wallet.Coins;
        Press(World.Scenes.Find<CityIncomeButtonController>()!.iconTransition);
        WaitForPage(CityPages.CityIncome);
        StepWorld(60);
        var incomes = World.Scenes.Find<CityIncomeMenu>()!;
        Assert.Contains("×", incomes.adButton.text!.Content);
        Press(incomes.normalButton);
        RunUntil(() => wallet.Coins > coins);
        RunSeconds(1);

        // the button must be hidden, because there is no more income to collect
        Assert.False(incomes.normalButton.Object.IsActiveInHierarchy);
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.Equal(coins + 57, wallet.Coins);
        AssertSameCurrenciesOnServer();
    }
}
