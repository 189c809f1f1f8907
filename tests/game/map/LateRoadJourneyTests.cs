namespace Tests.Game.Map;

/// <summary>Tests an advanced player near the end of the map's main road, who upgrades the pawnshop and wins more expensive items.</summary>
public sealed class LateRoadJourneyTests : MapGameTest
{
    const string Detroit = "Auction_Core_13";
    const int Rich = 2_000_000;

    static BuildingView Shop => City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;

    static PawnShopSlotData[] Counter => DataContainers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop!.pawnshopSlots!;

    static void Grow(PlayerData state)
    {
        state.playerStatus.level = 41;
        (state.playerWallet.sc, state.playerWallet.hc) = (Rich, 2000);
        state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 100);
        var shop = state.playerCity.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
        (shop.cityBuildingStatus, shop.level) = (BuildingStatus.NORMAL, 5);
        state.playerGameplayData.mapPinsData = [.. Enumerable.Range(1, 16)
            .Select(static stop => new MapPinStateData { pinId = $"Auction_Core_{stop}", isBought = true, hasCompletedGoals = true })];
    }

    [Fact]
    public void At_level_41_the_pawnshop_rises_and_at_42_Detroit_has_the_dearest_lots()
    {
        StartInCityWith(Grow);
        DisableNetworthPopups();
        Raise();
        SellAtTheSeventhPlace();
        AssertSameCurrenciesOnServer();

        var state = ServerPlayer;
        state.playerStatus.level = 42;
        Run(SendAsStaff("save-full-game-state", GameJson.Write(state)));
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        Assert.Equal(6, Shop.buildingSaveData!.level);
        GoToMap();
        var pin = Map.GetPinOnMap(Detroit)!;
        Assert.Equal(2, pin.gameplayPinData.auctionsData[0].auction!.GetActivePoolLevel(Player.playerStatus.level).Level);
        pin.EnterPinPreAction();
        WaitFor(MapPages.Info);
        var panel = World.Scenes.Find<StoragePreAuctionView>()!;
        Assert.Contains("27,500", panel.investmentValue.Content);
        Press(panel.enterAuctionButtons.First(static button => button.Object.ActiveInHierarchy));
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is not null
            && DataContainers.Get<RuntimeGameplayScriptable>().Data.auctionUnitsData is { units.Count: 3 });
        Assert.InRange(DataContainers.Get<RuntimeGameplayScriptable>().Data.auctionUnitsData!.units
            .Sum(static unit => unit.items.Sum(static item => item.price)), 27_500, 110_000);
    }

    void Raise()
    {
        Tap(Shop);
        WaitFor(CityPages.RadialMenu);
        Step(30);
        Press(World.Scenes.FindObject("upgrade_button")!.GetInBranch<Button>()!);
        RunUntil(static () => Pages.GetCurrentPopup() == CityPages.Upgrade);
        Step(60);
        var view = World.Scenes.Find<UpgradeBuildingView>()!.majorUpgradeView;
        Press(view.completeBtTransition);
        RunUntil(() => view.hurryUpBtTransition.hasEntered);
        Assert.Equal(Rich - 140_000, Player.playerWallet.sc);
        Step(60);
        Press(view.hurryUpBt);
        RunUntil(() => view.readyBtTransition.hasEntered);
        Step(60);
        Press(view.readyBtTransition);
        RunUntil(static () => Pages.GetCurrentPopup() == CityPages.UpgradeCompleted);
        RunSteps(120);
        GoBack();
        // closes the popup about a new net worth level, which the upgrade may have brought
        CloseAllPopups();
    }

    void SellAtTheSeventhPlace()
    {
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        var menu = World.Scenes.Find<PawnshopBuildingMenu>()!;
        for (var slotCount = Counter.Length; slotCount < 7; slotCount++)
        {
            RunSteps(90);
            menu.row.ScrollTo(slotCount);
            RunSteps(10);
            Press(World.Scenes.FindAll<PurchasableSlot>().First(static slot => slot.slotTransition.hasEntered).buySlotButton);
            RunUntil(() => Counter.Length > slotCount);
        }
        Assert.Equal(Rich - 140_000 - 400 - 100_000, Player.playerWallet.sc);
        var foundItem = Player.playerInventory.itemsData.First(static item => item.itemConfigId == "canvas_sneaker");
        Run(menu.SetRequestPostAddItemPawnshop(7, foundItem));
        var (lastSlot, coins) = (menu.GetSlots()[6], Player.playerWallet.sc);
        RunUntil(() => lastSlot.GetOfferData() is { HasBuyer: true });
        RunSteps(120);
        Run(menu.AcceptOffer(lastSlot, lastSlot.GetOfferData()!));
        Assert.True(Player.playerWallet.sc > coins);
        RunSteps(120);
        GoBack();
        RunUntil(static () => IsCityFree);
    }
}
