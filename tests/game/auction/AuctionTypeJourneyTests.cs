using Tests.Game.City;
using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

/// <summary>Tests the special types of auctions, each from the map until the items are in the storage.</summary>
public sealed class AuctionTypeJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    [Theory]
    [InlineData("sneak_peek_1", 0)]
    [InlineData("guess_1", 0)]
    [InlineData("bid_or_pass_1", 0)]
    [InlineData("dutch_1", 0)]
    [InlineData("lost_temple_1", 0)]
    [InlineData("lost_temple_1", -1)]
    public void Results_of_special_auction_types_match_the_server_data(string auctionId, int wantedUnit)
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var items = StoredItemCount;
        EnterAuction(auctionId);
        if (auctionId == "sneak_peek_1")
        {
            // waits for the bidding; even if the player skips the arrival, the camera must show the door
            PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
            Assert.Same(Auction.GetCurrentUnit().unitView!.doorCamera, World.Cameras.ActiveCamera!.Object);
        }
        if (auctionId is "guess_1" or "bid_or_pass_1")
            TapThroughAnimation(auctionId == "guess_1" ? "price 2" : "take the offer");
        if (auctionId == "bid_or_pass_1")
        {
            // checks on narrow and wide screens that neither the host nor the rivals cover an item
            foreach (var screen in (Vector2[])[new(960, 1080), Canvas.ReferenceSize])
            {
                World.Ui.ScreenSizeInPixels = screen;
                StepWorld(2);
                var itemEdges = Auction.GetCurrentUnit().unitView!.Object.GetAllInBranch<ItemView>()
                    .SelectMany(item => item.GetCollider()!.WorldBounds is var box ? new[] { box.Min, box.Max } : [])
                    .Select(corner => World.Cameras.WorldToScreen(corner).X / screen.X).ToList();
                Assert.NotEmpty(itemEdges);
                Assert.All(itemEdges, static edge => Assert.InRange(edge, BidOrPassGameplayView.AuctioneerWidth / 1280,
                    1 - ClassicAuctionGameplayView.RivalColumnWidth / 1280));
            }
        }
        PlayUntil(static () => Pages.currentPage is AuctionPageNames.Results or GuessThePricePageNames.ResultsPage, unit =>
        {
            // keeps the rivals from kicking the player out of the wanted unit
            World.Scenes.FindAll<BidderBot>().ForEach(static rival => rival.SetUnitToUseKick(-1));
            return unit == wantedUnit;
        });
        Assert.All(Auction.auctionUnitModels, unit => Assert.Equal(unit.unitIndex == wantedUnit, unit.IsOwnedByPlayer()));
        // the first two rivals must bid in turn until the price reaches the highest limit; the last one to bid gets the unit
        if (auctionId == "bid_or_pass_1")
            Assert.All(Auction.auctionUnitModels.Skip(1), static unit => Assert.Equal(
                (CountRivalBids(Auction.initialValues[unit.unitIndex], Auction.maxBidForBots[unit.unitIndex].Max()) - 1) % 2, unit.GetBuyer()));
        // a unit with a falling price must always find a buyer, even if the player only watches
        if (auctionId == "dutch_1")
        {
            Assert.All(Auction.auctionUnitModels, static unit => Assert.True(unit.GetBuyer() >= 0));
            // no buyer pays the opening price, because the price has always changed before the first bid
            Assert.All(Auction.auctionUnitModels.Cast<ClassicAuctionUnitModel>(), static unit => Assert.True(unit.lastBidValue < unit.initialBidValue));
        }

        // a rented trailer is only there for one haul, so the game must offer it only if the car has too few slots for the items
        var (haul, cars) = (DataContainers.Get<RuntimeHaulScriptable>(), DataContainers.Get<RuntimePlayerHaulShopScriptable>());
        EventManager.Instance.AddListener<OnHaulFinished>(_ => Assert.Equal(haul.Data.allItems.Count > cars.Data.CarAndTrailerItemSlotCount,
            World.Scenes.Find<HaulView>()!.buyCarBucketGroup.IsActiveSelf));
        var highestExperience = 0L;
        PlayUntil(() =>
        {
            highestExperience = Math.Max(highestExperience, Player.playerStatus.experience);
            return IsBackInCity;
        }, static _ => false);
        // while it counted up, the experience on the screen must never have been higher than at the end
        Assert.Equal(Player.playerStatus.experience, highestExperience);
        RunUntil(static () => !AuctionReportSender.HasUnsentReport);
        RunSteps(100);
        var serverPlayer = ServerPlayer;
        Assert.Equal((serverPlayer.playerWallet.sc, serverPlayer.playerWallet.hc, serverPlayer.playerInventory.itemsData.Count),
            (Player.playerWallet.sc, Player.playerWallet.hc, StoredItemCount));
        Assert.Equal(wantedUnit >= 0, StoredItemCount > items);
    }

    /// <summary>Returns how many bids the rivals make until the next price is too high for all of them.</summary>
    static int CountRivalBids(int openingBid, int highestLimit)
    {
        var count = 0;
        for (var bid = openingBid; bid <= highestLimit; bid += DataContainers.Get<SettingsClassicAuctionGameplayScriptable>().Data.GetIncrementForValue(bid))
            count++;
        return count;
    }

    /// <summary>
    /// Taps at the position of a button until the button appears, and once more. The last tap should skip an animation, so it must not count as a decision.
    /// </summary>
    void TapThroughAnimation(string buttonName)
    {
        var decisions = 0;
        EventManager.Instance.AddListener<OnGuessThePriceOptionChosen>(_ => decisions++);
        EventManager.Instance.AddListener<OnAuctionBidOrPass>(_ => decisions++);
        var button = World.Scenes.FindAll<AccidentalTapGuard>(withInactive: true).Find(guard => guard.Object.Name == buttonName)!.Object.Get<Button>()!;
        Vector3 position;
        do
        {
            World.Tap(position = new(button.Rect.WorldBounds.Centre, 0));
            RunSteps(12);
        }
        while (!button.CanBeTapped);
        RunSteps(20);
        World.Tap(position);
        RunSteps(5);
        Assert.Equal(0, decisions);
    }

    [Fact]
    public void Big_five_item_stays_visible_until_the_loading_screen_appears()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction("lost_temple_1");
        PlayUntil(static () => Pages.currentPage == NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE, _ =>
        {
            World.Scenes.FindAll<BidderBot>().ForEach(static rival => rival.SetUnitToUseKick(-1));
            return true;
        });
        RunSteps(60);
        var page = World.Scenes.Find<NewItemBigFiveCollected>()!;
        // the map has already told the first story
        Assert.Equal(HelperCore.GetLocalizedLoreBigFive(page.uiItemCard.runtimeItemData!.itemConfigId, 2).GetText(), page.storyText.Content);
        var (itemPivot, screens) = (page.itemPivot, World.Scenes.Find<UILoadingScreen>()!);
        PlayUntil(() =>
        {
            Assert.True(itemPivot.IsActiveInHierarchy, $"the item is hidden on the page {Pages.currentPage}");
            return screens.dictionaryLoadingScreen.Keys.Any(screens.IsShow);
        }, static _ => false);
    }

    [Fact]
    public void Wrong_price_guess_does_not_reveal_the_correct_price_before_a_retry()
    {
        StartInCity();
        EnterAuction("guess_1");
        PlayUntil(static () => Pages.currentPage is GuessThePricePageNames.RetryPage, static _ => false);
        var quiz = DataContainers.Get<RuntimeGuessThePriceScriptable>().Data;
        Assert.Equal(quiz.chosenOption, Assert.Single(quiz.gameplayView!.resultOverlays.Index(), static verdict => verdict.Item.Object.IsActiveSelf).Index);
    }

    [Fact]
    public void Auction_view_mode_can_switch_units_and_return_to_the_city()
    {
        StartInCity();
        new TestAuctionLauncher { AuctionId = "coast_4", IsBiddingDisabled = true }.EnterAuctionWhenCityLoads();
        Send(new OnEndLoadGameSystems());
        foreach (var command in (ReadOnlySpan<AuctionViewModeCommand>)[AuctionViewModeCommand.Next,
            AuctionViewModeCommand.Previous, AuctionViewModeCommand.Finish])
        {
            RunUntil(static () => Pages.currentPage == AuctionPageNames.ViewMode);
            Send(new OnAuctionViewModeCommandChosen(command));
            RunUntil(static () => Pages.currentPage != AuctionPageNames.ViewMode);
        }
        PlayUntil(static () => IsBackInCity, static _ => false);
        // the player must take part in the next auction again, instead of only watching
        Assert.False(Auction.viewMode);
    }
}
