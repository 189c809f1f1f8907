namespace Tests.Game.City;

/// <summary>Tests building and upgrading houses and cleaning the city while the server refuses the requests.</summary>
public sealed class RefusedConstructionTests : CityGameTest
{
    const string CottageId = "001_renthouse_v_1", LotId = "27_lot";

    [Fact]
    public void Changes_to_the_city_can_be_retried_after_the_server_refused_them()
    {
        StartInCityWith(static state =>
        {
            var later = GameTimeController.GetServerCurrentTime().AddYears(20);

            ActiveRoadMaintenance Boat(string id) => new() { id = id, costReward = "road_small", trashType = RoadTrashMaintenanceType.BOAT };

            state.playerCityMaintenance = new()
            {
                rentHouse = new() { nextOccurrence = later },
                statueSquare = new() { nextOccurrence = later },
                roadTrash = new() { nextOccurrence = later, activeMaintenance = [Boat("3"), Boat("5")] },
            };
        });
        for (var times = 0; times < 2; times++)
        {
            RunUntil(static () => IsCityIdle);
            City.GetLotView(LotId)!.OnTapLot();
            WaitForPage(CityPages.BuildMenu);
            StepWorld(90);
            RunWithRefusal("city-building/purchase", () => DragBuildingToLot(CottageId, LotId));
        }

        RunUntil(static () => IsCityIdle);
        BuildOnLot(CottageId, LotId);

        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        var steps = World.Scenes.Find<UpgradeBuildingView>()!.minorUpgradeView;
        for (var times = 0; times < 2; times++)
        {
            RunWithRefusal("city-building/minor-upgrade", () => HoldButton(steps.upgradeBt, 60));
            AssertDataMatchesServer();
        }

        var coins = Player.playerWallet.Coins;
        HoldButton(steps.upgradeBt, 30);
        RunUntil(() => !steps.minorUpgradesPending);
        Assert.True(Player.playerWallet.Coins < coins);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);

        var system = World.Scenes.Find<CityMaintenanceSystem>()!;
        system.currentRoadMaintenances[0].cityObjController!.GetBaseCityObject()!.OnTapInteractableObj();
        WaitForPage(CityPages.RoadTrash);
        var road = World.Scenes.Find<CityBuildingRoadMaintenceView>()!;
        RunWithRefusal("repair-maintenance", Clean);
        Clean();
        RunUntil(() => system.currentRoadMaintenances.Count == 1);

        void Clean()
        {
            RunUntil(() => road.costTransition.hasEntered);
            StepWorld(30);
            Press(road.costButton);
        }
    }

    [Fact]
    public void City_reloads_when_the_server_does_not_know_a_building()
    {
        StartInCityWith(static state => state.playerWallet.Gems = 500);
        expectsErrors = true;
        var restore = CreateBackup();
        BuildOnLot(CottageId, LotId);
        Tap(City.BuildingsView.Find(static view => view.GetLotId() == LotId)!);
        WaitForPage(CityPages.ConstructionTimer);
        restore();
        Press(World.Scenes.Find<CityBuildingBuildView>()!.costButton);
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        RunSeconds(2);
        Press(Key.Escape, stepsAfterwards: 2);
        RunUntilCityIsIdle();
        Assert.False(City.GetLotView(LotId)!.LotIsInUse());
        BuildOnLot(CottageId, LotId);
        AssertDataMatchesServer();
    }
}
