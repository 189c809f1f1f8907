namespace Tests.Game.City;

/// <summary>Tests building and upgrading houses and cleaning the city while the server refuses the requests.</summary>
public sealed class RefusedConstructionTests : CityGameTest
{
    const string CottageId = "001_renthouse_v_1", LotId = "27_lot";

    [Fact]
    public void Changes_to_the_city_can_be_retried_after_the_server_refused_them()
    {
        StartInCityWith(static state => AddTrash(state, "3", "5"));

        // the server refuses twice to build a house; the third attempt must succeed
        for (var times = 0; times < 2; times++)
        {
            RunUntil(static () => IsCityIdle);
            OpenBuildMenu(LotId);
            RunWithRefusal("city-building/purchase", () => DragBuildingToLot(CottageId, LotId));
        }

        RunUntil(static () => IsCityIdle);
        BuildOnLot(CottageId, LotId);

        // the server refuses twice to sell minor levels of the storage
        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        var minorView = World.Scenes.Find<UpgradeBuildingView>()!.minorUpgradeView;
        for (var times = 0; times < 2; times++)
        {
            RunWithRefusal("city-building/minor-upgrade", () => HoldButton(minorView.upgradeBt, steps: 60));
            AssertDataMatchesServer();
        }

        // the third attempt must succeed and cost coins
        var previousCoins = Player.playerWallet.Coins;
        HoldButton(minorView.upgradeBt, steps: 30);
        RunUntil(() => !minorView.minorUpgradesPending);
        Assert.True(Player.playerWallet.Coins < previousCoins);
        RunSeconds(1);
        GoBackToCity();

        // the server refuses once to clean up a piece of trash; the second attempt must succeed, so that one of two pieces is left
        var trash = World.Scenes.Find<CityMaintenanceSystem>()!.currentRoadMaintenances;
        var trashPage = OpenTrashPage(trash[0]);
        RunWithRefusal("repair-maintenance", () => Press(WaitForCleaningButton(trashPage)));
        Press(WaitForCleaningButton(trashPage));
        RunUntil(() => trash.Count == 1);
    }

    [Fact]
    public void City_reloads_when_the_server_does_not_know_a_building()
    {
        expectsErrors = true; // logged errors don't fail this test
        StartInCityWith(static state => state.playerWallet.Gems = 500);
        var restoreServerBackup = CreateBackup();

        // builds a house, and opens the page about its construction
        BuildOnLot(CottageId, LotId);
        Tap(City.BuildingsView.Find(static view => view.GetLotId() == LotId)!);
        WaitForPage(CityPages.ConstructionTimer);

        // the server doesn't know the house any more, and must refuse to speed up its construction
        restoreServerBackup();
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        RunSeconds(2);

        // when the player closes the error popup, the city must load again without the house
        Press(Key.Escape, stepsAfterwards: 2);
        RunUntilCityIsIdle();
        Assert.False(City.GetLotView(LotId)!.LotIsInUse());

        // the lot must be usable again
        BuildOnLot(CottageId, LotId);
        AssertDataMatchesServer();
    }
}
