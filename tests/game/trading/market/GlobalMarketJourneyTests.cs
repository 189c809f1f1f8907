using Tests.Game.City;

using static Vantor.UI.GlobalMarketBuildingMenu.MenuType;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView.SlotStatus;

namespace Tests.Game.Trading;

public sealed class GlobalMarketJourneyTests() : CityGameTest(SampleProgress.Full)
{
    GlobalMarketBuildingMenu Hall => World.Scenes.Find<GlobalMarketBuildingMenu>()!;

    GlobalMarketPlayerNegotiationCellView[] Tags => Hall.negotiationMenu.cells;

    static GlobalMarketData Market => Containers.Get<RuntimeGlobalMarketScriptable>().Data;

    static string SubPage => Pages.currentSubPage;

    void Enter()
    {
        HelperCity.GoDirectlyTo(BuildingType.GLOBALMARKET, true, true);
        RunUntil(() => World.Scenes.Find<GlobalMarketBuildingMenu>()?.currentMenu == NEGOTIATIONS && Hall.negotiationMenu.interactableCanvas.Interactable);
        Rest(60);
    }

    void Come(string page)
    {
        RunUntil(() => SubPage == page);
        Rest(40);
    }

    T Sheet<T>() where T : Component => World.Scenes.FindAll<T>().First(static one => one.Object.ActiveInHierarchy);

    bool IsIdle() => SubPage == "IN_NEGOTIATIONS_MENU" && Hall.negotiationMenu.interactableCanvas.Interactable;

    /// <summary>Chooses the first find that is offered, and hasn't sent it off yet.</summary>
    void Compose(TypeNegotiation type)
    {
        var tag = Tags.First(static tag => tag.currentStatus == EMPTY).Rect.World.Centre;
        // the second half of a double tap chooses nothing for him
        TapTwice(tag);
        Come("IN_SELECT_NEGOTIATION_MENU");
        Press(World.Scenes.FindObject($"choose_{type}".ToLowerInvariant())!.Get<Button>()!);
        Come($"IN_CREATE_{type}_MENU");
        Press(Sheet<GlobalMarketItemCellView>());
        Come($"IN_SET_{type}_MENU");
    }

    /// <summary>Packs the first find that is offered, at its price.</summary>
    NegotiationSaveData SendOff(TypeNegotiation type)
    {
        Compose(type);
        // a tap beside it leads back
        World.Tap(new Vector3(World.Ui.ScreenSize * new Vector2(0.02f, 0.4f), 0));
        Come($"IN_CREATE_{type}_MENU");
        Press(Sheet<GlobalMarketItemCellView>());
        Come($"IN_SET_{type}_MENU");
        Press(Sheet<GlobalMarketBaseSetNegotiation>().nextButton);
        Come($"IN_{type}_VIEW");
        var deals = Tags.Count(static tag => tag.currentStatus == ACTIVE);
        Press(Sheet<GlobalMarketBaseNegotiationView>().confirmButton);
        RunUntil(() => Tags.Count(static tag => tag.currentStatus == ACTIVE) == deals + 1);
        Rest(180);
        return Tags[0].playerNegotiationCellData!.globalMarketSlotSave.negotiationSaveData!;
    }

    [Fact]
    public void A_find_is_sold_to_the_wide_world_and_its_money_fetched_days_later()
    {
        Begin();
        Enter();
        // the highest hall has no place without a crate
        Assert.Equal(Containers.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.GLOBALMARKET)!.Data.GetLastLevel()!.Data.GetBenefitValue(0, BenefitType.SLOTS), Tags.Length);
        var finds = Player.playerInventory.itemsData.Count;
        var deal = SendOff(TypeNegotiation.OFFER);
        Assert.Equal(finds - 1, Player.playerInventory.itemsData.Count);
        // within a day one in two hundred finds nobody
        LeaveFor(TimeSpan.FromDays(3));
        Enter();
        var sold = Array.Find(Tags, tag => tag.playerNegotiationCellData?.globalMarketSlotSave.negotiationSaveData?.negotiationId == deal.negotiationId)!;
        Assert.Equal(COLLECT, sold.currentStatus);
        var coins = Player.playerWallet.sc;
        Press(sold);
        RunUntil(() => Player.playerWallet.sc == coins + deal.GetValueWithTax());
        RunUntil(() => Market.globalMarketSlots!.All(slot => slot.negotiationSaveData?.negotiationId != deal.negotiationId) && Hall.negotiationMenu.interactableCanvas.Interactable);
        // the others close up: a tap was meant for what lay there before
        Press(sold);
        Assert.True(IsIdle());
        Rest(60);
        Press(sold);
        Assert.False(IsIdle());
        RunUntil(() => Hall.negotiationMenu.interactableCanvas.Interactable);
        AssertPurseIsThatOfTheServer();
    }

    [Fact]
    public void The_town_hears_within_the_hour_that_somebody_has_agreed_and_nothing_of_what_was_never_sent_off()
    {
        // all of it happens within a day: boxes of an old one would still wait
        PassUntil("Wed 00:10");
        Begin();
        Enter();
        // a single find interests nobody on one of fifty days
        SendOff(TypeNegotiation.OFFER);
        SendOff(TypeNegotiation.OFFER);
        Compose(TypeNegotiation.OFFER);
        Hall.Leave();
        RunUntil(static () => IsCityFree);
        Rest(60);
        // one was sold, and one has come back
        var sign = World.Scenes.FindAll<GlobalMarketNecessaryInteractionNotificationComponent>()[0];
        Assert.Equal((true, 2), (sign.CheckActiveNotification(), sign.amount));
        for (var minutes = 0; sign.amount == 2; minutes += 10)
        {
            Assert.True(minutes < 18 * 60, "nobody says a word");
            Clock.Advance(TimeSpan.FromMinutes(10));
            Rest(60);
        }
    }

    [Fact]
    public void Somebody_elses_find_is_bought_and_who_composes_a_deal_is_asked_before_he_goes()
    {
        Begin();
        Enter();
        Press(Hall.tabGroupMenu.GetTab($"{OFFERS}")!);
        Come("IN_BUY_OFFERS_MENU");
        RunUntil(() => World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Any(static one => one.Object.ActiveInHierarchy));
        Rest(30);
        Press(Sheet<SorterButton>().button.button!);
        Rest(30);
        var prices = World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Where(static one => one.Object.ActiveInHierarchy)
            .OrderByDescending(static one => MathF.Round(one.Object.Position.Y)).ThenBy(static one => one.Object.Position.X)
            .Select(static one => int.Parse(one.negotiationValue.Content.Split(' ')[^1], NumberStyles.AllowThousands, CultureInfo.CurrentCulture)).ToList();
        Assert.Equal(prices.OrderDescending(), prices);
        Press(Sheet<GlobalMarketNegotiationCellView>());
        Come("IN_BUY_NEGOTIATION_VIEW");
        var (deal, coins) = (Market.selectedNegotiation!, Player.playerWallet.sc);
        Press(Sheet<GlobalMarketBaseBuyNegotiationView>().buyButton);
        Come("IN_BUY_OFFERS_MENU");
        Assert.Equal((coins - deal.negotiationValue!.price, deal.itemData!.itemConfigId), (Player.playerWallet.sc, Player.playerInventory.itemsData[^1].itemConfigId));
        RunUntil(() => !Market.boughtNegotiation);

        // to his own deals, and on to a wish that he gives up
        Press(Hall.tabGroupMenu.GetTab($"{NEGOTIATIONS}")!);
        Come("IN_NEGOTIATIONS_MENU");
        // whoever brings what he looks for knows what it is
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, SendOff(TypeNegotiation.REQUISITION).itemData!.AppraisalStatus);
        Compose(TypeNegotiation.REQUISITION);
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, Market.Deal.itemData!.AppraisalStatus);
        // the tab under which he composes it asks as well
        foreach (var tab in (GlobalMarketBuildingMenu.MenuType[])[NEGOTIATIONS, REQUISITIONS])
        {
            Press(Hall.tabGroupMenu.GetTab($"{tab}")!);
            Rest(40);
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
        Begin();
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
