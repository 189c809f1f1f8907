using Tests.Game.City;

using static Vantor.UI.GlobalMarketBuildingMenu.MenuType;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView.SlotStatus;

namespace Tests.Game.Trading;

public sealed class GlobalMarketJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    GlobalMarketBuildingMenu MarketMenu => World.Scenes.Find<GlobalMarketBuildingMenu>()!;

    GlobalMarketPlayerNegotiationCellView[] DealCells => MarketMenu.negotiationMenu.cells;

    static GlobalMarketData MarketRecord => GameData.GlobalMarket;

    static string CurrentSubPage => Pages.currentSubPage;

    void EnterGlobalMarket()
    {
        EnterBuilding(BuildingType.GLOBALMARKET);
        RunUntil(() => World.Scenes.Find<GlobalMarketBuildingMenu>()?.currentMenu == NEGOTIATIONS && CanTapDeals);
        RunSeconds(1);
    }

    void WaitForSubPage(string page)
    {
        RunUntil(() => CurrentSubPage == page);
        RunSteps(40);
    }

    T GetVisible<T>() where T : Component => World.Scenes.FindAll<T>().First(static component => component.Object.IsActiveInHierarchy);

    void OpenTab(GlobalMarketBuildingMenu.MenuType tab) => Press(MarketMenu.tabGroupMenu.GetTab($"{tab}")!);

    /// <summary>Waits until the deals of other players are shown.</summary>
    void WaitForOtherPlayersDeals()
    {
        RunUntil(() => World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Any(static cell => cell.Object.IsActiveInHierarchy));
        RunSeconds(0.5f);
    }

    /// <summary>True if the player's own deals react to taps. They don't while the game waits for the server.</summary>
    bool CanTapDeals => MarketMenu.negotiationMenu.interactableCanvas.IsInteractable;

    bool IsDealsPageIdle => CurrentSubPage == "IN_NEGOTIATIONS_MENU" && CanTapDeals;

    /// <summary>Starts a new deal and selects the first item of the list, but doesn't publish the deal.</summary>
    void SelectFirstItem(TypeNegotiation type)
    {
        // double-taps an empty slot; the second tap must not select anything on the next page
        TapTwice(DealCells.First(static cell => cell.currentStatus == EMPTY).Rect.WorldBounds.Centre);
        WaitForSubPage("IN_SELECT_NEGOTIATION_MENU");

        // the names of the button and of the page contain the type, such as "choose_offer" and "IN_CREATE_OFFER_MENU"
        Press(World.Scenes.FindObject($"choose_{type}".ToLowerInvariant())!.Get<Button>()!);
        WaitForSubPage($"IN_CREATE_{type}_MENU");
        PressFirstItem(type);
    }

    /// <summary>Presses the first item of the open list, which opens the popup for its price.</summary>
    void PressFirstItem(TypeNegotiation type)
    {
        Press(GetVisible<GlobalMarketItemCellView>());
        WaitForSubPage($"IN_SET_{type}_MENU");
    }

    /// <summary>Taps beside the popup for the price, which must lead back to the list of items. Then opens the popup again.</summary>
    void CloseAndReopenPricePopup(TypeNegotiation type)
    {
        var pointBesidePopup = World.Ui.ScreenSizeInPixels * new Vector2(0.02f, 0.4f);
        World.Tap(new Vector3(pointBesidePopup, 0));
        WaitForSubPage($"IN_CREATE_{type}_MENU");
        PressFirstItem(type);
    }

    /// <summary>Publishes a deal for the first item of the list, at the item's normal price. Returns the deal.</summary>
    NegotiationSaveData PublishDeal(TypeNegotiation type)
    {
        SelectFirstItem(type);
        CloseAndReopenPricePopup(type);

        // accepts the suggested price, and publishes the deal
        Press(GetVisible<GlobalMarketBaseSetNegotiation>().nextButton);
        WaitForSubPage($"IN_{type}_VIEW");
        var activeDealCount = CountActiveDeals();
        Press(GetVisible<GlobalMarketBaseNegotiationView>().confirmButton);
        RunUntil(() => CountActiveDeals() == activeDealCount + 1);
        RunSeconds(3);

        // the newest deal comes first
        return DealCells[0].Deal!;

        int CountActiveDeals() => DealCells.Count(static cell => cell.currentStatus == ACTIVE);
    }

    [Fact]
    public void Coins_for_an_item_sold_on_the_global_market_can_be_collected()
    {
        StartInCity();
        EnterGlobalMarket();
        AssertPageHasCellsForAllSlots();

        // offers an item, which must leave the player's inventory
        var itemCount = Player.playerInventory.itemsData.Count;
        var deal = PublishDeal(TypeNegotiation.OFFER);
        Assert.Equal(itemCount - 1, Player.playerInventory.itemsData.Count);

        // returns three days later, because about one in 200 items finds no buyer within a day
        SpendTimeInBackground(TimeSpan.FromDays(3));
        EnterGlobalMarket();
        var soldDealCell = Array.Find(DealCells, cell => cell.Deal?.negotiationId == deal.negotiationId)!;
        Assert.Equal(COLLECT, soldDealCell.currentStatus);

        // a tap on the sold item must bring the player its price after the tax, and remove the deal from the market
        var coins = Player.playerWallet.Coins;
        Press(soldDealCell);
        RunUntil(() => Player.playerWallet.Coins == coins + deal.GetValueWithTax());
        RunUntil(() => MarketRecord.globalMarketSlots!.All(slot => slot.negotiationSaveData?.negotiationId != deal.negotiationId) && CanTapDeals);

        // another tap must do nothing while the remaining deals still move together
        Press(soldDealCell);
        Assert.True(IsDealsPageIdle);

        // a second later, the same tap must work
        RunSeconds(1);
        Press(soldDealCell);
        Assert.False(IsDealsPageIdle);
        RunUntil(() => CanTapDeals);
        AssertSameCurrenciesOnServer();
    }

    /// <summary>Checks that the page has a cell for each slot of the building at its highest level.</summary>
    void AssertPageHasCellsForAllSlots()
    {
        var buildingPath = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.GLOBALMARKET)!.Data;
        var highestSlotCount = buildingPath.GetLastLevel()!.Data.GetBenefitValue(currentMinorLevel: 0, BenefitType.SLOTS);
        Assert.Equal(highestSlotCount, DealCells.Length);
    }

    [Fact]
    public void Global_market_badge_counts_ended_deals_but_not_unpublished_ones()
    {
        // the player of this test already has a successful deal and an expired one
        const int initialEndedDeals = 2;

        // starts long before the game's next day begins at 10:00, because a new day would open popups with mystery boxes
        AdvanceClockTo("Wed 00:10");
        StartInCity();
        EnterGlobalMarket();

        // publishes two deals, and leaves the building before a third one is published
        PublishDeal(TypeNegotiation.OFFER);
        PublishDeal(TypeNegotiation.OFFER);
        SelectFirstItem(TypeNegotiation.OFFER);
        MarketMenu.LeaveBuilding();
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);

        // the badge must not count any of these deals yet
        var badge = World.Scenes.FindAll<GlobalMarketNecessaryInteractionNotificationComponent>()[0];
        Assert.True(badge.CheckActiveNotification());
        Assert.Equal(initialEndedDeals, badge.badgeNumber);

        // within 18 hours, at least one of the published deals must end and be counted
        for (var minutes = 0; badge.badgeNumber == initialEndedDeals; minutes += 10)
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
        // the first tap on the sort button must sort the other players' offers by price, with the highest price first
        OpenTab(OFFERS);
        WaitForSubPage("IN_BUY_OFFERS_MENU");
        WaitForOtherPlayersDeals();
        Press(GetVisible<SorterButton>().button.button!);
        RunSeconds(0.5f);
        var prices = GetShownPrices();
        Assert.Equal(prices.OrderDescending(), prices);
        BuyFirstItem();

        // an item that the player requests must need no appraisal, whether the deal is already published or not
        OpenTab(NEGOTIATIONS);
        WaitForSubPage("IN_NEGOTIATIONS_MENU");
        var publishedDeal = PublishDeal(TypeNegotiation.REQUISITION);
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, publishedDeal.itemData!.AppraisalStatus);
        SelectFirstItem(TypeNegotiation.REQUISITION);
        Assert.Equal(AppraisalStatus.UNAPPRAISABLE, MarketRecord.SelectedOwnDeal.itemData!.AppraisalStatus);

        // the second deal isn't published yet, so each tab must first ask whether to discard it
        AssertTabAsksBeforeDiscarding(NEGOTIATIONS);
        GoBack();
        AssertTabAsksBeforeDiscarding(REQUISITIONS);

        // discards the deal, which must lead to the tab that was tapped last
        Press(MarketMenu.cancelDealPopup.buttonCancelText);
        WaitForSubPage("IN_BUY_REQUISITIONS_MENU");
        Assert.Null(MarketRecord.selectedSlot);
    }

    /// <summary>Taps a tab while the player has an unpublished deal. A question must appear, which stays open.</summary>
    void AssertTabAsksBeforeDiscarding(GlobalMarketBuildingMenu.MenuType tab)
    {
        OpenTab(tab);
        RunSteps(40);
        Assert.True(MarketMenu.cancelDealPopup.popupTransition.hasEntered);
    }

    /// <summary>Returns the prices of the visible deals, row by row from left to right.</summary>
    List<int> GetShownPrices()
    {
        var visibleCells = World.Scenes.FindAll<GlobalMarketNegotiationCellView>().Where(static cell => cell.Object.IsActiveInHierarchy);
        var sortedCells = visibleCells.OrderByDescending(GetRowHeight).ThenBy(static cell => cell.Object.Position.X);
        return [.. sortedCells.Select(GetPrice)];

        // rounded, so that it is the same for all cells of a row
        static float GetRowHeight(GlobalMarketNegotiationCellView cell) => MathF.Round(cell.Object.Position.Y);

        static int GetPrice(GlobalMarketNegotiationCellView cell)
        {
            // the text consists of an icon, a space and the price
            var price = cell.negotiationValue.Content.Split(' ')[^1];
            return int.Parse(price, NumberStyles.AllowThousands, CultureInfo.CurrentCulture);
        }
    }

    /// <summary>Buys the first item in the list of other players' offers.</summary>
    void BuyFirstItem()
    {
        // opens the item's page
        Press(GetVisible<GlobalMarketNegotiationCellView>());
        WaitForSubPage("IN_BUY_NEGOTIATION_VIEW");

        // buys the item, which leads back to the list
        var deal = MarketRecord.selectedNegotiation!;
        var coins = Player.playerWallet.Coins;
        Press(GetVisible<GlobalMarketBaseBuyNegotiationView>().buyButton);
        WaitForSubPage("IN_BUY_OFFERS_MENU");

        // the player must have paid the price, and the item must be the last one in the inventory
        Assert.Equal(coins - deal.negotiationValue!.price, Player.playerWallet.Coins);
        Assert.Equal(deal.itemData!.itemConfigId, Player.playerInventory.itemsData[^1].itemConfigId);

        // waits until the list has been loaded again, which sets this flag back
        RunUntil(() => !MarketRecord.boughtNegotiation);
    }

    [Fact]
    public void Requisition_can_be_published_only_while_the_player_has_enough_coins()
    {
        StartInCity();
        EnterGlobalMarket();

        // with a single coin, the player can neither confirm the price nor raise it
        Player.playerWallet.Coins = 1;
        SelectFirstItem(TypeNegotiation.REQUISITION);
        var pricePage = GetVisible<GlobalMarketBaseSetNegotiation>();
        Assert.False(pricePage.nextButton.button.IsInteractable);
        Assert.False(pricePage.addValueButton.IsInteractable);

        // the buttons must react at once when the player gets coins
        Player.playerWallet.Coins = 500_000;
        Send(new OnWalletUpdated());
        Assert.True(pricePage.nextButton.button.IsInteractable);
        Assert.True(pricePage.addValueButton.IsInteractable);

        // if the player loses the coins on the last page, its button must lead back to the page for the price
        Press(pricePage.nextButton);
        WaitForSubPage("IN_REQUISITION_VIEW");
        Player.playerWallet.Coins = 1;
        Press(GetVisible<GlobalMarketBaseNegotiationView>().confirmButton);
        WaitForSubPage("IN_SET_REQUISITION_MENU");
        Assert.False(pricePage.nextButton.button.IsInteractable);
    }

    [Fact]
    public void Open_global_market_pages_update_when_the_inventory_changes()
    {
        StartInCity();
        EnterGlobalMarket();

        // opens the list of the items that the player can offer. It must show a text while the player has no items
        SelectFirstItem(TypeNegotiation.OFFER);
        GoBack();
        WaitForSubPage("IN_CREATE_OFFER_MENU");
        var emptyListText = GetVisible<GlobalMarketCreateNegotiationMenu>().noPossibleNegotiationObj;
        var ownItems = Player.playerInventory.itemsData.ToArray();
        AssertCanSellOnlyWith(ownItems, canSell: () => !emptyListText.IsActiveSelf);

        // opens the page of an item that another player asks for. Its button must work only while the player has this item
        OpenTab(REQUISITIONS);
        WaitForSubPage("IN_BUY_REQUISITIONS_MENU");
        WaitForOtherPlayersDeals();
        Press(GetVisible<GlobalMarketNegotiationCellView>());
        WaitForSubPage("IN_BUY_NEGOTIATION_VIEW");
        var sellButton = GetVisible<GlobalMarketBaseBuyNegotiationView>().sellButton.button;
        var requestedItem = MarketRecord.selectedNegotiation!.itemData!;
        AssertCanSellOnlyWith([requestedItem], canSell: () => sellButton.IsInteractable);
    }

    /// <summary>Empties the inventory while a page is open, and then adds these items to it. Afterwards, the player has the old items again.</summary>
    /// <param name="canSell">Returns whether the open page lets the player sell something.</param>
    static void AssertCanSellOnlyWith(RuntimeItemData[] newItems, Func<bool> canSell)
    {
        var inventory = Player.playerInventory.itemsData;
        var oldItems = inventory.ToArray();
        inventory.Clear();
        Send(new OnPlayerDataChanged());
        Assert.False(canSell());

        inventory.AddRange(newItems);
        Send(new OnPlayerDataChanged());
        Assert.True(canSell());

        inventory.Clear();
        inventory.AddRange(oldItems);
    }
}
