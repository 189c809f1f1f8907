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
        StartInCityWith(static state =>
        {
            state.playerWallet.busTicket = 3;
            AddTrash(state, "3");
        });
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

        // the server must have confirmed all coins, and each minor level must have been paid for once
        var coinsAfterUpgrade = InitialCoins - HousePrice - MinorLevelPrice * storage.buildingSaveData!.minorLevel;
        Assert.Equal(0, wallet.tempSC);
        Assert.Equal(coinsAfterUpgrade, wallet.Coins);
        RunSeconds(1);
        GoBackToCity();

        // cleans up the only piece of trash
        var trash = World.Scenes.Find<CityMaintenanceSystem>()!.currentRoadMaintenances;
        var cleaningButton = WaitForCleaningButton(OpenTrashPage(trash[0]));
        StopServerAfter(() => Press(cleaningButton));
        RunUntil(() => trash.Count == 0 && IsCityIdle);
        Assert.Equal(coinsAfterUpgrade - CleaningPrice, wallet.Coins);

        // visits another player's city, for which one of three tickets must be used
        World.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);
        StopServerAfter(() => Press(World.Scenes.Find<PopupVisitCity>()!.costButton));
        RunUntil(static () => Player.isVisitingCity && City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity && !Pages.HasPopupOpen);
        Assert.Equal(2, wallet.busTicket);

        // returns home
        RunSeconds(2);
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityIdle);

        // the game must have the same data as the server, and no question about the connection may have appeared
        AssertSameCurrenciesOnServer();
        Assert.Equal(GameJson.Serialize(ServerPlayer.playerCity), GameJson.Serialize(Player.playerCity));
        Assert.Empty(askedQuestions);
    }
}
