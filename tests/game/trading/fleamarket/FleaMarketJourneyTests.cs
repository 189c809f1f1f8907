using Tests.Game.City;
using Vantor.FleaMarket;
using static Vantor.FleaMarket.FleaMarketBuildingMenu.FleaMarketState;

namespace Tests.Game.Trading;

public sealed class FleaMarketJourneyTests() : CityGameTest(SampleProgress.Full)
{
    FleaMarketBuildingMenu Lane => World.Scenes.Find<FleaMarketBuildingMenu>()!;

    static FleaMarketData Market => DataContainers.Get<RuntimeFleaMarketScriptable>().Data.playerFleaMarketData!;

    void Enter()
    {
        HelperCity.GoDirectlyTo(BuildingType.FLEAMARKET, true, true);
        RunUntil(() => World.Scenes.Find<FleaMarketBuildingMenu>()?.State is PREVIEW_SLOTS or CLOSED);
        RunSteps(90);
    }

    void StepUpTo(int stallNumber)
    {
        Press(Lane.signs[stallNumber - 1]);
        RunUntil(() => Lane.State == SLOTS);
        RunSteps(60);
    }

    /// <summary>Offers an amount of a currency to the trader at the stall, and waits for the answer.</summary>
    void Offer(CurrencyType currency, int amount)
    {
        var input = Lane.slotView.fleaMarketOffersInputController.inputOffersDictionary[currency];
        while (input.GetAmount() < amount)
            Press(input.moreButton);
        Press(Lane.slotView.bargainButton);
        RunUntil(() => Lane.tryRewardOfferView.IsOpen);
        RunUntil(() => !Lane.tryRewardOfferView.IsOpen);
        RunSteps(60);
    }

    [Fact]
    public void A_glass_for_tools_after_a_first_try_that_was_too_low()
    {
        StartInCity();
        Enter();
        Assert.Equal(7, Market.slots.Count(static slot => slot.IsOpen));
        StepUpTo(1);
        var (tools, glass) = (Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL), Player.playerWallet.GetAmountMaterial(CurrencyType.GLASS));
        Offer(CurrencyType.TOOL, 2);
        Assert.Equal((SLOTS, 1, tools), (Lane.State, Market.slots[0].attempts, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL)));
        // loads the market's data again while the player is at a stall, which must not interrupt the trade
        Run(DataContainers.Get<RuntimeFleaMarketScriptable>().Load());
        Offer(CurrencyType.TOOL, 6);
        Assert.Equal((PREVIEW_SLOTS, tools - 6, glass + 1),
            (Lane.State, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL), Player.playerWallet.GetAmountMaterial(CurrencyType.GLASS)));
        Assert.False(Market.slots[0].IsOpen);

        // goes to the second stall, and from there to the third one, to buy an item for coins
        StepUpTo(2);
        Lane.SelectNextStall(1);
        RunSteps(60);
        var kind = Market.slots[2].offer![0].bargainSubType;
        // opens the description of the item before making an offer
        Press(Lane.slotView.offerDetails.Get<Button>()!);
        Assert.Equal((true, kind), (Lane.itemInfoView.itemInfoTransition.hasEntered, Lane.itemInfoView.itemInfoView.runtimeItemData?.itemConfigId));
        Assert.False(Lane.itemInfoView.itemInfoView.txtAcquisitionDate!.Object.ActiveInHierarchy);
        RunSteps(60);
        GoBack();
        var coinInput = (CurrencyOfferInput)Lane.slotView.fleaMarketOffersInputController.inputOffersDictionary[CurrencyType.SC];
        Hold(coinInput.moreButton, 150);
        // after holding the button, the amount must have risen quickly, but not beyond the price of common items
        Assert.InRange(coinInput.GetAmount(), 200, 1000);
        coinInput.ResetInput();
        var coins = coinInput.inputField;
        Press(coins);
        foreach (var digit in "010000")
            World.Input.Add(new InputEvent(InputKind.Text, default, Text: digit));
        RunSteps(5);
        Assert.Equal(("10000", 10000, true),
            (coins.Content, Lane.slotView.fleaMarketOffersInputController.bargainOffers[0].amount, Lane.slotView.bargainButton.button.Interactable));
        Press(Lane.slotView.bargainButton);
        RunUntil(() => Lane.State == PREVIEW_SLOTS);
        Assert.Equal(kind, Player.playerInventory.itemsData[^1].itemConfigId);
        AssertSameCurrenciesOnServer();

        // restarts the game, after which the market must be unchanged
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        Enter();
        Assert.Equal([2, 4, 5, 6, 7], Market.slots.Where(static slot => slot.IsOpen).Select(static slot => slot.slotNumber));
    }

    [Fact]
    public void A_find_goes_into_the_pan_and_comes_back_out_of_it()
    {
        StartInCity();
        Enter();
        StepUpTo(1);
        var view = Lane.slotView;
        Press(view.itemOfferInput.slotDropItem);
        RunSteps(60);
        var cell = Lane.inventory.uiItemList.GetItemCells()[0];
        var item = cell.runtimeItemData!;
        Press(cell);
        RunUntil(() => view.itemOfferInput.GetValue().Count == 1);
        Assert.Equal(item.playerItemId, view.fleaMarketOffersInputController.bargainOffers[0].bargainSubType);
        RunSteps(60);
        Press(view.itemOfferInput.removeItemButton);
        RunSteps(30);
        Assert.Empty(view.fleaMarketOffersInputController.bargainOffers);
        Assert.Contains(item, Lane.inventory.uiItemList.GetItemCells().Select(static itemCell => itemCell.runtimeItemData));
        // sends a trader away: the first time the player cancels the question, the second time it is confirmed
        foreach (var isSure in (bool[])[false, true])
        {
            Press(view.discardButton);
            RunUntil(static () => Pages.GetCurrentPopup() == FleaMarketSlot.DiscardPopupName);
            RunSteps(60);
            Press(World.Scenes.FindObject("discard")!.Find(isSure ? "yes" : "no")!.Get<Button>()!);
            RunSteps(90);
            Assert.Equal((!isSure, isSure ? PREVIEW_SLOTS : SLOTS), (Market.slots[0].IsOpen, Lane.State));
        }
        StepUpTo(2);
        Assert.True(Lane.arrows[0].ActiveInHierarchy);
        // presses the back key, which must lead to the row of stalls, and not yet to the city
        GoBack();
        Assert.Equal(PREVIEW_SLOTS, Lane.State);
        // removes the offers of all other stalls, after which no arrow may lead to another stall
        Market.slots.FindAll(static slot => slot.slotNumber != 2).ForEach(static slot => slot.offer = []);
        Lane.RefreshState(false);
        StepUpTo(2);
        Assert.False(Lane.arrows[0].ActiveInHierarchy);
        GoBack();
        GoBack();
        RunUntil(static () => IsCityFree);
    }

    [Fact]
    public void New_people_come_while_the_player_stands_at_a_stall()
    {
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        Enter();
        var old = Market.slots.ConvertAll(static slot => slot.offerId);
        StepUpTo(1);
        RunUntil(() => !Market.slots.Exists(slot => old.Contains(slot.offerId)) && Lane.State == PREVIEW_SLOTS);
        Assert.All(Lane.signs, static sign => Assert.True(sign.Object.ActiveSelf));
        // removes three of the stalls that higher levels bring; only the next one of them may have a sign
        Market.slots.RemoveRange(4, 3);
        Lane.RefreshState(false);
        Assert.Equal([true, true, true, true, true, false, false], Lane.signs.Select(static sign => sign.Object.ActiveSelf));
    }

    [Fact]
    public void Who_spends_or_earns_coins_before_a_stall_can_offer_what_he_has()
    {
        StartInCity();
        Enter();
        StepUpTo(2);
        var coinInput = (CurrencyOfferInput)Lane.slotView.fleaMarketOffersInputController.inputOffersDictionary[CurrencyType.SC];
        coinInput.OnEndEdit("1000");
        foreach (var coins in (int[])[400, 5000])
        {
            Player.playerWallet.sc = coins;
            Send(new OnWalletUpdated());
            Assert.Equal(400, Lane.slotView.fleaMarketOffersInputController.bargainOffers[0].amount);
        }
        coinInput.OnEndEdit("5000");
        Assert.Equal(5000, coinInput.GetAmount());
    }
}
