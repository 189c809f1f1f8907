using Vantor.App;
using Vantor.FleaMarket;
using Vantor.Scout;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView;

namespace Vantor;

/// <summary>Opens the pages of the dumpster, flea market, global market and scout in different states, for screenshots.</summary>
public sealed class TradingPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("dumpster dug", static () => OpenDumpster(static menu => menu.CallLater(2, menu.dumpsters[2].SelectThis))),
        new("dumpster second dig", static () => OpenDumpster(static menu => OpenBins(menu, 1).Forget())),
        new("dumpster used up", static () => OpenDumpster(static menu => OpenBins(menu, 4).Forget())),
        new("flea market sold out", static () => OpenFleaMarket(static menu => DiscardAllOffers(menu).Forget())),
        new("flea market stall", static () => OpenFleaMarket(static menu => menu.SelectStall(GameData.FleaMarket.GetOpenSlots()[0]))),
        new("flea market last try", static () => OpenFleaMarket(SelectStallWithoutAttempts)),
        new("market offers", static () => OpenGlobalMarket(static menu => menu.ChangeMenu(GlobalMarketBuildingMenu.MenuType.OFFERS))),
        new("market wishes", static () => OpenGlobalMarket(static menu => menu.ChangeMenu(GlobalMarketBuildingMenu.MenuType.REQUISITIONS))),
        new("market new deal", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.GLOBALMARKET));
            await OpenNewDeal(World.Current.Scenes.Find<GlobalMarketBuildingMenu>()!);
        }),
        new("scout suitcase", OpenScoutPopup) { PrepareTestPlayer = static player => player.playerScout = new() },
        new("scout porter", StartExchange) { PrepareTestPlayer = static player => player.playerScout = new() },
        new("scout swaps", OpenScoutPopup) { PrepareTestPlayer = static player => player.playerScout.dropRateBuff = new() },
        new("scout parcel", OpenScoutPopup) { PrepareTestPlayer = static player => player.playerScout.dropRateBuff = new(), DaysSinceTestPlayerJoined = 0.1 },
        new("scout searches", OpenScoutPopup) { PrepareTestPlayer = static player => player.playerScout.playerExchangeRequest = new() },
        new("scout offers a search", OfferFirstSearch) { PrepareTestPlayer = RemoveScoutDataAndItems },
        new("map with a search", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map);
            HelperCore.GoToMapPin(Scout.currentScoutItems.FindMapPin()!.id, skipsAnimation: true, enterPin: false);
        }),
    ];

    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    static Task OpenDumpster(Action<DumpsterBuildingMenu> onOpened) => OpenBuilding(BuildingType.DUMPSTER, onOpened);

    static Task OpenFleaMarket(Action<FleaMarketBuildingMenu> onOpened) => OpenBuilding(BuildingType.FLEAMARKET, onOpened);

    static Task OpenGlobalMarket(Action<GlobalMarketBuildingMenu> onOpened) => OpenBuilding(BuildingType.GLOBALMARKET, onOpened);

    /// <summary>Selects a stall at which the player must buy another attempt to bargain.</summary>
    static void SelectStallWithoutAttempts(FleaMarketBuildingMenu menu)
    {
        var settings = GameData.FleaMarket.settingsFleaMarketData;
        var slot = GameData.FleaMarket.GetOpenSlots()[0];
        slot.attempts = settings.bargainAcceptance.Length;
        slot.Initialize(settings);
        menu.SelectStall(slot);
    }

    /// <summary>Puts the first item of the list into the scout's suitcase, and starts the exchange of this item two seconds later.</summary>
    static async Task StartExchange()
    {
        await OpenScoutPopup();
        var popup = World.Current.Scenes.Find<ScoutTradePopup>()!;
        var itemList = popup.inventory.uiItemList;
        await HelperCore.WaitUntil(() => itemList.GetItemCells().Count > 0);

        var firstItem = itemList.GetItemCells()[0].runtimeItemData!;
        popup.inventory.CreateSlottedItemCell(firstItem, popup.slotDropItem, startDrag: null, removeItemCellFromInventory: true);
        popup.CallLater(seconds: 2, () => popup.StartTrade().Forget());
    }

    static void RemoveScoutDataAndItems(PlayerData player)
    {
        player.playerScout = new();
        player.playerInventory.itemsData = [];
    }

    /// <summary>Opens the scout's popup, which offers the player a search for the items of a collection.</summary>
    static async Task OfferFirstSearch()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(CityPages.Main);
        var searches = GameData.CollectionSettings.collections
            .Select(static collection => ScoutFactory.CreateScout(ScoutType.COLLECTION, collection.collectionId));
        var purchasableSearch = searches.First(static search => search.GetStatus() == ScoutItemsBase.Status.CAN_BUY);
        Scout.SelectSearch(purchasableSearch, location: ScoutFactory.COLLECTION_POPUP_LOCATION);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
    }

    static async Task OpenScoutPopup()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(CityPages.Main);
        Scout.SelectSearch(Scout.currentScoutItems, location: ScoutFactory.CITY_BUILDING_LOCATION);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
    }

    static async Task OpenBuilding<T>(BuildingType building, Action<T> onOpened) where T : BaseBuildingMenu
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(building));
        onOpened(World.Current.Scenes.Find<T>()!);
    }

    /// <summary>Opens the given number of the dumpster's bins without showing their rewards.</summary>
    static async Task OpenBins(DumpsterBuildingMenu menu, int binCount)
    {
        var settings = GameData.Get<SettingsDumpsterScriptable>().Data;
        for (var attempt = 1; attempt <= binCount; attempt++)
        {
            var possiblePrices = settings.GetAttemptCost(attempt)!.prices;
            await GameData.Get<RuntimeDumpsterScriptable>().CollectDumpster(attempt, selectedCost: possiblePrices[^1]);
        }

        await menu.Load();
        menu.FillMenu();
    }

    /// <summary>Opens the page for a new deal. If all slots are occupied, collects a finished deal first.</summary>
    static async Task OpenNewDeal(GlobalMarketBuildingMenu menu)
    {
        if (FindSlot(SlotStatus.EMPTY) is null)
        {
            TapSlot(SlotStatus.COLLECT);
            await HelperCore.WaitUntil(() => FindSlot(SlotStatus.EMPTY) is not null);

            // a cell ignores taps for a moment after its deal has changed
            await Wait.Seconds(1);
        }

        TapSlot(SlotStatus.EMPTY);

        void TapSlot(SlotStatus status) => PageRoute.GetOrThrowIfNull(FindSlot(status)).OnClickCellButton();

        GlobalMarketPlayerNegotiationCellView? FindSlot(SlotStatus status) => Array.Find(menu.negotiationMenu.cells, cell => cell.currentStatus == status);
    }

    static async Task DiscardAllOffers(FleaMarketBuildingMenu menu)
    {
        foreach (var slot in GameData.FleaMarket.GetOpenSlots())
            await menu.DiscardOffer(slot.offerId);
    }
}
