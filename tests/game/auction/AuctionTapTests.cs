using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>Counts the taps that an auction needs if the player waits for the doors to open, and skips everything afterwards.</summary>
public sealed class AuctionTapTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    [Fact]
    public void Auction_with_three_units_needs_at_most_27_taps()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // unlocks automatic bidding, with which the player wins a unit by holding the bid button once
        ChangePlayer(static state => state.playerStatus.level = AutoBidLevel);
        EnterAuctionByMap();
        RunUntil(static () => Pages.currentPage == AuctionPageNames.CameraAnimation);
        PlayUnit(0, wantsUnit: true);
        PlayUnit(1, wantsUnit: false);
        PlayUnit(2, wantsUnit: true);
        var areUnitsWon = Auction.auctionUnitModels.Select(static unit => unit.IsOwnedByPlayer());
        Assert.Equal([true, false, true], areUnitsWon);

        // waits for the animations of the results, and goes on to the page where the player loads the car
        RunUntil(static () => World.Current.Scenes.Find<AuctionResultsView>()!.finishedAnimations);
        PlayUntilPage(AuctionPageNames.Haul);

        // checks two kinds of quick taps on this page, which don't count
        AssertDoubleTapLoadsOrUnloadsItem();
        AssertEarlyTapBuysNoUpgrade();

        // loads the car, and returns to the city
        PlayUntilPage(CityPages.Main);

        // there must be few taps, but enough of them that the player makes all decisions
        Assert.InRange(tapCount, 20, 27);
    }

    /// <summary>Enters an auction from the city, by tapping the button "Let's bid!" and the last open stop on the map.</summary>
    void EnterAuctionByMap()
    {
        Press(World.Scenes.FindAll<Button>().Single(static button => button.Object.Name == "to the auctions"));
        WaitForPage(MapPageNames.Map);

        // taps the sign of the last stop that is open; the stops of normal auctions have ids such as "Auction_Core_1"
        var lastStop = GameData.MapPins.gameplayPins.Last(static pin =>
            pin.isPlayable && pin.gameplayPinData.id.StartsWith("Auction_Core", StringComparison.Ordinal));
        var signCollider = lastStop.pinReferences.signModel.Object.Get<BoxCollider>()!;
        World.Tap(World.Cameras.WorldToScreen(signCollider.WorldBounds.Centre));
        WaitForPage(MapPageNames.AuctionInfo);

        // enters the auction; there is a button for each currency with which the player can pay
        var enterButtons = World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons;
        Press(enterButtons.First(static button => button.Object.IsActiveInHierarchy));

        // the button in the city, the stop on the map, and the button that enters the auction
        tapCount += 3;
    }

    /// <summary>Inspects a unit, and then wins it by automatic bidding or passes.</summary>
    void PlayUnit(int unitIndex, bool wantsUnit)
    {
        RunUntil(static () => Pages.currentPage == AuctionPageNames.Inspect);
        AssertFastTapsInspectItems();
        var seenEnoughButton = World.Scenes.Find<AuctionInspectView>()!.Object.GetAllInBranch<Button>(withInactive: true)
            .Single(static button => button.Object.Name == "skip");
        var seenEnoughPosition = seenEnoughButton.Rect.WorldBounds.Centre;
        PlayUntilPage(AuctionPageNames.Auction);
        var bidButton = World.Scenes.Find<BidButton>()!.button;

        // the button "Seen enough" disappears when the time runs out, so it must not lie at the same position as the bid button
        Assert.False(bidButton.Rect.WorldBounds.Contains(seenEnoughPosition));

        // taps the bid button as soon as the page has opened, which must not bid yet
        for (var taps = 0; taps < 4; taps++)
        {
            World.Tap(new(bidButton.Rect.WorldBounds.Centre, 0));
            RunSteps(8);
        }

        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        Assert.Equal(0, unit.bidsByPlayer);

        // makes the decision with one tap as soon as the button works
        RunUntil(() => bidButton is { IsInteractableInHierarchy: true, CanBeTapped: true });
        tapCount++;
        if (wantsUnit)
            HoldButton(bidButton, AutoBidHoldSteps);
        else
            Press(FindButton("pass")!);
        PlayUntil(() => Auction.currentUnitIndex > unitIndex || Pages.currentPage == AuctionPageNames.Results);
    }

    /// <summary>Taps several items quickly. Each item must count as inspected, even if the card of another one is still open.</summary>
    void AssertFastTapsInspectItems()
    {
        var tappedItems = new HashSet<ItemView>();
        var listeners = new Listeners().Add<OnAuctionItemClicked>(e => tappedItems.Add(e.itemView));

        // taps each item outside a box, with only 4 steps in between
        foreach (var itemView in Auction.GetCurrentUnit().GetItemViews().FindAll(static view => view.box is null))
        {
            World.Tap(World.Cameras.WorldToScreen(itemView.GetCollider()!.WorldBounds.Centre));
            RunSteps(4);
        }

        listeners.RemoveAll();

        // not every tap hits another item, because some items may be hidden behind others
        Assert.True(tappedItems.Count >= 2);
        Assert.All(tappedItems, static view => Assert.True(view.alreadyInspected));
    }

    /// <summary>Double-taps the same item twice. The first double tap must load it, and the second one unload it again.</summary>
    void AssertDoubleTapLoadsOrUnloadsItem()
    {
        RunSeconds(1);
        var itemPosition = World.Scenes.Find<HaulView>()!.GetCells()![0].Rect.WorldBounds.Centre;
        var haul = GameData.Haul;
        TapTwice(itemPosition);
        RunSeconds(0.5f);
        Assert.Single(haul.carItems);

        TapTwice(itemPosition);
        RunSeconds(0.5f);
        Assert.Empty(haul.carItems);
    }

    /// <summary>Taps at the moment when an upgrade offer opens below the finger. The tap must not buy the upgrade.</summary>
    void AssertEarlyTapBuysNoUpgrade()
    {
        // opens the offer once to find out where its button is
        var coinsBefore = Player.playerWallet.Coins;
        OpenUpgradeOffer();
        RunSeconds(1);
        var buyPosition = World.Scenes.Find<HaulCarUpgradePopup>()!.upgradeButton.buttonUI.button.Rect.WorldBounds.Centre;
        GoBack();

        // the pointer already lies there when the offer opens again
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, buyPosition));
        RunSteps(20);
        OpenUpgradeOffer();

        // taps less than a second after the button has appeared
        RunSteps(40);
        World.Tap(new(buyPosition, 0));
        RunSteps(40);

        // the offer must still be open, and the player must have paid nothing
        Assert.Equal(HaulCarUpgradePopup.PageName, Pages.GetCurrentPopup());
        Assert.Equal(coinsBefore, Player.playerWallet.Coins);
        GoBack();

        static void OpenUpgradeOffer() => Send(new TriggerOpenPopup(HaulCarUpgradePopup.PageName));
    }
}
