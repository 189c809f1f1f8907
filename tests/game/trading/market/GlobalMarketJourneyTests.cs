using Tests.Game.City;

using static Vantor.UI.GlobalMarketBuildingMenu.MenuType;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView.SlotStatus;

namespace Tests.Game.Trading;

public sealed class GlobalMarketJourneyTests() : CityGameTest(SampleProgress.Full)
{
    GlobalMarketBuildingMenu Hall => World.Scenes.Find<GlobalMarketBuildingMenu>()!;

    GlobalMarketPlayerNegotiationCellView[] Tags => Hall.negotiationMenu.cells;

    static GlobalMarketData Market => DataContainers.Get<RuntimeGlobalMarketScriptable>().Data;

    static string SubPage => Pages.currentSubPage;

    void Enter()
    {
        HelperCity.GoDirectlyTo(BuildingType.GLOBALMARKET, true, true);
        RunUntil(() => World.Scenes.Find<GlobalMarketBuildingMenu>()?.currentMenu == NEGOTIATIONS && Hall.negotiationMenu.interactableCanvas.Interactable);
        RunSteps(60);
    }

    void Come(string page)
    {
        RunUntil(() => SubPage == page);
        RunSteps(40);
    }

    T Sheet<T>() where T : Component => World.Scenes.FindAll<T>().First(static component => component.Object.ActiveInHierarchy);

    bool IsIdle() => SubPage == "IN_NEGOTIATIONS_MENU" && Hall.negotiationMenu.interactableCanvas.Interactable;

    /// <summary>Starts a new deal and selects the first item of the list, but doesn't publish the deal.</summary>
    void Compose(TypeNegotiation type)
    {
        var tag = Tags.First(static tag => tag.currentStatus == EMPTY).Rect.WorldBounds.Centre;
        // double-taps the empty slot; the second tap must not select anything on the next page
        TapTwice(tag);
        Come("IN_SELECT_NEGOTIATION_MENU");
        Press(World.Scenes.FindObject($"choose_{type}".ToLowerInvariant())!.Get<Button>()!);
        Come($"IN_CREATE_{type}_MENU");
        Press(Sheet<GlobalMarketItemCellView>());
        Come($"IN_SET_{type}_MENU");
    }

    /// <summary>Publishes a deal for the first item of the list, at the item's normal price. Returns the deal.</summary>
    NegotiationSaveData SendOff(TypeNegotiation type)
    {
        Compose(type);
        // taps beside the popup, which leads back to the list
        World.Tap(new Vector3(World.Ui.ScreenSize * new Vector2(0.02f, 0.4f), 0));
        Come($"IN_CREATE_{type}_MENU");
        Press(Sheet<GlobalMarketItemCellView>());
        Come($"IN_SET_{type}_MENU");
        Press(Sheet<GlobalMarketBaseSetNegotiation>().nextButton);
        Come($"IN_{type}_VIEW");
        var deals = Tags.Count(static tag => tag.currentStatus == ACTIVE);
        Press(Sheet<GlobalMarketBaseNegotiationView>().confirmButton);
        RunUntil(() => Tags.Count(static tag => tag.currentStatus == ACTIVE) == deals + 1);
        RunSteps(180);
        return Tags[0].playerNegotiationCellData!.globalMarketSlotSave.negotiationSaveData!;
    }

    [Fact]
    public void A_find_is_sold_to_the_wide_world_and_its_money_fetched_days_later()
    {
        StartInCity();
        Enter();
        // the player must own all slots of the market, because its building has the highest level
        Assert.Equal(DataContainers.Get<DatabaseBuildingsScriptable>()
            .GetBuildingPathByBuildingType(BuildingType.GLOBALMARKET)!.Data.GetLastLevel()!.Data.GetBenefitValue(0, BenefitType.SLOTS), Tags.Length);
        var itemCount = Player.playerInventory.itemsData.Count;
        var deal = SendOff(TypeNegotiation.OFFER);
        Assert.Equal(itemCount - 1, Player.playerInventory.itemsData.Count);
        // Returns three days later, because about one in 200 items finds no buyer within a day.
        SpendTimeInBackground(TimeSpan.FromDays(3));
        Enter();
        var sold = Array.Find(Tags, tag => tag.playerNegotiationCellData?.globalMarketSlotSave.negotiationSaveData?.negotiationId == deal.negotiationId)!;
        Assert.Equal(COLLECT, sold.currentStatus);
        var coins = Player.playerWallet.sc;
        Press(sold);
        RunUntil(() => Player.playerWallet.sc == coins + deal.GetValueWithTax());
        RunUntil(() => Market.globalMarketSlots!.All(slot => slot.negotiationSaveData?.negotiationId != deal.negotiationId)
            && Hall.negotiationMenu.interactableCanvas.Interactable);
        // presses the slot of the collected deal while the other deals still move together, which must not do anything
        Press(sold);
        Assert.True(IsIdle());
        RunSteps(60);
        Press(sold);
        Assert.False(IsIdle());
        RunUntil(() => Hall.negotiationMenu.interactableCanvas.Interactable);
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void The_town_hears_within_the_hour_that_somebody_has_agreed_and_nothing_of_what_was_never_sent_off()
    {
        // starts just after midnight, because a new day during the test would open popups with boxes
        AdvanceClockTo("Wed 00:10");
        StartInCity();
        Enter();
        // Offers two items, because a single one would find no buyer on one of 50 days.
        SendOff(TypeNegotiation.OFFER);
        SendOff(TypeNegotiation.OFFER);
        Compose(TypeNegotiation.OFFER);
        Hall.Leave();
        RunUntil(static () => IsCityFree);
        RunSteps(60);
        // the sign must count two deals in the prepared player's market: one was successful, and one has expired
        var sign = World.Scenes.FindAll<GlobalMarketNecessaryInteractionNotificationComponent>()[0];
        Assert.Equal((true, 2), (sign.CheckActiveNotification(), sign.amount));
        for (var minutes = 0; sign.amount == 2; minutes += 10)
        {
            Assert.True(minutes < 18 * 60, "nobody says a word");
            Clock.Advance(TimeSpan.FromMinutes(10));
            RunSteps(60);
        }
    }

    [Fact]
    public void Somebody_elses_find_is_bought_and_who_composes_a_deal_is_asked_before_he_goes()
    {
        StartInCity();
        Enter();
        Press(Hall.tabGroupMenu.GetTab($"{OFFERS}")!);
        Come("IN_BUY_OFFERS_MENU");
        RunUntil(() => World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Any(static cell => cell.Object.ActiveInHierarchy));
        RunSteps(30);
        Press(Sheet<SorterButton>().button.button!);
        RunSteps(30);
        var prices = World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Where(static cell => cell.Object.ActiveInHierarchy)
            .OrderByDescending(static cell => MathF.Round(cell.Object.Position.Y)).ThenBy(static cell => cell.Object.Position.X)
            .Select(static cell => int.Parse(cell.negotiationValue.Content.Split(' ')[^1], NumberStyles.AllowThousands, CultureInfo.CurrentCulture)).ToList();
        Assert.Equal(prices.OrderDescending(), prices);
        Press(Sheet<GlobalMarketNegotiationCellView>());
        Come("IN_BUY_NEGOTIATION_VIEW");
        var (deal, coins) = (Market.selectedNegotiation!, Player.playerWallet.sc);
        Press(Sheet<GlobalMarketBaseBuyNegotiationView>().buyButton);
        Come("IN_BUY_OFFERS_MENU");
        Assert.Equal((coins - deal.negotiationValue!.price, deal.itemData!.itemConfigId),
            (Player.playerWallet.sc, Player.playerInventory.itemsData[^1].itemConfigId));
        RunUntil(() => !Market.boughtNegotiation);

        // opens the list of the player's own deals
        Press(Hall.tabGroupMenu.GetTab($"{NEGOTIATIONS}")!);
        Come("IN_NEGOTIATIONS_MENU");
        // items that players request must be delivered without a need for an appraisal
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, SendOff(TypeNegotiation.REQUISITION).itemData!.AppraisalStatus);
        Compose(TypeNegotiation.REQUISITION);
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, Market.Deal.itemData!.AppraisalStatus);
        // leaves the page by either tab, which must open a question, because the deal isn't published yet
        foreach (var tab in (GlobalMarketBuildingMenu.MenuType[])[NEGOTIATIONS, REQUISITIONS])
        {
            Press(Hall.tabGroupMenu.GetTab($"{tab}")!);
            RunSteps(40);
            Assert.True(Hall.popupCancel.shown.hasEntered);
            if (tab == NEGOTIATIONS)
                GoBack();
        }
        Press(Hall.popupCancel.buttonCancelText);
        Come("IN_BUY_REQUISITIONS_MENU");
        Assert.Null(Market.selectedSlot);
    }

    [Fact]
    public void Who_lacks_coins_for_a_wish_goes_on_as_soon_as_he_has_them()
    {
        StartInCity();
        Enter();
        Player.playerWallet.sc = 1;
        Compose(TypeNegotiation.REQUISITION);
        var sheet = Sheet<GlobalMarketBaseSetNegotiation>();
        Assert.False(sheet.nextButton.button.Interactable || sheet.addValueButton.Interactable);
        Player.playerWallet.sc = 500_000;
        Send(new OnWalletUpdated());
        Assert.True(sheet.nextButton.button.Interactable && sheet.addValueButton.Interactable);
        Press(sheet.nextButton);
        Come("IN_REQUISITION_VIEW");
        Player.playerWallet.sc = 1;
        Press(Sheet<GlobalMarketBaseNegotiationView>().confirmButton);
        Come("IN_SET_REQUISITION_MENU");
        Assert.False(sheet.nextButton.button.Interactable);
    }
}
