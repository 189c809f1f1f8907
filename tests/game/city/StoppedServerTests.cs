namespace Tests.Game.City;

/// <summary>Tests actions that the server has stored, but can't answer because it stops.</summary>
public sealed class StoppedServerTests : CityGameTest
{
    const int InitialCoins = 20_000, HousePrice = 200, MinorLevelPrice = 40, CleaningPrice = 40;

    /// <summary>Restarts the server after it has processed a request, but before the game has received the response.</summary>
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
        StartInCityWith(PreparePlayer);
        var wallet = Player.playerWallet;
        askedQuestions.Clear();

        // builds a house
        OpenBuildMenu("27_lot");
        StopServerAfter(() => DragBuildingToLot("001_renthouse_v_1", "27_lot"));
        RunUntil(static () => IsCityIdle);
        Assert.Equal(InitialCoins - HousePrice, wallet.Coins);

        // buys minor levels of the storage
        var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        OpenUpgradePopup(storage);
        var view = World.Scenes.Find<UpgradeBuildingView>()!;
        StopServerAfter(() => HoldButton(view.minorUpgradeView.upgradeBt, steps: 30));
        RunUntil(() => !view.minorUpgradeView.minorUpgradesPending);

        // each minor level must have been paid for once
        var coinsAfterUpgrade = InitialCoins - HousePrice - MinorLevelPrice * storage.buildingSaveData!.minorLevel;
        Assert.Equal(0, wallet.tempSC);
        Assert.Equal(coinsAfterUpgrade, wallet.Coins);
        RunSeconds(1);
        GoBackToCity();

        // cleans up a piece of trash
        var system = World.Scenes.Find<CityMaintenanceSystem>()!;
        system.currentRoadMaintenances[0].cityObjController!.GetBaseCityObject()!.OnTapInteractableObj();
        WaitForPage(CityPages.RoadTrash);
        var road = World.Scenes.Find<CityBuildingRoadMaintenceView>()!;
        RunUntil(() => road.costTransition.hasEntered);
        RunSeconds(0.5f);
        StopServerAfter(() => Press(road.costButton));
        RunUntil(() => system.currentRoadMaintenances.Count == 0 && IsCityIdle);
        Assert.Equal(coinsAfterUpgrade - CleaningPrice, wallet.Coins);

        // visits another player's city, and returns
        World.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);
        StopServerAfter(() => Press(World.Scenes.Find<PopupVisitCity>()!.costButton));
        RunUntil(static () => Player.isVisitingCity && City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity && !Pages.HasPopupOpen);

        // one of the three tickets must have been used
        Assert.Equal(2, wallet.busTicket);
        RunSeconds(2);
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityIdle);

        // the game must have the same data as the server, and no question about the connection may have appeared
        AssertSameCurrenciesOnServer();
        Assert.Equal(GameJson.Serialize(ServerPlayer.playerCity), GameJson.Serialize(Player.playerCity));
        Assert.Empty(askedQuestions);
    }

    /// <summary>Gives the player three bus tickets, and an old boat that lies on a road as trash.</summary>
    static void PreparePlayer(PlayerData player)
    {
        player.playerWallet.busTicket = 3;
        var boat = new ActiveRoadMaintenance { id = "3", costReward = "road_small", trashType = RoadTrashMaintenanceType.BOAT };

        // no other damage must follow during the test
        var afterTest = GameTimeController.GetServerCurrentTime().AddYears(20);
        player.playerCityMaintenance = new()
        {
            rentHouse = new() { nextOccurrence = afterTest },
            statueSquare = new() { nextOccurrence = afterTest },
            roadTrash = new() { nextOccurrence = afterTest, activeMaintenance = [boat] },
        };
    }
}
