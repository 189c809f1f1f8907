using Tests.Game.City;

using static Vantor.UI.GlobalMarketBuildingMenu.MenuType;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView.SlotStatus;

namespace Tests.Game.Trading;

public sealed class GlobalMarketJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    GlobalMarketBuildingMenu MarketMenu => World.Scenes.Find<GlobalMarketBuildingMenu>()!;

    GlobalMarketPlayerNegotiationCellView[] DealCells => MarketMenu.negotiationMenu.cells;

    static GlobalMarketData MarketRecord => GameData.Get<RuntimeGlobalMarketScriptable>().Data;

    static string CurrentSubPage => Pages.currentSubPage;

    void EnterGlobalMarket()
    {
        HelperCity.GoDirectlyTo(BuildingType.GLOBALMARKET, true, true);
        RunUntil(() => World.Scenes.Find<GlobalMarketBuildingMenu>()?.currentMenu == NEGOTIATIONS
            && MarketMenu.negotiationMenu.interactableCanvas.IsInteractable);
        RunSeconds(1);
    }

    void WaitForSubPage(string page)
    {
        RunUntil(() => CurrentSubPage == page);
        RunSteps(40);
    }

    T GetVisible<T>() where T : Component => World.Scenes.FindAll<T>().First(static component => component.Object.IsActiveInHierarchy);

    bool IsDealsPageIdle() => CurrentSubPage == "IN_NEGOTIATIONS_MENU" && MarketMenu.negotiationMenu.interactableCanvas.IsInteractable;

    /// <summary>Starts a new deal and selects the first item of the list, but doesn't publish the deal.</summary>
    void SelectFirstItem(TypeNegotiation type)
    {
        var tag = DealCells.First(static tag => tag.currentStatus == EMPTY).Rect.WorldBounds.Centre;
        // double-taps the empty slot; the second tap must not select anything on the next page
        TapTwice(tag);
        WaitForSubPage("IN_SELECT_NEGOTIATION_MENU");
        Press(World.Scenes.FindObject($"choose_{type}".ToLowerInvariant())!.Get<Button>()!);
        WaitForSubPage($"IN_CREATE_{type}_MENU");
        Press(GetVisible<GlobalMarketItemCellView>());
        WaitForSubPage($"IN_SET_{type}_MENU");
    }

    /// <summary>Publishes a deal for the first item of the list, at the item's normal price. Returns the deal.</summary>
    NegotiationSaveData PublishDeal(TypeNegotiation type)
    {
        SelectFirstItem(type);
        // taps beside the popup, which leads back to the list
        World.Tap(new Vector3(World.Ui.ScreenSizeInPixels * new Vector2(0.02f, 0.4f), 0));
        WaitForSubPage($"IN_CREATE_{type}_MENU");
        Press(GetVisible<GlobalMarketItemCellView>());
        WaitForSubPage($"IN_SET_{type}_MENU");
        Press(GetVisible<GlobalMarketBaseSetNegotiation>().nextButton);
        WaitForSubPage($"IN_{type}_VIEW");
        var deals = DealCells.Count(static tag => tag.currentStatus == ACTIVE);
        Press(GetVisible<GlobalMarketBaseNegotiationView>().confirmButton);
        RunUntil(() => DealCells.Count(static tag => tag.currentStatus == ACTIVE) == deals + 1);
        RunSeconds(3);
        return DealCells[0].playerNegotiationCellData!.globalMarketSlotSave.negotiationSaveData!;
    }

    [Fact]
    public void Coins_for_an_item_sold_on_the_global_market_can_be_collected()
    {
        StartInCity();
        EnterGlobalMarket();

        // the player must own all slots of the market, because its building has the highest level
        Assert.Equal(GameData.Get<DatabaseBuildingsScriptable>()
            .GetBuildingPathByBuildingType(BuildingType.GLOBALMARKET)!.Data.GetLastLevel()!.Data.GetBenefitValue(0, BenefitType.SLOTS), DealCells.Length);
        var itemCount = Player.playerInventory.itemsData.Count;
        var deal = PublishDeal(TypeNegotiation.OFFER);
        Assert.Equal(itemCount - 1, Player.playerInventory.itemsData.Count);

        // Returns three days later, because about one in 200 items finds no buyer within a day.
        SpendTimeInBackground(TimeSpan.FromDays(3));
        EnterGlobalMarket();
        var sold = Array.Find(DealCells, tag => tag.playerNegotiationCellData?.globalMarketSlotSave.negotiationSaveData?.negotiationId == deal.negotiationId)!;
        Assert.Equal(COLLECT, sold.currentStatus);
        var coins = Player.playerWallet.Coins;
        Press(sold);
        RunUntil(() => Player.playerWallet.Coins == coins + deal.GetValueWithTax());
        RunUntil(() => MarketRecord.globalMarketSlots!.All(slot => slot.negotiationSaveData?.negotiationId != deal.negotiationId)
            && MarketMenu.negotiationMenu.interactableCanvas.IsInteractable);

        // presses the slot of the collected deal while the other deals still move together, which must not do anything
        Press(sold);
        Assert.True(IsDealsPageIdle());
        RunSeconds(1);
        Press(sold);
        Assert.False(IsDealsPageIdle());
        RunUntil(() => MarketMenu.negotiationMenu.interactableCanvas.IsInteractable);
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void Global_market_badge_counts_ended_deals_but_not_unpublished_ones()
    {
        // starts almost ten hours before the daily reset, because a new day during the test would open popups with mystery boxes
        AdvanceClockTo("Wed 00:10");
        StartInCity();
        EnterGlobalMarket();

        // Offers two items, because a single one would find no buyer on one of 50 days.
        PublishDeal(TypeNegotiation.OFFER);
        PublishDeal(TypeNegotiation.OFFER);
        SelectFirstItem(TypeNegotiation.OFFER);
        MarketMenu.LeaveBuilding();
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);

        // the sign must count two deals in the prepared player's market: one was successful, and one has expired
        var sign = World.Scenes.FindAll<GlobalMarketNecessaryInteractionNotificationComponent>()[0];
        Assert.True(sign.CheckActiveNotification());
        Assert.Equal(2, sign.badgeNumber);
        for (var minutes = 0; sign.badgeNumber == 2; minutes += 10)
        {
            Assert.True(minutes < 18 * 60, "the badge has counted no newly ended deal for 18 hours");
            Clock.Advance(TimeSpan.FromMinutes(10));
            RunSeconds(1);
        }
    }

    [Fact]
    public void Global_market_sells_an_item_and_asks_before_discarding_an_unpublished_deal()
    {
        StartInCity();
        EnterGlobalMarket();
        Press(MarketMenu.tabGroupMenu.GetTab($"{OFFERS}")!);
        WaitForSubPage("IN_BUY_OFFERS_MENU");
        RunUntil(() => World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Any(static cell => cell.Object.IsActiveInHierarchy));
        RunSeconds(0.5f);
        Press(GetVisible<SorterButton>().button.button!);
        RunSeconds(0.5f);
        var prices = World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Where(static cell => cell.Object.IsActiveInHierarchy)
            .OrderByDescending(static cell => MathF.Round(cell.Object.Position.Y)).ThenBy(static cell => cell.Object.Position.X)
            .Select(static cell => int.Parse(cell.negotiationValue.Content.Split(' ')[^1], NumberStyles.AllowThousands, CultureInfo.CurrentCulture)).ToList();
        Assert.Equal(prices.OrderDescending(), prices);
        Press(GetVisible<GlobalMarketNegotiationCellView>());
        WaitForSubPage("IN_BUY_NEGOTIATION_VIEW");
        var deal = MarketRecord.selectedNegotiation!;
        var coins = Player.playerWallet.Coins;
        Press(GetVisible<GlobalMarketBaseBuyNegotiationView>().buyButton);
        WaitForSubPage("IN_BUY_OFFERS_MENU");
        Assert.Equal(coins - deal.negotiationValue!.price, Player.playerWallet.Coins);
        Assert.Equal(deal.itemData!.itemConfigId, Player.playerInventory.itemsData[^1].itemConfigId);
        RunUntil(() => !MarketRecord.boughtNegotiation);

        // opens the list of the player's own deals
        Press(MarketMenu.tabGroupMenu.GetTab($"{NEGOTIATIONS}")!);
        WaitForSubPage("IN_NEGOTIATIONS_MENU");

        // items that players request must be delivered without a need for an appraisal
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, PublishDeal(TypeNegotiation.REQUISITION).itemData!.AppraisalStatus);
        SelectFirstItem(TypeNegotiation.REQUISITION);
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, MarketRecord.SelectedDeal.itemData!.AppraisalStatus);

        // leaves the page by either tab, which must open a question, because the deal isn't published yet
        foreach (var tab in (GlobalMarketBuildingMenu.MenuType[])[NEGOTIATIONS, REQUISITIONS])
        {
            Press(MarketMenu.tabGroupMenu.GetTab($"{tab}")!);
            RunSteps(40);
            Assert.True(MarketMenu.cancelDealPopup.popupTransition.hasEntered);
            if (tab == NEGOTIATIONS)
                GoBack();
        }

        Press(MarketMenu.cancelDealPopup.buttonCancelText);
        WaitForSubPage("IN_BUY_REQUISITIONS_MENU");
        Assert.Null(MarketRecord.selectedSlot);
    }

    [Fact]
    public void Requisition_can_be_published_only_while_the_player_has_enough_coins()
    {
        StartInCity();
        EnterGlobalMarket();
        Player.playerWallet.Coins = 1;
        SelectFirstItem(TypeNegotiation.REQUISITION);
        var sheet = GetVisible<GlobalMarketBaseSetNegotiation>();
        Assert.False(sheet.nextButton.button.IsInteractable || sheet.addValueButton.IsInteractable);
        Player.playerWallet.Coins = 500_000;
        Send(new OnWalletUpdated());
        Assert.True(sheet.nextButton.button.IsInteractable && sheet.addValueButton.IsInteractable);
        Press(sheet.nextButton);
        WaitForSubPage("IN_REQUISITION_VIEW");
        Player.playerWallet.Coins = 1;
        Press(GetVisible<GlobalMarketBaseNegotiationView>().confirmButton);
        WaitForSubPage("IN_SET_REQUISITION_MENU");
        Assert.False(sheet.nextButton.button.IsInteractable);
    }

    [Fact]
    public void Open_global_market_pages_update_when_the_inventory_changes()
    {
        StartInCity();
        EnterGlobalMarket();
        SelectFirstItem(TypeNegotiation.OFFER);
        GoBack();
        WaitForSubPage("IN_CREATE_OFFER_MENU");
        var list = GetVisible<GlobalMarketCreateNegotiationMenu>();
        AssertFollowsStorage(() => !list.noPossibleNegotiationObj.IsActiveSelf);

        Press(MarketMenu.tabGroupMenu.GetTab($"{REQUISITIONS}")!);
        WaitForSubPage("IN_BUY_REQUISITIONS_MENU");
        RunUntil(() => World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Any(static cell => cell.Object.IsActiveInHierarchy));
        RunSeconds(0.5f);
        Press(GetVisible<GlobalMarketNegotiationCellView>());
        WaitForSubPage("IN_BUY_NEGOTIATION_VIEW");
        AssertFollowsStorage(() => GetVisible<GlobalMarketBaseBuyNegotiationView>().sellButton.button.IsInteractable,
            MarketRecord.selectedNegotiation!.itemData);

        // empties the storage and fills it again while the page is open, as if the items came from a mystery box
        void AssertFollowsStorage(Func<bool> canSell, RuntimeItemData? addedItem = null)
        {
            var storage = Player.playerInventory.itemsData;
            var items = Player.playerInventory.itemsData.ToArray();
            storage.Clear();
            Send(new OnPlayerDataChanged());
            Assert.False(canSell());
            storage.AddRange(addedItem is null ? items : [addedItem]);
            Send(new OnPlayerDataChanged());
            Assert.True(canSell());
            storage.Clear();
            storage.AddRange(items);
        }
    }
}
