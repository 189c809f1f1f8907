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
        new("dumpster dug",
            static () => OpenBuilding<DumpsterBuildingMenu>(BuildingType.DUMPSTER, static menu => menu.CallLater(2, () => menu.dumpsters[2].SelectThis()))),
        new("dumpster second dig", static () => OpenBuilding<DumpsterBuildingMenu>(BuildingType.DUMPSTER, static menu => OpenBins(menu, 1).Forget())),
        new("dumpster used up", static () => OpenBuilding<DumpsterBuildingMenu>(BuildingType.DUMPSTER, static menu => OpenBins(menu, 4).Forget())),
        new("flea market sold out", static () => OpenBuilding<FleaMarketBuildingMenu>(BuildingType.FLEAMARKET, static menu => DiscardAllOffers(menu).Forget())),
        new("flea market stall", static () => OpenBuilding<FleaMarketBuildingMenu>(BuildingType.FLEAMARKET,
            static menu => menu.SetSelectedFleaMarket(GameData.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]))),
        new("flea market last try", static () => OpenBuilding<FleaMarketBuildingMenu>(BuildingType.FLEAMARKET, static menu =>
        {
            var market = GameData.Get<RuntimeFleaMarketScriptable>().Data;
            var stall = market.GetOpenSlots()[0];
            stall.attempts = market.settingsFleaMarketData.bargainAcceptance.Length;
            stall.Initialize(market.settingsFleaMarketData);
            menu.SetSelectedFleaMarket(stall);
        })),
        new("market offers", static () => OpenBuilding<GlobalMarketBuildingMenu>(BuildingType.GLOBALMARKET,
            static menu => menu.ChangeMenu(GlobalMarketBuildingMenu.MenuType.OFFERS))),
        new("market wishes", static () => OpenBuilding<GlobalMarketBuildingMenu>(BuildingType.GLOBALMARKET,
            static menu => menu.ChangeMenu(GlobalMarketBuildingMenu.MenuType.REQUISITIONS))),
        new("market new deal", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.GLOBALMARKET));
            await OpenNewDeal(World.Current.Scenes.Find<GlobalMarketBuildingMenu>()!);
        }),
        new("scout suitcase", OpenScoutPopup) { PrepareTestPlayer = static player => player.playerScout = new() },
        new("scout porter", static async () =>
        {
            await OpenScoutPopup();
            var popup = World.Current.Scenes.Find<ScoutTradePopup>()!;
            await HelperCore.WaitUntil(() => popup.inventory.uiItemList.GetItemCells().Count > 0);
            popup.inventory.CreateSlottedItemCell(popup.inventory.uiItemList.GetItemCells()[0].runtimeItemData!,
                popup.slotDropItem, null, removeItemCellFromInventory: true);
            popup.CallLater(2, () => popup.StartTrade().Forget());
        }) { PrepareTestPlayer = static player => player.playerScout = new() },
        new("scout swaps", OpenScoutPopup) { PrepareTestPlayer = static player => player.playerScout.dropRateBuff = new() },
        new("scout parcel", OpenScoutPopup) { PrepareTestPlayer = static player => player.playerScout.dropRateBuff = new(), DaysSinceTestPlayerJoined = 0.1 },
        new("scout searches", OpenScoutPopup) { PrepareTestPlayer = static player => player.playerScout.playerExchangeRequest = new() },
        new("scout offers a search", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(CityPages.Main);
            Scout.SelectSearch(GameData.CollectionSettings.collections
                .Select(static collection => ScoutFactory.CreateScout(ScoutType.COLLECTION, collection.collectionId))
                .First(static search => search.GetStatus() == ScoutItemsBase.Status.CAN_BUY), ScoutFactory.COLLECTION_POPUP_LOCATION);
            Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        }) { PrepareTestPlayer = static player => (player.playerScout, player.playerInventory.itemsData) = (new(), []) },
        new("map with a search", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(MapPageNames.Map);
            HelperCore.GoToMapPin(Scout.currentScoutItems.GetGameplayPin()!.id, skipsAnimation: true, enterPin: false);
        }),
    ];

    static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    static async Task OpenScoutPopup()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(CityPages.Main);
        Scout.SelectSearch(Scout.currentScoutItems, ScoutFactory.CITY_BUILDING_LOCATION);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
    }

    static async Task OpenBuilding<T>(BuildingType building, Action<T> onOpened) where T : BaseBuildingMenu
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(building));
        onOpened(World.Current.Scenes.Find<T>()!);
    }

    /// <summary>
    /// Opens the given number of the dumpster's bins without showing their rewards. If a bin can be paid with different currencies, uses the last one in the
    /// settings.
    /// </summary>
    static async Task OpenBins(DumpsterBuildingMenu menu, int binCount)
    {
        for (var attempt = 1; attempt <= binCount; attempt++)
            await GameData.Get<RuntimeDumpsterScriptable>()
                .CollectDumpster(attempt, GameData.Get<SettingsDumpsterScriptable>().Data.GetAttemptCost(attempt)!.prices[^1]);
        await menu.Load();
        menu.FillMenu();
    }

    /// <summary>Opens the page for a new deal. If all slots are occupied, collects a finished deal first.</summary>
    static async Task OpenNewDeal(GlobalMarketBuildingMenu menu)
    {
        if (Find(SlotStatus.EMPTY) is null)
        {
            PageRoute.GetOrThrowIfNull(Find(SlotStatus.COLLECT)).OnClickCellButton();
            await HelperCore.WaitUntil(() => Find(SlotStatus.EMPTY) is not null);
            await Wait.Seconds(1);
        }

        Find(SlotStatus.EMPTY)!.OnClickCellButton();

        GlobalMarketPlayerNegotiationCellView? Find(GlobalMarketPlayerNegotiationCellView.SlotStatus status) =>
            menu.negotiationMenu.cells.FirstOrDefault(cell => cell.currentStatus == status);
    }

    static async Task DiscardAllOffers(FleaMarketBuildingMenu menu)
    {
        foreach (var stall in GameData.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots())
            await menu.DiscardOffer(stall.offerId);
    }
}
