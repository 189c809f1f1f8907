using Tests.Game.City;
using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

/// <summary>Tests the special types of auctions, each from the map until the items are in the storage.</summary>
public sealed class AuctionTypeJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    /// <param name="wantedUnit">The index of the only unit for which the player bids; -1 if the player bids for none.</param>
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
        PreventKicks();
        var itemCountBefore = StoredItemCount;
        EnterAuction(auctionId);
        PlayAndCheckStart(auctionId);

        // the player must win the wanted unit, and no other one
        PlayUntil(static () => Pages.currentPage is AuctionPageNames.Results or GuessThePricePageNames.ResultsPage,
            wantsUnit: unit => unit == wantedUnit);
        Assert.All(Auction.auctionUnitModels, unit => Assert.Equal(unit.unitIndex == wantedUnit, unit.IsOwnedByPlayer()));
        AssertRivalsHaveBoughtUnits(auctionId);

        // a rented trailer is only there for one haul, so the game must offer it only if the car has too few slots for the items
        var haul = GameData.Get<RuntimeHaulScriptable>();
        var cars = GameData.Get<RuntimePlayerHaulShopScriptable>();
        EventManager.Instance.AddListener<OnHaulFinished>(_ =>
        {
            var needsTrailer = haul.Data.allItems.Count > cars.Data.CarAndTrailerItemSlotCount;
            Assert.Equal(needsTrailer, World.Scenes.Find<HaulView>()!.buyCarBucketGroup.IsActiveSelf);
        });

        // while it counts up, the experience on the screen must never be higher than at the end
        var highestExperience = 0L;
        PlayUntil(() =>
        {
            highestExperience = Math.Max(highestExperience, Player.playerStatus.experience);
            return IsBackInCity;
        });
        Assert.Equal(Player.playerStatus.experience, highestExperience);

        // when the server has received the results, it must have the same data as the game
        RunUntil(static () => !AuctionReportSender.HasUnsentReport);
        RunSteps(100);
        AssertSameCoinsAndItemsOnServer();

        // only a player who has won a unit must have new items
        var hasWonUnit = wantedUnit >= 0;
        var hasNewItems = StoredItemCount > itemCountBefore;
        Assert.Equal(hasWonUnit, hasNewItems);
    }

    /// <summary>Plays the start of an auction, and checks what is special about it in auctions of this type.</summary>
    void PlayAndCheckStart(string auctionId)
    {
        switch (auctionId)
        {
            case "sneak_peek_1":
                // waits for the bidding; even if the player skips the arrival, the camera must show the door
                PlayUntilPage(AuctionPageNames.Auction);
                Assert.Same(Auction.GetCurrentUnit().unitView!.doorCamera, World.Cameras.ActiveCamera!.Object);
                break;
            case "guess_1":
                AssertImpatientTapsDecideNothing("price 2");
                break;
            case "bid_or_pass_1":
                AssertImpatientTapsDecideNothing("take the offer");
                AssertNothingCoversItems(new(960, 1080));
                AssertNothingCoversItems(Canvas.ReferenceSize);
                break;
        }
    }

    /// <summary>Checks on a screen of this size that neither the host on the left nor the rivals on the right cover an item.</summary>
    void AssertNothingCoversItems(Vector2 screenSize)
    {
        World.Ui.ScreenSizeInPixels = screenSize;
        StepWorld(2);
        var itemSides = GetItemSidesOnScreen(Auction.GetCurrentUnit().unitView!.Object.GetAllInBranch<ItemView>());
        Assert.NotEmpty(itemSides);

        // the widths of both are given for a screen with a width of 1280
        const float rightEdgeOfHost = BidOrPassGameplayView.AuctioneerWidth / 1280;
        const float leftEdgeOfRivals = 1 - ClassicAuctionGameplayView.RivalColumnWidth / 1280;
        Assert.All(itemSides, static side => Assert.InRange(side, rightEdgeOfHost, leftEdgeOfRivals));
    }

    /// <summary>Checks who has bought the units for which the player didn't bid, in the types of auctions that have rules for this.</summary>
    static void AssertRivalsHaveBoughtUnits(string auctionId)
    {
        switch (auctionId)
        {
            case "bid_or_pass_1":
                // the first two rivals must bid in turn until the price reaches the highest limit; the last one to bid gets the unit
                foreach (var unit in Auction.auctionUnitModels.Skip(1))
                {
                    var bidCount = CountRivalBids(Auction.initialValues[unit.unitIndex], Auction.maxBidForBots[unit.unitIndex].Max());

                    // rival 0 makes the first bid, rival 1 the second, and so on
                    var lastBidder = (bidCount - 1) % 2;
                    Assert.Equal(lastBidder, unit.GetBuyer());
                }

                break;
            case "dutch_1":
                foreach (var unit in Auction.auctionUnitModels.Cast<ClassicAuctionUnitModel>())
                {
                    // a unit with a falling price must always find a buyer, even if the player only watches
                    Assert.True(unit.GetBuyer() >= 0);

                    // no buyer pays the opening price, because the price has always changed before the first bid
                    Assert.True(unit.lastBidValue < unit.initialBidValue);
                }

                break;
        }
    }

    /// <summary>Returns how many bids the rivals make until the next price is too high for all of them.</summary>
    static int CountRivalBids(int openingBid, int highestLimit)
    {
        var settings = GameData.Get<SettingsClassicAuctionGameplayScriptable>().Data;
        var count = 0;
        for (var bid = openingBid; bid <= highestLimit; bid += settings.GetIncrementForValue(bid))
            count++;
        return count;
    }

    /// <summary>
    /// Taps at the position of a button until the button appears, and once more. These taps should skip animations, so none may count as a decision.
    /// </summary>
    void AssertImpatientTapsDecideNothing(string buttonName)
    {
        var decisionCount = 0;
        EventManager.Instance.AddListener<OnGuessThePriceOptionChosen>(_ => decisionCount++);
        EventManager.Instance.AddListener<OnAuctionBidOrPass>(_ => decisionCount++);

        // finds the button, which may still be hidden, by the component that makes it ignore taps for a second after it has appeared
        var tapGuard = World.Scenes.FindAll<AccidentalTapGuard>(withInactive: true).Find(guard => guard.Object.Name == buttonName)!;
        var button = tapGuard.Object.Get<Button>()!;

        // taps at the button's position until the button appears there
        Vector3 position;
        do
        {
            position = new(button.Rect.WorldBounds.Centre, 0);
            World.Tap(position);
            RunSteps(12);
        }
        while (!button.CanBeTapped);

        // taps once more, while the button still ignores taps
        RunSteps(20);
        World.Tap(position);
        RunSteps(5);
        Assert.Equal(0, decisionCount);
    }

    [Fact]
    public void Big_five_item_stays_visible_until_the_loading_screen_appears()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        PreventKicks();
        EnterAuction("lost_temple_1");
        PlayUntilPage(NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE, wantsUnit: static _ => true);
        RunSeconds(1);
        var page = World.Scenes.Find<NewItemBigFiveCollected>()!;

        // the page must tell the second story about the item, because the map has already told the first
        var secondStory = HelperCore.GetLocalizedLoreBigFive(page.uiItemCard.runtimeItemData!.itemConfigId, 2).GetText();
        Assert.Equal(secondStory, page.storyText.Content);

        // the item must stay visible until a loading screen covers the page
        var itemPivot = page.itemPivot;
        var loadingScreens = World.Scenes.Find<UILoadingScreen>()!;
        PlayUntil(() =>
        {
            Assert.True(itemPivot.IsActiveInHierarchy, $"the item is hidden on the page {Pages.currentPage}");
            return loadingScreens.dictionaryLoadingScreen.Keys.Any(loadingScreens.IsShow);
        });
    }

    [Fact]
    public void Wrong_price_guess_does_not_reveal_the_correct_price_before_a_retry()
    {
        StartInCity();
        EnterAuction("guess_1");
        PlayUntilPage(GuessThePricePageNames.RetryPage);

        // only the price that the player has chosen may be marked as right or wrong
        var quiz = GameData.Get<RuntimeGuessThePriceScriptable>().Data;
        var markedPrice = Assert.Single(quiz.gameplayView!.resultOverlays.Index(), static overlay => overlay.Item.Object.IsActiveSelf);
        Assert.Equal(quiz.chosenOption, markedPrice.Index);
    }

    [Fact]
    public void Auction_view_mode_can_switch_units_and_return_to_the_city()
    {
        StartInCity();
        new TestAuctionLauncher { AuctionId = "coast_4", IsBiddingDisabled = true }.EnterAuctionWhenCityLoads();

        // reports again that the city is loaded, because the launcher waits for this event
        Send(new OnEndLoadGameSystems());

        // shows the next unit and then the first one again, and leaves the auction
        ChooseCommand(AuctionViewModeCommand.Next);
        ChooseCommand(AuctionViewModeCommand.Previous);
        ChooseCommand(AuctionViewModeCommand.Finish);
        PlayUntilBackInCity();

        // the player must take part in the next auction again, instead of only watching
        Assert.False(Auction.viewMode);

        void ChooseCommand(AuctionViewModeCommand command)
        {
            RunUntil(static () => Pages.currentPage == AuctionPageNames.ViewMode);
            Send(new OnAuctionViewModeCommandChosen(command));
            RunUntil(static () => Pages.currentPage != AuctionPageNames.ViewMode);
        }
    }
}
