namespace Tests.Game.Map;

/// <summary>Tests an advanced player near the end of the map's main road, who upgrades the pawnshop and wins more expensive items.</summary>
public sealed class LateMapJourneyTests : MapGameTest
{
    const string DetroitPinId = "Auction_Core_13";
    const int StartingCoins = 2_000_000;

    static BuildingView Pawnshop => City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;

    static PawnShopSlotData[] PawnshopSlots => GameData.Pawnshop.playerPawnshop!.pawnshopSlots!;

    static void PreparePlayer(PlayerData state)
    {
        state.playerStatus.level = 41;
        state.playerWallet.Coins = StartingCoins;
        state.playerWallet.Gems = 2000;
        state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 100);
        var shop = state.playerCity.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
        shop.cityBuildingStatus = BuildingStatus.NORMAL;
        shop.level = 5;
        state.playerGameplayData.mapPinsData = [.. Enumerable.Range(1, 16)
            .Select(static stop => new MapPinStateData { pinId = $"Auction_Core_{stop}", isBought = true, hasCompletedGoals = true })];
    }

    [Fact]
    public void Pawnshop_upgrade_and_Detroit_auction_work_at_high_player_levels()
    {
        StartInCityWith(PreparePlayer);
        DisableNetworthPopups();
        UpgradePawnshop();
        SellInSeventhSlot();
        AssertSameCurrenciesOnServer();

        var state = ServerPlayer;
        state.playerStatus.level = 42;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        Assert.Equal(6, Pawnshop.buildingSaveData!.level);
        OpenMap();
        var pin = Map.GetPinOnMap(DetroitPinId)!;
        Assert.Equal(2, pin.gameplayPinData.auctionsData[0].auction!.GetActivePoolLevel(Player.playerStatus.level).Level);
        pin.EnterPinPreAction();
        WaitForPage(MapPageNames.AuctionInfo);
        var panel = World.Scenes.Find<StoragePreAuctionView>()!;
        Assert.Contains("27,500", panel.investmentValue.Content);
        Press(panel.enterAuctionButtons.First(static button => button.Object.IsActiveInHierarchy));
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is not null
            && GameData.Gameplay.auctionUnitsData is { units.Count: 3 });
        Assert.InRange(GameData.Gameplay.auctionUnitsData!.units
            .Sum(static unit => unit.items.Sum(static item => item.price)), 27_500, 110_000);
    }

    void UpgradePawnshop()
    {
        Tap(Pawnshop);
        WaitForPage(CityPages.BuildingRadialMenu);
        StepWorld(30);
        Press(World.Scenes.FindObject("upgrade_button")!.GetInBranch<Button>()!);
        RunUntilPopupOpens(CityPages.UpgradePopup);
        StepWorld(60);
        var view = World.Scenes.Find<UpgradeBuildingView>()!.majorUpgradeView;
        Press(view.completeBtTransition);
        RunUntil(() => view.hurryUpBtTransition.hasEntered);
        Assert.Equal(StartingCoins - 140_000, Player.playerWallet.Coins);
        StepWorld(60);
        Press(view.hurryUpBt);
        RunUntil(() => view.readyBtTransition.hasEntered);
        StepWorld(60);
        Press(view.readyBtTransition);
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        RunSeconds(2);
        GoBack();

        // closes the popup about a new net worth level, which the upgrade may have brought
        CloseAutomaticPopups();
    }

    void SellInSeventhSlot()
    {
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        var menu = World.Scenes.Find<PawnshopBuildingMenu>()!;
        for (var slotCount = PawnshopSlots.Length; slotCount < 7; slotCount++)
        {
            RunSeconds(1.5f);
            menu.slotRow.ScrollToSlot(slotCount);
            RunSteps(10);
            Press(World.Scenes.FindAll<PurchasableSlot>().First(static slot => slot.slotTransition.hasEntered).buySlotButton);
            RunUntil(() => PawnshopSlots.Length > slotCount);
        }

        Assert.Equal(StartingCoins - 140_000 - 400 - 100_000, Player.playerWallet.Coins);
        var foundItem = Player.playerInventory.itemsData.First(static item => item.itemConfigId == "canvas_sneaker");
        WaitForTask(menu.SetRequestPostAddItemPawnshop(7, foundItem));
        var lastSlot = menu.GetSlots()[6];
        var coins = Player.playerWallet.Coins;
        RunUntil(() => lastSlot.GetOfferData() is { HasBuyer: true });
        RunSeconds(2);
        WaitForTask(menu.AcceptOffer(lastSlot, lastSlot.GetOfferData()!));
        Assert.True(Player.playerWallet.Coins > coins);
        RunSeconds(2);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }
}
