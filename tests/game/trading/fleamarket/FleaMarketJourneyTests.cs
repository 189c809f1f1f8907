using Tests.Game.City;
using Vantor.FleaMarket;
using static Vantor.FleaMarket.FleaMarketBuildingMenu.FleaMarketState;

namespace Tests.Game.Trading;

public sealed class FleaMarketJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>
    /// How many tools the seller at the first stall always accepts for one glass. The glass has a value of 80, and each tool one of 15.
    /// The seller always refuses one or two tools, because they are worth less than half of the glass.
    /// </summary>
    const int EnoughTools = 6;

    FleaMarketBuildingMenu MarketMenu => World.Scenes.Find<FleaMarketBuildingMenu>()!;

    static FleaMarketData MarketRecord => GameData.FleaMarket.playerFleaMarketData!;

    FleaMarketOffersInputController OfferInputs => MarketMenu.slotView.fleaMarketOffersInputController;

    /// <summary>The field in which the player sets how many coins to offer.</summary>
    CurrencyOfferInput CoinInput => (CurrencyOfferInput)OfferInputs.inputOffersDictionary[CurrencyType.SC];

    int OfferedCoins => OfferInputs.bargainOffers[0].amount;

    void EnterFleaMarket()
    {
        EnterBuilding(BuildingType.FLEAMARKET);
        RunUntil(() => World.Scenes.Find<FleaMarketBuildingMenu>()?.State is PREVIEW_SLOTS or CLOSED);
        RunSeconds(1.5f);
    }

    void OpenStall(int stallNumber)
    {
        Press(MarketMenu.stallLabels[stallNumber - 1]);
        RunUntil(() => MarketMenu.State == SLOTS);
        RunSeconds(1);
    }

    static int GetMaterialAmount(CurrencyType material) => Player.playerWallet.GetAmountMaterial(material);

    /// <summary>Offers an amount of a currency to the seller at the stall, and waits for the answer.</summary>
    void MakeOffer(CurrencyType currency, int amount)
    {
        var input = OfferInputs.inputOffersDictionary[currency];
        while (input.GetAmount() < amount)
            Press(input.moreButton);
        Press(MarketMenu.slotView.bargainButton);

        // the seller's answer is shown for a moment
        var answerView = MarketMenu.tryRewardOfferView;
        RunUntil(() => answerView.IsOpen);
        RunUntil(() => !answerView.IsOpen);
        RunSeconds(1);
    }

    [Fact]
    public void Flea_market_seller_refuses_a_low_offer_and_accepts_a_higher_one()
    {
        StartInCity();
        EnterFleaMarket();

        // all seven stalls must have an offer at first
        Assert.Equal(7, MarketRecord.slots.Count(static slot => slot.IsOpen));
        AssertNoSellerIsVisitor();

        // an offer of too few tools must cost an attempt, but no tools
        OpenStall(1);
        var tools = GetMaterialAmount(CurrencyType.TOOL);
        var glass = GetMaterialAmount(CurrencyType.GLASS);
        MakeOffer(CurrencyType.TOOL, 2);
        Assert.Equal(SLOTS, MarketMenu.State);
        Assert.Equal(1, MarketRecord.slots[0].attempts);
        Assert.Equal(tools, GetMaterialAmount(CurrencyType.TOOL));

        // loading the market's data again must not interrupt the trade
        WaitForTask(GameData.Get<RuntimeFleaMarketScriptable>().Load());

        // the seller must accept enough tools, and give the player the glass
        MakeOffer(CurrencyType.TOOL, EnoughTools);
        Assert.Equal(PREVIEW_SLOTS, MarketMenu.State);
        Assert.Equal(tools - EnoughTools, GetMaterialAmount(CurrencyType.TOOL));
        Assert.Equal(glass + 1, GetMaterialAmount(CurrencyType.GLASS));
        Assert.False(MarketRecord.slots[0].IsOpen);

        // an arrow leads from the second stall to the third one, where the player buys an item for coins
        OpenStall(2);
        MarketMenu.SelectNextStall(direction: 1);
        RunSeconds(1);
        BuyItemForCoins(MarketRecord.slots[2].offer![0].bargainSubType);

        // after a restart of the game, the stalls of both trades must still be without an offer
        ReopenGame();
        RunUntilCityIsIdle();
        EnterFleaMarket();
        var openStallNumbers = MarketRecord.slots.Where(static slot => slot.IsOpen).Select(static slot => slot.slotNumber);
        Assert.Equal([2, 4, 5, 6, 7], openStallNumbers);
    }

    /// <summary>Checks that nobody who sells at a stall walks past the stalls at the same time.</summary>
    static void AssertNoSellerIsVisitor()
    {
        var sellers = GameData.Get<SettingsFleaMarketCharactersScriptable>().Data.characterTypeArray;
        var sellerModelNames = sellers.Select(static character => $"character_{character}".ToLowerInvariant());
        Assert.Empty(FleaMarketVisitors.VisitorModelNames.Intersect(sellerModelNames));
    }

    /// <summary>Buys the item at the open stall for 10,000 coins. Tries out the item's details and the button for the price before.</summary>
    void BuyItemForCoins(string itemConfigId)
    {
        AssertDetailsCanBeOpened(itemConfigId);
        AssertHeldButtonRaisesPrice();

        // types in the price with a zero at its beginning, which must disappear
        Press(CoinInput.inputField);
        foreach (var digit in "010000")
            World.Input.AddEvent(new InputEvent(InputKind.Text, default, Character: digit));
        RunSteps(5);
        Assert.Equal("10000", CoinInput.inputField.Content);
        Assert.Equal(10000, OfferedCoins);

        // the seller accepts this price, and the player gets the item
        Assert.True(MarketMenu.slotView.bargainButton.button.IsInteractable);
        Press(MarketMenu.slotView.bargainButton);
        RunUntil(() => MarketMenu.State == PREVIEW_SLOTS);
        Assert.Equal(itemConfigId, Player.playerInventory.itemsData[^1].itemConfigId);
        AssertSameCurrenciesOnServer();
    }

    /// <summary>Holds the button that raises the price. The price must rise quickly, but not to more than common items cost.</summary>
    void AssertHeldButtonRaisesPrice()
    {
        HoldButton(CoinInput.moreButton, steps: 150);
        Assert.InRange(CoinInput.GetAmount(), 200, 1000);
        CoinInput.ResetInput();
    }

    /// <summary>Opens the details of the item at the open stall, checks them, and closes them again.</summary>
    void AssertDetailsCanBeOpened(string itemConfigId)
    {
        var detailsButton = MarketMenu.slotView.offerDetailsButton.Get<Button>()!;
        Press(detailsButton);
        var popup = MarketMenu.itemInfoView;
        Assert.True(popup.itemInfoTransition.hasEntered);
        var details = popup.itemInfoView;
        Assert.Equal(itemConfigId, details.runtimeItemData?.itemConfigId);

        // the player doesn't own the item yet, so the details must not say when the player got it
        Assert.False(details.txtAcquisitionDate!.Object.IsActiveInHierarchy);

        RunSeconds(1);
        GoBack();
    }

    [Fact]
    public void Item_can_be_offered_at_a_flea_market_stall_and_taken_back()
    {
        StartInCity();
        EnterFleaMarket();

        // the player double-taps an item, which the first tap selects. The second one must not press the button that makes the offer
        OpenStall(1);
        var item = DoubleTapItemAboveOfferButton();
        var itemInput = MarketMenu.slotView.itemOfferInput;
        Assert.Single(itemInput.GetValue());
        Assert.Equal(0, MarketRecord.slots[0].attempts);
        Assert.Equal(item.playerItemId, OfferInputs.bargainOffers[0].bargainSubType);
        RunSeconds(1);

        // when the player takes the item back, it must be in the list again
        Press(itemInput.removeItemButton);
        RunSeconds(0.5f);
        Assert.Empty(OfferInputs.bargainOffers);
        Assert.Contains(item, MarketMenu.inventory.uiItemList.GetItemCells().Select(static itemCell => itemCell.runtimeItemData));

        AssertDiscardingNeedsConfirmation();
        AssertArrowsNeedOtherOffers();

        // the back key must lead to the row of stalls, and then to the city
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Opens the list of items at a stall, and double-taps the item that covers the button "Offer this". The first tap closes the list.</summary>
    RuntimeItemData DoubleTapItemAboveOfferButton()
    {
        var view = MarketMenu.slotView;
        Press(view.itemOfferInput.slotDropItem);
        RunSeconds(1);

        var offerButtonCentre = view.bargainButton.Rect.WorldBounds.Centre;
        var tappedCell = MarketMenu.inventory.uiItemList.GetItemCells().First(cell => cell.Rect.WorldBounds.Contains(offerButtonCentre));
        var item = tappedCell.runtimeItemData!;
        TapTwice(offerButtonCentre);
        return item;
    }

    /// <summary>Discards the seller's offer at the first stall, which is open. The player must confirm this.</summary>
    void AssertDiscardingNeedsConfirmation()
    {
        AnswerDiscardQuestion("no");
        Assert.True(MarketRecord.slots[0].IsOpen);
        Assert.Equal(SLOTS, MarketMenu.State);

        AnswerDiscardQuestion("yes");
        Assert.False(MarketRecord.slots[0].IsOpen);
        Assert.Equal(PREVIEW_SLOTS, MarketMenu.State);
    }

    /// <summary>Checks that arrows lead from the second stall to the other ones only while these have offers. The second stall is open afterwards.</summary>
    void AssertArrowsNeedOtherOffers()
    {
        OpenStall(2);
        Assert.True(MarketMenu.arrows[0].IsActiveInHierarchy);
        GoBack();
        Assert.Equal(PREVIEW_SLOTS, MarketMenu.State);

        // removes the offers of all other stalls
        MarketRecord.slots.FindAll(static slot => slot.slotNumber != 2).ForEach(static slot => slot.offer = []);
        MarketMenu.UpdateStalls();
        OpenStall(2);
        Assert.False(MarketMenu.arrows[0].IsActiveInHierarchy);
    }

    /// <summary>Presses the button that discards the seller's offer, and then an answer to the question whether the player is sure.</summary>
    void AnswerDiscardQuestion(string answerButtonName)
    {
        Press(MarketMenu.slotView.discardButton);
        RunUntilPopupOpens(FleaMarketSlot.DiscardOfferPopupName);
        RunSeconds(1);
        Press(World.Scenes.FindObject("discard")!.Find(answerButtonName)!.Get<Button>()!);
        RunSeconds(1.5f);
    }

    [Fact]
    public void Flea_market_reset_replaces_old_offers_even_while_a_stall_is_open()
    {
        // enters the market one minute before it gets new offers
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        EnterFleaMarket();

        // opens a stall. When all offers are new, the game must return to the row of stalls, and each stall must have a label
        var oldOfferIds = MarketRecord.slots.ConvertAll(static slot => slot.offerId);
        OpenStall(1);
        RunUntil(() => !HasOldOffer() && MarketMenu.State == PREVIEW_SLOTS);
        Assert.All(MarketMenu.stallLabels, static label => Assert.True(label.Object.IsActiveSelf));

        // locks the last three stalls, as if the building had a lower level. Only the first of them may still have a label
        MarketRecord.slots.RemoveRange(index: 4, count: 3);
        MarketMenu.UpdateStalls();
        var areLabelsVisible = MarketMenu.stallLabels.Select(static label => label.Object.IsActiveSelf);
        Assert.Equal([true, true, true, true, true, false, false], areLabelsVisible);

        bool HasOldOffer() => MarketRecord.slots.Exists(slot => oldOfferIds.Contains(slot.offerId));
    }

    [Fact]
    public void Flea_market_reset_keeps_an_offer_with_a_purchased_extra_attempt()
    {
        // enters the market five minutes before it gets new offers
        AdvanceClockTo("Sun 09:55");
        StartInCity();
        EnterFleaMarket();

        // uses all three attempts at the first stall with offers that are too low, and buys another attempt
        OpenStall(1);
        for (var attempt = 0; attempt < 3; attempt++)
            MakeOffer(CurrencyType.TOOL, amount: 1);
        Press(MarketMenu.slotView.extraBargainCostButton);
        RunUntil(static () => MarketRecord.slots[0].extraAttempt);

        // at the time of the reset, the second stall must get a new offer, but the first one must keep its offer
        var firstOfferId = MarketRecord.slots[0].offerId;
        var secondOfferId = MarketRecord.slots[1].offerId;
        Clock.Advance(MarketRecord.nextResetAt - GameTimeController.GetServerCurrentTime());
        RunUntil(() => MarketMenu.State == PREVIEW_SLOTS && MarketRecord.slots[1].offerId != secondOfferId);
        Assert.Equal(firstOfferId, MarketRecord.slots[0].offerId);
        RunSeconds(1);

        // the player uses the purchased attempt for a higher offer, and gets a glass for it
        var glass = GetMaterialAmount(CurrencyType.GLASS);
        OpenStall(1);
        MakeOffer(CurrencyType.TOOL, EnoughTools);
        Assert.Equal(glass + 1, GetMaterialAmount(CurrencyType.GLASS));
    }

    [Fact]
    public void Flea_market_coin_offer_is_limited_to_the_current_balance()
    {
        StartInCity();
        EnterFleaMarket();
        OpenStall(2);

        // the offer falls with the balance, but doesn't rise with it
        CoinInput.OnEndEdit("1000");
        SetCoins(400);
        Assert.Equal(400, OfferedCoins);
        SetCoins(5000);
        Assert.Equal(400, OfferedCoins);

        // the player can now offer all coins
        CoinInput.OnEndEdit("5000");
        Assert.Equal(5000, CoinInput.GetAmount());

        // the coins must lie on the scales until the player leaves the stall
        var scales = MarketMenu.room.stalls[1].weighingScales.Object;
        Assert.NotNull(scales.Find("flea_coins"));
        GoBack();
        Assert.Null(scales.Find("flea_coins"));
    }

    static void SetCoins(int coins)
    {
        Player.playerWallet.Coins = coins;
        Send(new OnWalletUpdated());
    }
}
