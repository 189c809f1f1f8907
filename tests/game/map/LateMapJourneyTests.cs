namespace Tests.Game.Map;

/// <summary>Tests an advanced player near the end of the map's main road, who upgrades the pawnshop and wins more expensive items.</summary>
public sealed class LateMapJourneyTests : MapGameTest
{
    const string DetroitPinId = "Auction_Core_13";
    const int StartingCoins = 2_000_000, PawnshopUpgradeCost = 140_000, PawnshopSlotsCost = 400 + 100_000;

    static BuildingView Pawnshop => City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;

    static PawnShopSlotData[] PawnshopSlots => GameData.Pawnshop.playerPawnshop!.pawnshopSlots!;

    /// <summary>Prepares a player at level 41 who can upgrade the pawnshop, and has unlocked all auctions of the main road.</summary>
    static void PreparePlayer(PlayerData player)
    {
        player.playerStatus.level = 41;
        player.playerWallet.Coins = StartingCoins;
        player.playerWallet.Gems = 2000;
        player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 100);

        var pawnshop = player.playerCity.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
        pawnshop.cityBuildingStatus = BuildingStatus.NORMAL;
        pawnshop.level = 5;
        player.playerGameplayData.mapPinsData = CreateCompletedPins(16);
    }

    [Fact]
    public void Pawnshop_upgrade_and_Detroit_auction_work_at_high_player_levels()
    {
        StartInCityWith(PreparePlayer);
        DisableNetworthPopups();

        // upgrades the pawnshop to level 6, and uses the slot that this level unlocks
        UpgradePawnshop();
        SellInSeventhSlot();
        AssertSameCurrenciesOnServer();

        // reaches level 42, at which the auction in Detroit has more expensive items
        var serverPlayer = ServerPlayer;
        serverPlayer.playerStatus.level = 42;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(serverPlayer)));
        ReopenGame();
        RunUntilCityIsIdle();
        Assert.Equal(6, Pawnshop.buildingSaveData!.level);
        EnterDetroitAuction();
    }

    void EnterDetroitAuction()
    {
        const int suggestedCoins = 27_500;
        OpenMap();

        // at this player level, the auction must have its second selection of items
        var pin = Map.GetPinOnMap(DetroitPinId)!;
        var auction = pin.gameplayPinData.auctionsData[0].auction!;
        Assert.Equal(2, auction.GetActivePoolLevel(Player.playerStatus.level).Level);

        // enters the auction through its panel, which suggests how much money to bring
        OpenPanel(pin);
        var panel = World.Scenes.Find<StoragePreAuctionView>()!;
        Assert.Contains("27,500", panel.investmentValue.Content);
        Press(panel.enterAuctionButtons.First(static button => button.Object.IsActiveInHierarchy));
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is not null && GameData.Gameplay.auctionUnitsData is { units.Count: 3 });

        // the items must be worth the money that the player brings, but not too much more
        var totalPrice = GameData.Gameplay.auctionUnitsData!.units.Sum(static unit => unit.items.Sum(static item => item.price));
        Assert.InRange(totalPrice, suggestedCoins, 4 * suggestedCoins);
    }

    /// <summary>Upgrades the pawnshop to level 6, and pays gems to finish the construction at once.</summary>
    void UpgradePawnshop()
    {
        Tap(Pawnshop);
        WaitForPage(CityPages.BuildingRadialMenu);
        StepWorld(30);
        Press("upgrade_button");
        RunUntilPopupOpens(CityPages.UpgradePopup);
        StepWorld(60);

        // starts the upgrade
        var view = World.Scenes.Find<UpgradeBuildingView>()!.majorUpgradeView;
        Press(view.completeBtTransition);
        RunUntil(() => view.hurryUpBtTransition.hasEntered);
        Assert.Equal(StartingCoins - PawnshopUpgradeCost, Player.playerWallet.Coins);
        StepWorld(60);

        // pays gems to skip the waiting time, and completes the upgrade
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

    /// <summary>Buys all slots of the pawnshop, and sells an item in the seventh one, which level 6 has unlocked.</summary>
    void SellInSeventhSlot()
    {
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        var menu = World.Scenes.Find<PawnshopBuildingMenu>()!;

        // buys one slot after the other, until there are seven
        for (var slotCount = PawnshopSlots.Length; slotCount < 7; slotCount++)
        {
            RunSeconds(1.5f);
            menu.slotRow.ScrollToSlot(slotCount);
            RunSteps(10);
            Press(World.Scenes.FindAll<PurchasableSlot>().First(static slot => slot.slotTransition.hasEntered).buySlotButton);
            RunUntil(() => PawnshopSlots.Length > slotCount);
        }

        Assert.Equal(StartingCoins - PawnshopUpgradeCost - PawnshopSlotsCost, Player.playerWallet.Coins);

        // offers an item for sale in the seventh slot
        var foundItem = Player.playerInventory.itemsData.First(static item => item.itemConfigId == "canvas_sneaker");
        WaitForTask(menu.SetRequestPostAddItemPawnshop(slotNumber: 7, foundItem));

        // waits for a buyer, and accepts the first offer
        var seventhSlot = menu.GetSlots()[6];
        var coins = Player.playerWallet.Coins;
        RunUntil(() => seventhSlot.GetOfferData() is { HasBuyer: true });
        RunSeconds(2);
        WaitForTask(menu.AcceptOffer(seventhSlot, seventhSlot.GetOfferData()!));
        Assert.True(Player.playerWallet.Coins > coins);
        RunSeconds(2);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }
}
