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
        ChangePlayer(static state => state.playerStatus.level = DataContainers.Get<SettingsClassicAuctionGameplayScriptable>().Data.autoBid.unlockLevel);
        EnterAuctionByMap();
        RunUntil(static () => Pages.currentPage == AuctionPageNames.CameraAnimation);
        for (var unit = 0; unit < 3; unit++)
        {
            RunUntil(static () => Pages.currentPage == AuctionPageNames.Inspect);
            TapItemsFast();
            var enough = World.Scenes.Find<AuctionInspectView>()!.Object.GetAllInBranch<Button>(withInactive: true)
                .Single(static button => button.Object.Name == "skip").Rect.WorldBounds.Centre;
            PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
            var bid = World.Scenes.Find<BidButton>()!.button;
            // the button "Seen enough" disappears when the time runs out, so it must not lie at the same position as the bid button
            Assert.False(bid.Rect.WorldBounds.Contains(enough));
            for (var hasty = 0; hasty < 4; hasty++)
            {
                World.Tap(new(bid.Rect.WorldBounds.Centre, 0));
                RunSteps(8);
            }
            Assert.Equal(0, ((ClassicAuctionUnitModel)Auction.GetCurrentUnit()).bidsByPlayer);
            RunUntil(() => bid is { IsInteractableInHierarchy: true, CanBeTapped: true });
            tapCount++;
            if (unit == 1)
                Press(World.Scenes.FindObject("pass")!.GetInBranch<Button>()!);
            else
                HoldButton(bid, 130);
            PlayUntil(() => Auction.currentUnitIndex > unit || Pages.currentPage == AuctionPageNames.Results, static _ => false);
        }
        Assert.Equal([true, false, true], Auction.auctionUnitModels.Select(static unit => unit.IsOwnedByPlayer()));
        RunUntil(static () => World.Current.Scenes.Find<AuctionResultsView>()!.finishedAnimations);
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static _ => false);
        DoubleTapItem();
        TapEarlyOnUpgradeOffer();
        PlayUntil(static () => Pages.currentPage == CityPages.Main, static _ => false);
        // there must be few taps, but enough of them that the player makes all decisions
        Assert.InRange(tapCount, 20, 27);
    }

    /// <summary>Taps several items quickly. Each item must count as inspected, even if the card of another one is still open.</summary>
    void TapItemsFast()
    {
        var tapped = new HashSet<ItemView>();
        var listeners = new Listeners().Add<OnAuctionItemClicked>(e => tapped.Add(e.itemView));
        foreach (var itemView in Auction.GetCurrentUnit().GetItemViews().FindAll(static view => view.box is null))
        {
            World.Tap(World.Cameras.WorldToScreen(itemView.GetCollider()!.WorldBounds.Centre));
            RunSteps(4);
        }
        listeners.RemoveAll();
        Assert.InRange(tapped.Count, 2, int.MaxValue);
        Assert.All(tapped, static view => Assert.True(view.alreadyInspected));
    }

    /// <summary>Double-taps the same item twice. The first double tap loads it, the second one unloads it again.</summary>
    void DoubleTapItem()
    {
        RunSteps(60);
        var cellPosition = World.Scenes.Find<HaulView>()!.GetCells()![0].Rect.WorldBounds.Centre;
        foreach (var loaded in (int[])[1, 0])
        {
            TapTwice(cellPosition);
            RunSteps(30);
            Assert.Equal(loaded, DataContainers.Get<RuntimeHaulScriptable>().Data.carItems.Count);
        }
    }

    /// <summary>Taps at the moment when an upgrade offer opens below the finger. The tap must not buy the upgrade.</summary>
    void TapEarlyOnUpgradeOffer()
    {
        var coins = Player.playerWallet.sc;
        Offer();
        RunSteps(60);
        var position = World.Scenes.Find<HaulCarUpgradePopup>()!.upgradeButton.buttonUI.button.Rect.WorldBounds.Centre;
        GoBack();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, position));
        RunSteps(20);
        Offer();
        RunSteps(40);
        World.Tap(new(position, 0));
        RunSteps(40);
        Assert.Equal((HaulCarUpgradePopup.PageName, coins), (Pages.GetCurrentPopup(), Player.playerWallet.sc));
        GoBack();

        static void Offer() => Send(new TriggerOpenPopup(HaulCarUpgradePopup.PageName));
    }

    /// <summary>Enters an auction from the city, by tapping the button "Let's bid!" and the last open stop on the map.</summary>
    void EnterAuctionByMap()
    {
        Press(World.Scenes.FindAll<Button>().Single(static button => button.Object.Name == "to the auctions"));
        WaitForPage(MapPageNames.Map);
        var map = DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
        var pin = map.gameplayPins.Last(static pin => pin.isPlayable && pin.gameplayPinData.id.StartsWith("Auction_Core", StringComparison.Ordinal));
        World.Tap(World.Cameras.WorldToScreen(pin.pinReferences.signModel.Object.Get<BoxCollider>()!.WorldBounds.Centre));
        WaitForPage(MapPageNames.AuctionInfo);
        Press(World.Scenes.Find<StoragePreAuctionView>()!.enterAuctionButtons.First(static button => button.Object.IsActiveInHierarchy));
        tapCount += 3;
    }
}
