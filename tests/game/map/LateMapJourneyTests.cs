namespace Tests.Game.Map;

/// <summary>Tests an advanced player near the end of the map's main road, who upgrades the pawnshop and wins more expensive items.</summary>
public sealed class LateMapJourneyTests : MapGameTest
{
    const string DetroitPinId = "Auction_Core_13";
    const int StartingCoins = 2_000_000, PawnshopUpgradeCost = 140_000, PawnshopSlotsCost = 400 + 100_000;

    /// <summary>The number of map pins on the main road.</summary>
    const int RoadPinCount = 16;

    static BuildingView Pawnshop => City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;

    static PawnShopSlotData[] PawnshopSlots => GameData.Pawnshop.playerPawnshop!.pawnshopSlots!;

    /// <summary>Prepares a player at level 41 who can upgrade the pawnshop, and has unlocked all auctions of the main road.</summary>
    static void PrepareAdvancedPlayer(PlayerData player)
    {
        player.playerStatus.level = 41;
        player.playerWallet.Coins = StartingCoins;
        player.playerWallet.Gems = 2000;
        player.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 100);
        player.playerGameplayData.mapPinsData = CreateCompletedPins(RoadPinCount);

        var pawnshop = player.playerCity.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
        pawnshop.cityBuildingStatus = BuildingStatus.NORMAL;
        pawnshop.level = 5;
    }

    [Fact]
    public void Pawnshop_upgrade_and_Detroit_auction_work_at_high_player_levels()
    {
        StartInCityWith(PrepareAdvancedPlayer);
        DisableNetworthPopups();

        // upgrades the pawnshop to level 6, and uses the slot that this level unlocks
        UpgradePawnshop();
        SellInSeventhSlot();
        AssertSameCurrenciesOnServer();

        // reaches level 42, at which the auction in Detroit has more expensive items
        ChangePlayerOnServer(static player => player.playerStatus.level = 42);
        ReopenGame();
        RunUntilCityIsIdle();
        Assert.Equal(6, Pawnshop.buildingSaveData!.level);
        EnterDetroitAuction();
    }

    /// <summary>Enters the auction in Detroit, which offers more valuable items at a higher player level. Checks what they are worth.</summary>
    void EnterDetroitAuction()
    {
        OpenMap();

        // the auction has items of two levels. The player must get those of the second one
        var pin = Map.GetPinOnMap(DetroitPinId)!;
        var auction = pin.gameplayPinData.auctionsData[0].auction!;
        var itemLevel = auction.GetActivePoolLevel(Player.playerStatus.level).Level;
        Assert.Equal(2, itemLevel);

        // the panel of the auction must suggest how many coins to bring
        const int suggestedCoins = 27_500;
        OpenPanel(pin);
        var panel = World.Scenes.Find<StoragePreAuctionView>()!;
        Assert.Contains("27,500", panel.investmentValue.Content);

        // enters the auction, and waits until its three storage units are known
        PressEntryButton();
        RunUntil(() => World.Scenes.Find<AuctionGenerator>() is not null && GameData.Gameplay.auctionUnitsData is { units.Count: 3 });

        // all items together must be worth at least the suggested coins, and at most four times as much
        var totalPrice = GameData.Gameplay.auctionUnitsData!.units.Sum(static unit => unit.items.Sum(static item => item.price));
        Assert.InRange(totalPrice, suggestedCoins, 4 * suggestedCoins);
    }

    /// <summary>Upgrades the pawnshop to level 6, and pays gems to finish the construction at once.</summary>
    void UpgradePawnshop()
    {
        // the popup shows these three buttons one after the other; each has a transition that fades it in
        OpenUpgradePopup(Pawnshop);
        var upgradeView = World.Scenes.Find<UpgradeBuildingView>()!.majorUpgradeView;
        var startButton = upgradeView.completeBtTransition;
        var skipWaitButton = upgradeView.hurryUpBtTransition;
        var finishButton = upgradeView.readyBtTransition;

        // starts the upgrade, which costs coins
        Press(startButton);
        RunUntil(() => skipWaitButton.hasEntered);
        Assert.Equal(StartingCoins - PawnshopUpgradeCost, Player.playerWallet.Coins);
        StepWorld(60);

        // pays gems to skip the waiting time
        Press(skipWaitButton);
        RunUntil(() => finishButton.hasEntered);
        StepWorld(60);

        // completes the upgrade, and closes the popup that says so
        Press(finishButton);
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        RunSeconds(2);
        GoBack();

        // the upgrade may also have brought a new net worth level, about which a popup opens
        CloseAutomaticPopups();
    }

    /// <summary>Sells an item in the seventh slot of the pawnshop, which level 6 has unlocked.</summary>
    void SellInSeventhSlot()
    {
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        var menu = World.Scenes.Find<PawnshopBuildingMenu>()!;
        BuyMissingSlots(menu);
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
        GoBackToCity();
    }

    /// <summary>Buys one slot after the other, until the pawnshop has seven.</summary>
    void BuyMissingSlots(PawnshopBuildingMenu menu)
    {
        for (var slotCount = PawnshopSlots.Length; slotCount < 7; slotCount++)
        {
            RunSeconds(1.5f);
            menu.slotRow.ScrollToSlot(slotCount);
            RunSteps(10);
            var offeredSlot = World.Scenes.FindAll<PurchasableSlot>().First(static slot => slot.slotTransition.hasEntered);
            Press(offeredSlot.buySlotButton);
            RunUntil(() => PawnshopSlots.Length > slotCount);
        }
    }
}
