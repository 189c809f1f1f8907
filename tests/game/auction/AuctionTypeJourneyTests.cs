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

        CheckTrailerOfferWhenCarLeaves();
        ReturnToCityAndCheckExperience();

        // when the server has received the results, it must have the same data as the game
        RunUntil(static () => !AuctionReportSender.HasUnsentReport);
        RunSteps(100);
        AssertSameCoinsAndItemsOnServer();

        // only a player who has won a unit must have new items
        var hasWonUnit = wantedUnit >= 0;
        var hasNewItems = StoredItemCount > itemCountBefore;
        Assert.Equal(hasWonUnit, hasNewItems);
    }

    /// <summary>Checks the offer of a trailer as soon as the car leaves. A rented trailer is only there for one haul, so the game must offer it only if the car
    /// has too few slots for the items.</summary>
    void CheckTrailerOfferWhenCarLeaves()
    {
        var haul = GameData.Get<RuntimeHaulScriptable>();
        var cars = GameData.Get<RuntimePlayerHaulShopScriptable>();
        EventManager.Instance.AddListener<OnHaulFinished>(_ =>
        {
            var needsTrailer = haul.Data.allItems.Count > cars.Data.CarAndTrailerItemSlotCount;
            Assert.Equal(needsTrailer, World.Scenes.Find<HaulView>()!.buyCarBucketGroup.IsActiveSelf);
        });
    }

    /// <summary>Plays until the player is back in the city. While the experience on the screen counts up, it must never be higher than at the end.</summary>
    void ReturnToCityAndCheckExperience()
    {
        var highestExperience = 0L;
        PlayUntil(() =>
        {
            highestExperience = Math.Max(highestExperience, Player.playerStatus.experience);
            return IsBackInCity;
        });
        Assert.Equal(Player.playerStatus.experience, highestExperience);
    }

    /// <summary>Plays the start of an auction, and checks what is special about it in auctions of this type.</summary>
    void PlayAndCheckStart(string auctionId)
    {
        switch (auctionId)
        {
            case "sneak_peek_1":
                // during the bidding, the door is shut, and the camera must show it
                PlayUntilPage(AuctionPageNames.Auction);
                Assert.Same(Auction.GetCurrentUnit().unitView!.doorCamera, World.Cameras.ActiveCamera!.Object);
                break;
            case "guess_1":
                AssertImpatientTapsDecideNothing(buttonName: "price 2");
                break;
            case "bid_or_pass_1":
                AssertImpatientTapsDecideNothing(buttonName: "take the offer");

                // tests a narrow screen, and then the usual one
                AssertNothingCoversItems(screenSize: new(960, 1080));
                AssertNothingCoversItems(screenSize: Canvas.ReferenceSize);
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

        // in the layout, the screen has a width of 1280; the edges and the sides of the items are fractions of it
        const float screenWidth = 1280;
        const float rightEdgeOfHost = BidOrPassGameplayView.AuctioneerWidth / screenWidth;
        const float leftEdgeOfRivals = 1 - ClassicAuctionGameplayView.RivalColumnWidth / screenWidth;
        Assert.All(itemSides, static side => Assert.InRange(side, rightEdgeOfHost, leftEdgeOfRivals));
    }

    /// <summary>Checks who has bought the units for which the player didn't bid, in the types of auctions that have rules for this.</summary>
    static void AssertRivalsHaveBoughtUnits(string auctionId)
    {
        switch (auctionId)
        {
            case "bid_or_pass_1":
                // the player has bought the first unit
                foreach (var unit in Auction.auctionUnitModels.Skip(1))
                    Assert.Equal(FindLastBidder(unit.unitIndex), unit.GetBuyer());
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

    /// <summary>
    /// Returns which rival makes the last bid in a bid-or-pass auction. The rivals 0 and 1 bid in turn, up to the price limit that is the same for both.
    /// </summary>
    static int FindLastBidder(int unitIndex)
    {
        var settings = GameData.Get<SettingsClassicAuctionGameplayScriptable>().Data;
        var priceLimit = Auction.maxBidForBots[unitIndex].Max();
        var bidCount = 0;
        for (var price = Auction.initialValues[unitIndex]; price <= priceLimit; price += settings.GetIncrementForValue(price))
            bidCount++;

        const int noBidder = -1;
        if (bidCount == 0)
            return noBidder;

        // rival 0 makes the first bid, rival 1 the second, rival 0 the third, and so on
        var isBidCountEven = bidCount % 2 == 0;
        return isBidCountEven ? 1 : 0;
    }

    /// <summary>
    /// Taps the screen to skip the animations before a decision, always where a button for the decision will appear. None of these taps may press the button.
    /// </summary>
    void AssertImpatientTapsDecideNothing(string buttonName)
    {
        var decisionCount = 0;
        EventManager.Instance.AddListener<OnGuessThePriceOptionChosen>(_ => decisionCount++);
        EventManager.Instance.AddListener<OnAuctionBidOrPass>(_ => decisionCount++);

        // the button is still hidden; it has a guard against accidental taps
        var tapGuards = World.Scenes.FindAll<AccidentalTapGuard>(withInactive: true);
        var button = tapGuards.Find(guard => guard.Object.Name == buttonName)!.Object.Get<Button>()!;

        // taps until the button appears
        Vector2 buttonPosition;
        do
        {
            buttonPosition = button.Rect.WorldBounds.Centre;
            World.TapAt(buttonPosition);
            RunSteps(12);
        }
        while (!button.CanBeTapped);

        // for a second, the visible button must ignore taps, too
        RunSteps(20);
        World.TapAt(buttonPosition);
        RunSteps(5);
        Assert.Equal(0, decisionCount);
    }

    [Fact]
    public void Big_five_item_stays_visible_until_the_loading_screen_appears()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        PreventKicks();

        // wins the item, and waits until its page is open
        EnterAuction("lost_temple_1");
        PlayUntilPage(NewItemBigFiveCollected.IN_NEW_ITEM_BIGFIVE, wantsUnit: static _ => true);
        RunSeconds(1);
        var page = World.Scenes.Find<NewItemBigFiveCollected>()!;

        // the page must tell the second story about the item, because the map has already told the first
        var secondStory = HelperCore.GetLocalizedLoreBigFive(page.uiItemCard.runtimeItemData!.itemConfigId, 2).GetText();
        Assert.Equal(secondStory, page.storyText.Content);

        // no tap can close the page before the story is visible
        Assert.DoesNotContain(page.Object.GetAllInBranch<Button>(), static button => button.CanBeTapped);

        // goes on until a loading screen covers the page; the item must be visible until then
        var itemPivot = page.itemPivot;
        var loadingScreens = World.Scenes.Find<UILoadingScreen>()!;
        PlayUntil(() =>
        {
            Assert.True(itemPivot.IsActiveInHierarchy, $"the item is hidden on the page {Pages.currentPage}");
            return IsAnyLoadingScreenVisible();
        });

        bool IsAnyLoadingScreenVisible() => loadingScreens.dictionaryLoadingScreen.Keys.Any(loadingScreens.IsShow);
    }

    [Fact]
    public void Wrong_price_guess_does_not_reveal_the_correct_price_before_a_retry()
    {
        StartInCity();
        EnterAuction("guess_1");

        // chooses a wrong price, after which the game offers another guess
        PlayUntilPage(GuessThePricePageNames.RetryPage, wantsUnit: static _ => false);

        // only the chosen price may be marked as right or wrong
        var quiz = GameData.Get<RuntimeGuessThePriceScriptable>().Data;
        var visibleMark = Assert.Single(quiz.gameplayView!.resultOverlays, static mark => mark.Object.IsActiveSelf);
        Assert.Same(quiz.gameplayView.resultOverlays[quiz.chosenOption], visibleMark);
    }

    [Fact]
    public void Auction_view_mode_can_switch_units_and_return_to_the_city()
    {
        StartInCity();

        // enters an auction in which the player can only look at the units
        var auctionLauncher = new TestAuctionLauncher { AuctionId = "coast_4", IsBiddingDisabled = true };
        auctionLauncher.EnterAuctionWhenCityLoads();

        // reports that the city is loaded, which the launcher waits for
        Send(new OnEndLoadGameSystems());

        // shows the next unit and then the first one again, and leaves the auction
        ChooseCommand(AuctionViewModeCommand.Next);
        ChooseCommand(AuctionViewModeCommand.Previous);
        ChooseCommand(AuctionViewModeCommand.Finish);
        PlayUntilBackInCity();

        // in the next auction, the player must be able to bid again
        Assert.False(Auction.viewMode);

        void ChooseCommand(AuctionViewModeCommand command)
        {
            RunUntil(static () => Pages.currentPage == AuctionPageNames.ViewMode);
            Send(new OnAuctionViewModeCommandChosen(command));
            RunUntil(static () => Pages.currentPage != AuctionPageNames.ViewMode);
        }
    }
}
