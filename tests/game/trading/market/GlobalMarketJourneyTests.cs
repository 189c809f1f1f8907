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

    T Sheet<T>() where T : Component => World.Scenes.FindAll<T>().First(static one => one.Object.ActiveInHierarchy);

    bool IsIdle() => SubPage == "IN_NEGOTIATIONS_MENU" && Hall.negotiationMenu.interactableCanvas.Interactable;

    /// <summary>Selects the first item of the list, without publishing the deal.</summary>
    void Compose(TypeNegotiation type)
    {
        var tag = Tags.First(static tag => tag.currentStatus == EMPTY).Rect.WorldBounds.Centre;
        // the second half of a double tap must not select anything
        TapTwice(tag);
        Come("IN_SELECT_NEGOTIATION_MENU");
        Press(World.Scenes.FindObject($"choose_{type}".ToLowerInvariant())!.Get<Button>()!);
        Come($"IN_CREATE_{type}_MENU");
        Press(Sheet<GlobalMarketItemCellView>());
        Come($"IN_SET_{type}_MENU");
    }

    /// <summary>Publishes a deal for the first item of the list, at its normal price.</summary>
    NegotiationSaveData SendOff(TypeNegotiation type)
    {
        Compose(type);
        // a tap beside the popup leads back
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
        // at the highest level, each slot of the hall is available
        Assert.Equal(DataContainers.Get<DatabaseBuildingsScriptable>()
            .GetBuildingPathByBuildingType(BuildingType.GLOBALMARKET)!.Data.GetLastLevel()!.Data.GetBenefitValue(0, BenefitType.SLOTS), Tags.Length);
        var finds = Player.playerInventory.itemsData.Count;
        var deal = SendOff(TypeNegotiation.OFFER);
        Assert.Equal(finds - 1, Player.playerInventory.itemsData.Count);
        // About one in 200 items finds no buyer within a day, so three days pass.
        SpendTimeInBackground(TimeSpan.FromDays(3));
        Enter();
        var sold = Array.Find(Tags, tag => tag.playerNegotiationCellData?.globalMarketSlotSave.negotiationSaveData?.negotiationId == deal.negotiationId)!;
        Assert.Equal(COLLECT, sold.currentStatus);
        var coins = Player.playerWallet.sc;
        Press(sold);
        RunUntil(() => Player.playerWallet.sc == coins + deal.GetValueWithTax());
        RunUntil(() => Market.globalMarketSlots!.All(slot => slot.negotiationSaveData?.negotiationId != deal.negotiationId)
            && Hall.negotiationMenu.interactableCanvas.Interactable);
        // while the other deals move together, a tap on the old position has no effect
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
        // everything must happen on one day, because boxes of the day before would open
        AdvanceClockTo("Wed 00:10");
        StartInCity();
        Enter();
        // Two items are offered, because a single one finds no buyer on one of 50 days.
        SendOff(TypeNegotiation.OFFER);
        SendOff(TypeNegotiation.OFFER);
        Compose(TypeNegotiation.OFFER);
        Hall.Leave();
        RunUntil(static () => IsCityFree);
        RunSteps(60);
        // one deal was successful, and one has expired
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
        RunUntil(() => World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Any(static one => one.Object.ActiveInHierarchy));
        RunSteps(30);
        Press(Sheet<SorterButton>().button.button!);
        RunSteps(30);
        var prices = World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Where(static one => one.Object.ActiveInHierarchy)
            .OrderByDescending(static one => MathF.Round(one.Object.Position.Y)).ThenBy(static one => one.Object.Position.X)
            .Select(static one => int.Parse(one.negotiationValue.Content.Split(' ')[^1], NumberStyles.AllowThousands, CultureInfo.CurrentCulture)).ToList();
        Assert.Equal(prices.OrderDescending(), prices);
        Press(Sheet<GlobalMarketNegotiationCellView>());
        Come("IN_BUY_NEGOTIATION_VIEW");
        var (deal, coins) = (Market.selectedNegotiation!, Player.playerWallet.sc);
        Press(Sheet<GlobalMarketBaseBuyNegotiationView>().buyButton);
        Come("IN_BUY_OFFERS_MENU");
        Assert.Equal((coins - deal.negotiationValue!.price, deal.itemData!.itemConfigId),
            (Player.playerWallet.sc, Player.playerInventory.itemsData[^1].itemConfigId));
        RunUntil(() => !Market.boughtNegotiation);

        // opens the player's own deals, and then cancels a new request
        Press(Hall.tabGroupMenu.GetTab($"{NEGOTIATIONS}")!);
        Come("IN_NEGOTIATIONS_MENU");
        // requested items are always delivered without a need for an appraisal
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, SendOff(TypeNegotiation.REQUISITION).itemData!.AppraisalStatus);
        Compose(TypeNegotiation.REQUISITION);
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, Market.Deal.itemData!.AppraisalStatus);
        // leaving by either of the two tabs needs a confirmation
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
