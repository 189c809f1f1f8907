namespace Tests.Game.City;

/// <summary>Tests actions that the server has stored, but can't answer because it stops.</summary>
public sealed class StoppedServerTests : CityGameTest
{
    void StopServerAfter(Action sendRequest)
    {
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        sendRequest();
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RestartServer();
    }

    [Fact]
    public void Actions_during_a_server_restart_are_charged_exactly_once()
    {
        StartInCityWith(static state =>
        {
            state.playerWallet.busTicket = 3;
            var later = GameTimeController.GetServerCurrentTime().AddYears(20);
            state.playerCityMaintenance = new()
            {
                rentHouse = new() { nextOccurrence = later },
                statueSquare = new() { nextOccurrence = later },
                roadTrash = new()
                {
                    nextOccurrence = later,
                    activeMaintenance = [new() { id = "3", costReward = "road_small", trashType = RoadTrashMaintenanceType.BOAT }],
                },
            };
        });
        var wallet = Player.playerWallet;
        askedQuestions.Clear();

        City.GetLotView("27_lot")!.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        StepWorld(90);
        StopServerAfter(() => DragBuildingToLot("001_renthouse_v_1", "27_lot"));
        RunUntil(static () => IsCityIdle);
        Assert.Equal(20_000 - 200, wallet.Coins);

        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        OpenUpgradePopup(storage);
        var view = World.Scenes.Find<UpgradeBuildingView>()!;
        StopServerAfter(() => HoldButton(view.minorUpgradeView.upgradeBt, 30));
        RunUntil(() => !view.minorUpgradeView.minorUpgradesPending);
        var paid = 200 + 40 * storage.buildingSaveData!.minorLevel;
        Assert.Equal(0, wallet.tempSC);
        Assert.Equal(20_000 - paid, wallet.Coins);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);

        var system = World.Scenes.Find<CityMaintenanceSystem>()!;
        system.currentRoadMaintenances[0].cityObjController!.GetBaseCityObject()!.OnTapInteractableObj();
        WaitForPage(CityPages.RoadTrash);
        var road = World.Scenes.Find<CityBuildingRoadMaintenceView>()!;
        RunUntil(() => road.costTransition.hasEntered);
        StepWorld(30);
        StopServerAfter(() => Press(road.costButton));
        RunUntil(() => system.currentRoadMaintenances.Count == 0 && IsCityIdle);
        Assert.Equal(20_000 - paid - 40, wallet.Coins);

        World.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);
        StopServerAfter(() => Press(World.Scenes.Find<PopupVisitCity>()!.costButton));
        RunUntil(static () => Player.isVisitingCity && City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity && !Pages.HasPopupOpen);
        Assert.Equal(2, wallet.busTicket);
        RunSeconds(2);
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityIdle);
        AssertSameCurrenciesOnServer();
        Assert.Equal(GameJson.Serialize(ServerPlayer.playerCity), GameJson.Serialize(Player.playerCity));
        Assert.Empty(askedQuestions);
    }
}
