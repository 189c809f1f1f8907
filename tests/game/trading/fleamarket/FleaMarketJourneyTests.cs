using Tests.Game.City;
using Vantor.FleaMarket;
using static Vantor.FleaMarket.FleaMarketBuildingMenu.FleaMarketState;

namespace Tests.Game.Trading;

public sealed class FleaMarketJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    FleaMarketBuildingMenu MarketMenu => World.Scenes.Find<FleaMarketBuildingMenu>()!;

    static FleaMarketData MarketRecord => GameData.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData!;

    void EnterFleaMarket()
    {
        HelperCity.GoDirectlyTo(BuildingType.FLEAMARKET, true, true);
        RunUntil(() => World.Scenes.Find<FleaMarketBuildingMenu>()?.State is PREVIEW_SLOTS or CLOSED);
        RunSeconds(1.5f);
    }

    void OpenStall(int stallNumber)
    {
        Press(MarketMenu.stallLabels[stallNumber - 1]);
        RunUntil(() => MarketMenu.State == SLOTS);
        RunSeconds(1);
    }

    /// <summary>Offers an amount of a currency to the trader at the stall, and waits for the answer.</summary>
    void MakeOffer(CurrencyType currency, int amount)
    {
        var input = MarketMenu.slotView.fleaMarketOffersInputController.inputOffersDictionary[currency];
        while (input.GetAmount() < amount)
            Press(input.moreButton);
        Press(MarketMenu.slotView.bargainButton);
        RunUntil(() => MarketMenu.tryRewardOfferView.IsOpen);
        RunUntil(() => !MarketMenu.tryRewardOfferView.IsOpen);
        RunSeconds(1);
    }

    [Fact]
    public void Flea_market_trader_refuses_a_low_offer_and_accepts_a_higher_one()
    {
        StartInCity();
        EnterFleaMarket();
        Assert.Equal(7, MarketRecord.slots.Count(static slot => slot.IsOpen));

        // nobody who sells at a stall may walk past the stalls at the same time
        Assert.Empty(FleaMarketVisitors.VisitorModelNames.Intersect(GameData.Get<SettingsFleaMarketCharactersScriptable>().Data.characterTypeArray
            .Select(static character => $"character_{character}".ToLowerInvariant())));
        OpenStall(1);
        var tools = Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL);
        var glass = Player.playerWallet.GetAmountMaterial(CurrencyType.GLASS);
        MakeOffer(CurrencyType.TOOL, 2);
        Assert.Equal(SLOTS, MarketMenu.State);
        Assert.Equal(1, MarketRecord.slots[0].attempts);
        Assert.Equal(tools, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL));

        // loads the market's data again while the player is at a stall, which must not interrupt the trade
        WaitForTask(GameData.Get<RuntimeFleaMarketScriptable>().Load());
        MakeOffer(CurrencyType.TOOL, 6);
        Assert.Equal(PREVIEW_SLOTS, MarketMenu.State);
        Assert.Equal(tools - 6, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL));
        Assert.Equal(glass + 1, Player.playerWallet.GetAmountMaterial(CurrencyType.GLASS));
        Assert.False(MarketRecord.slots[0].IsOpen);

        // goes to the second stall, and from there to the third one, to buy an item for coins
        OpenStall(2);
        MarketMenu.SelectNextStall(1);
        RunSeconds(1);
        var kind = MarketRecord.slots[2].offer![0].bargainSubType;

        // opens the description of the item before making an offer
        Press(MarketMenu.slotView.offerDetailsButton.Get<Button>()!);
        Assert.True(MarketMenu.itemInfoView.itemInfoTransition.hasEntered);
        Assert.Equal(kind, MarketMenu.itemInfoView.itemInfoView.runtimeItemData?.itemConfigId);
        Assert.False(MarketMenu.itemInfoView.itemInfoView.txtAcquisitionDate!.Object.IsActiveInHierarchy);
        RunSeconds(1);
        GoBack();
        var coinInput = (CurrencyOfferInput)MarketMenu.slotView.fleaMarketOffersInputController.inputOffersDictionary[CurrencyType.SC];
        HoldButton(coinInput.moreButton, 150);

        // after holding the button, the amount must have risen quickly, but not beyond the price of common items
        Assert.InRange(coinInput.GetAmount(), 200, 1000);
        coinInput.ResetInput();
        var coins = coinInput.inputField;
        Press(coins);
        foreach (var digit in "010000")
            World.Input.AddEvent(new InputEvent(InputKind.Text, default, Character: digit));
        RunSteps(5);
        Assert.Equal("10000", coins.Content);
        Assert.Equal(10000, MarketMenu.slotView.fleaMarketOffersInputController.bargainOffers[0].amount);
        Assert.True(MarketMenu.slotView.bargainButton.button.IsInteractable);
        Press(MarketMenu.slotView.bargainButton);
        RunUntil(() => MarketMenu.State == PREVIEW_SLOTS);
        Assert.Equal(kind, Player.playerInventory.itemsData[^1].itemConfigId);
        AssertSameCurrenciesOnServer();

        // restarts the game, after which the market must be unchanged
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        EnterFleaMarket();
        Assert.Equal([2, 4, 5, 6, 7], MarketRecord.slots.Where(static slot => slot.IsOpen).Select(static slot => slot.slotNumber));
    }

    [Fact]
    public void Item_can_be_offered_at_a_flea_market_stall_and_taken_back()
    {
        StartInCity();
        EnterFleaMarket();
        OpenStall(1);
        var view = MarketMenu.slotView;
        Press(view.itemOfferInput.slotDropItem);
        RunSeconds(1);

        // double-taps the card that covers the button "Offer this"; the second tap must not press this button when the list has closed
        var offerButtonCentre = view.bargainButton.Rect.WorldBounds.Centre;
        var item = MarketMenu.inventory.uiItemList.GetItemCells().First(cell => cell.Rect.WorldBounds.Contains(offerButtonCentre)).runtimeItemData!;
        TapTwice(offerButtonCentre);
        Assert.Single(view.itemOfferInput.GetValue());
        Assert.Equal(0, MarketRecord.slots[0].attempts);
        Assert.Equal(item.playerItemId, view.fleaMarketOffersInputController.bargainOffers[0].bargainSubType);
        RunSeconds(1);
        Press(view.itemOfferInput.removeItemButton);
        RunSeconds(0.5f);
        Assert.Empty(view.fleaMarketOffersInputController.bargainOffers);
        Assert.Contains(item, MarketMenu.inventory.uiItemList.GetItemCells().Select(static itemCell => itemCell.runtimeItemData));

        // sends a trader away: the first time the player cancels the question, the second time it is confirmed
        foreach (var isSure in (bool[])[false, true])
        {
            Press(view.discardButton);
            RunUntilPopupOpens(FleaMarketSlot.DiscardOfferPopupName);
            RunSeconds(1);
            Press(World.Scenes.FindObject("discard")!.Find(isSure ? "yes" : "no")!.Get<Button>()!);
            RunSeconds(1.5f);
            Assert.Equal(!isSure, MarketRecord.slots[0].IsOpen);
            Assert.Equal(isSure ? PREVIEW_SLOTS : SLOTS, MarketMenu.State);
        }

        OpenStall(2);
        Assert.True(MarketMenu.arrows[0].IsActiveInHierarchy);

        // presses the back key, which must lead to the row of stalls, and not yet to the city
        GoBack();
        Assert.Equal(PREVIEW_SLOTS, MarketMenu.State);

        // removes the offers of all other stalls, after which no arrow may lead to another stall
        MarketRecord.slots.FindAll(static slot => slot.slotNumber != 2).ForEach(static slot => slot.offer = []);
        MarketMenu.RefreshState(false);
        OpenStall(2);
        Assert.False(MarketMenu.arrows[0].IsActiveInHierarchy);
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Flea_market_reset_replaces_old_offers_even_while_a_stall_is_open()
    {
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        EnterFleaMarket();
        var old = MarketRecord.slots.ConvertAll(static slot => slot.offerId);
        OpenStall(1);
        RunUntil(() => !MarketRecord.slots.Exists(slot => old.Contains(slot.offerId)) && MarketMenu.State == PREVIEW_SLOTS);
        Assert.All(MarketMenu.stallLabels, static sign => Assert.True(sign.Object.IsActiveSelf));

        // removes three of the stalls that higher levels bring; only the next one of them may have a sign
        MarketRecord.slots.RemoveRange(4, 3);
        MarketMenu.RefreshState(false);
        Assert.Equal([true, true, true, true, true, false, false], MarketMenu.stallLabels.Select(static sign => sign.Object.IsActiveSelf));
    }

    [Fact]
    public void Flea_market_reset_keeps_an_offer_with_a_purchased_extra_attempt()
    {
        AdvanceClockTo("Sun 09:55");
        StartInCity();
        EnterFleaMarket();
        OpenStall(1);
        for (var attempt = 0; attempt < 3; attempt++)
            MakeOffer(CurrencyType.TOOL, 1);
        Press(MarketMenu.slotView.extraBargainCostButton);
        RunUntil(static () => MarketRecord.slots[0].extraAttempt);
        var offer = MarketRecord.slots[0].offerId;
        var otherOffer = MarketRecord.slots[1].offerId;
        var glass = Player.playerWallet.GetAmountMaterial(CurrencyType.GLASS);
        Clock.Advance(MarketRecord.nextResetAt - GameTimeController.GetServerCurrentTime());
        RunUntil(() => MarketMenu.State == PREVIEW_SLOTS && MarketRecord.slots[1].offerId != otherOffer);
        Assert.Equal(offer, MarketRecord.slots[0].offerId);
        RunSeconds(1);
        OpenStall(1);
        MakeOffer(CurrencyType.TOOL, 6);
        Assert.Equal(glass + 1, Player.playerWallet.GetAmountMaterial(CurrencyType.GLASS));
    }

    [Fact]
    public void Flea_market_coin_offer_is_limited_to_the_current_balance()
    {
        StartInCity();
        EnterFleaMarket();
        OpenStall(2);
        var coinInput = (CurrencyOfferInput)MarketMenu.slotView.fleaMarketOffersInputController.inputOffersDictionary[CurrencyType.SC];
        coinInput.OnEndEdit("1000");
        foreach (var coins in (int[])[400, 5000])
        {
            Player.playerWallet.Coins = coins;
            Send(new OnWalletUpdated());
            Assert.Equal(400, MarketMenu.slotView.fleaMarketOffersInputController.bargainOffers[0].amount);
        }

        coinInput.OnEndEdit("5000");
        Assert.Equal(5000, coinInput.GetAmount());
    }
}
