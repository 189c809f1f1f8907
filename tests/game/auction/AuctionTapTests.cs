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
        RunSeconds(1);

        // the quick taps in these two checks don't count
        AssertDoubleTapLoadsOrUnloadsItem();
        AssertEarlyTapBuysNoUpgrade();

        // loads the car, and returns to the city
        PlayUntilPage(CityPages.Main);

        // with fewer taps, the game would make decisions for the player
        const int fewestTaps = 20, mostTaps = 27;
        Assert.InRange(tapCount, fewestTaps, mostTaps);
    }

    /// <summary>Enters an auction with three taps: on the button "Let's bid!" in the city, on the last open stop of the map, and on the entry button.</summary>
    void EnterAuctionByMap()
    {
        Press(World.Scenes.FindAll<Button>().Single(static button => button.Object.Name == "to the auctions"));
        WaitForPage(MapPageNames.Map);

        // only the stops of normal auctions have ids such as "Auction_Core_1"
        var lastOpenStop = GameData.MapPins.gameplayPins.Last(static pin =>
            pin.isPlayable && pin.gameplayPinData.id.StartsWith("Auction_Core", StringComparison.Ordinal));
        var signCollider = lastOpenStop.pinReferences.signModel.Object.Get<BoxCollider>()!;
        World.Tap(World.Cameras.WorldToScreen(signCollider.WorldBounds.Centre));
        WaitForPage(MapPageNames.AuctionInfo);

        // there is an entry button for each currency with which the player can pay
        var entryButtons = World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons;
        Press(entryButtons.First(static button => button.Object.IsActiveInHierarchy));
        tapCount += 3;
    }

    /// <summary>Inspects a unit, and then wins it by automatic bidding or passes.</summary>
    void PlayUnit(int unitIndex, bool wantsUnit)
    {
        RunUntil(static () => Pages.currentPage == AuctionPageNames.Inspect);
        AssertFastTapsInspectItems();
        var seenEnoughPosition = GetPositionOfSeenEnoughButton();
        PlayUntilPage(AuctionPageNames.Auction);
        var bidButton = World.Scenes.Find<BidButton>()!.button;

        // the button "Seen enough" disappears when the time runs out, so it must not lie at the same position as the bid button
        Assert.False(bidButton.Rect.WorldBounds.Contains(seenEnoughPosition));
        AssertEarlyTapsDoNotBid(bidButton);

        // makes the decision with one tap as soon as the button works
        RunUntil(() => bidButton is { IsInteractableInHierarchy: true, CanBeTapped: true });
        tapCount++;
        if (wantsUnit)
            HoldButton(bidButton, AutoBidHoldSteps);
        else
            Press(FindButton("pass")!);
        PlayUntil(() => Auction.currentUnitIndex > unitIndex || Pages.currentPage == AuctionPageNames.Results);
    }

    /// <summary>Returns where the button is that ends the inspection of a unit.</summary>
    Vector2 GetPositionOfSeenEnoughButton()
    {
        var buttons = World.Scenes.Find<AuctionInspectView>()!.Object.GetAllInBranch<Button>(withInactive: true);
        return buttons.Single(static button => button.Object.Name == "skip").Rect.WorldBounds.Centre;
    }

    /// <summary>Taps the bid button as soon as the page has opened, which must not bid yet.</summary>
    void AssertEarlyTapsDoNotBid(Button bidButton)
    {
        for (var taps = 0; taps < 4; taps++)
        {
            World.TapAt(bidButton.Rect.WorldBounds.Centre);
            RunSteps(8);
        }

        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        Assert.Equal(0, unit.bidsByPlayer);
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
        var itemPosition = World.Scenes.Find<HaulView>()!.GetCells()![0].Rect.WorldBounds.Centre;
        TapTwice(itemPosition);
        RunSeconds(0.5f);
        Assert.Single(GameData.Haul.carItems);

        TapTwice(itemPosition);
        RunSeconds(0.5f);
        Assert.Empty(GameData.Haul.carItems);
    }

    /// <summary>Lets the offer of an upgrade open under the pointer, and taps at once. The tap must not buy the upgrade.</summary>
    void AssertEarlyTapBuysNoUpgrade()
    {
        // opens the offer once to find out where its button is
        var coinsBefore = Player.playerWallet.Coins;
        OpenUpgradeOffer();
        RunSeconds(1);
        var buyPosition = World.Scenes.Find<HaulCarUpgradePopup>()!.upgradeButton.buttonUI.button.Rect.WorldBounds.Centre;
        GoBack();

        // moves the pointer there, and opens the offer again
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, buyPosition));
        RunSteps(20);
        OpenUpgradeOffer();

        // for a second, the button must ignore taps
        RunSteps(40);
        World.TapAt(buyPosition);
        RunSteps(40);
        Assert.Equal(HaulCarUpgradePopup.PageName, Pages.GetCurrentPopup());
        Assert.Equal(coinsBefore, Player.playerWallet.Coins);
        GoBack();

        static void OpenUpgradeOffer() => Send(new TriggerOpenPopup(HaulCarUpgradePopup.PageName));
    }
}
