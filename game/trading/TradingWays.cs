using Vantor.App;
using Vantor.FleaMarket;
using Vantor.Scout;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView;

namespace Vantor;

/// <summary>Routes to the pages of the dumpster, flea market, global market and scout, for screenshots.</summary>
public sealed class TradingWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("dumpster dug", static () => Enter<DumpsterBuildingMenu>(BuildingType.DUMPSTER, static yard => yard.CallLater(2, () => yard.dumpsters[2].SelectThis()))),
        new("dumpster second dig", static () => Enter<DumpsterBuildingMenu>(BuildingType.DUMPSTER, static yard => Dig(yard, 1).Forget())),
        new("dumpster used up", static () => Enter<DumpsterBuildingMenu>(BuildingType.DUMPSTER, static yard => Dig(yard, 4).Forget())),
        new("flea market sold out", static () => Enter<FleaMarketBuildingMenu>(BuildingType.FLEAMARKET, static lane => SendAway(lane).Forget())),
        new("flea market stall", static () => Enter<FleaMarketBuildingMenu>(BuildingType.FLEAMARKET, static lane => lane.SetSelectedFleaMarket(Containers.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]))),
        new("flea market last try", static () => Enter<FleaMarketBuildingMenu>(BuildingType.FLEAMARKET, static lane =>
        {
            var market = Containers.Get<RuntimeFleaMarketScriptable>().Data;
            var stall = market.GetOpenSlots()[0];
            stall.attempts = market.settingsFleaMarketData.bargainAcceptance.Length;
            stall.Initialize(market.settingsFleaMarketData);
            lane.SetSelectedFleaMarket(stall);
        })),
        new("market offers", static () => Enter<GlobalMarketBuildingMenu>(BuildingType.GLOBALMARKET, static hall => hall.ChangeMenu(GlobalMarketBuildingMenu.MenuType.OFFERS))),
        new("market wishes", static () => Enter<GlobalMarketBuildingMenu>(BuildingType.GLOBALMARKET, static hall => hall.ChangeMenu(GlobalMarketBuildingMenu.MenuType.REQUISITIONS))),
        new("market new deal", static async () =>
        {
            await PageWay.Open(Interiors.NameOf(BuildingType.GLOBALMARKET));
            await BeginDeal(World.Current.Scenes.Find<GlobalMarketBuildingMenu>()!);
        }),
        new("scout suitcase", AskForDora) { Prepare = static player => player.playerScout = new() },
        new("scout porter", static async () =>
        {
            await AskForDora();
            var popup = World.Current.Scenes.Find<ScoutTradePopup>()!;
            await HelperCore.WaitUntil(() => popup.inventory.uiItemList.GetItemCells().Count > 0);
            popup.inventory.CreateSlottedItemCell(popup.inventory.uiItemList.GetItemCells()[0].runtimeItemData!, popup.slotDropItem, null, removeItemCellFromInventory: true);
            popup.CallLater(2, () => popup.StartTrade().Forget());
        }) { Prepare = static player => player.playerScout = new() },
        new("scout swaps", AskForDora) { Prepare = static player => player.playerScout.dropRateBuff = new() },
        new("scout parcel", AskForDora) { Prepare = static player => player.playerScout.dropRateBuff = new(), Days = 0.1 },
        new("scout searches", AskForDora) { Prepare = static player => player.playerScout.playerExchangeRequest = new() },
        new("scout offers a search", static async () =>
        {
            await PageWay.Open(CityPages.Main);
            Scout.Select(Containers.Get<SettingsCollectionsScriptable>().Data.collections.Select(static set => ScoutFactory.CreateScout(ScoutType.COLLECTION, set.collectionId))
                .First(static search => search.GetStatus() == ScoutItemsBase.Status.CAN_BUY), ScoutFactory.COLLECTION_POPUP_LOCATION);
            Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
        }) { Prepare = static player => (player.playerScout, player.playerInventory.itemsData) = (new(), []) },
        new("map with a search", static async () =>
        {
            await PageWay.Open(MapPages.Map);
            HelperCore.GoToGameplayPin(null, Scout.currentScoutItems.GetGameplayPin()!.id, immediate: true, enterPin: false);
        }),
    ];

    static RuntimeScoutScriptable Scout => Containers.Get<RuntimeScoutScriptable>();

    static async Task AskForDora()
    {
        await PageWay.Open(CityPages.Main);
        Scout.Select(Scout.currentScoutItems, ScoutFactory.CITY_BUILDING_LOCATION);
        Send(new TriggerOpenPopup(ScoutFactory.SCOUT_POPUP));
    }

    static async Task Enter<T>(BuildingType place, Action<T> look) where T : BaseBuildingMenu
    {
        await PageWay.Open(Interiors.NameOf(place));
        look(World.Current.Scenes.Find<T>()!);
    }

    /// <summary>Opens the given number of bins, each for the last of its possible prices, without showing the rewards.</summary>
    static async Task Dig(DumpsterBuildingMenu yard, int times)
    {
        for (var attempt = 1; attempt <= times; attempt++)
            await Containers.Get<RuntimeDumpsterScriptable>().CollectDumpster(attempt, Containers.Get<SettingsDumpsterScriptable>().Data.GetAttemptCost(attempt)!.prices[^1]);
        await yard.Load();
        yard.FillMenu();
    }

    /// <summary>Opens the form for a new deal. If no slot is empty, collects a finished deal first.</summary>
    static async Task BeginDeal(GlobalMarketBuildingMenu hall)
    {
        if (Find(SlotStatus.EMPTY) is null)
        {
            PageWay.Need(Find(SlotStatus.COLLECT)).OnClickCellButton();
            await HelperCore.WaitUntil(() => Find(SlotStatus.EMPTY) is not null);
            await Wait.Seconds(1);
        }
        Find(SlotStatus.EMPTY)!.OnClickCellButton();

        GlobalMarketPlayerNegotiationCellView? Find(GlobalMarketPlayerNegotiationCellView.SlotStatus status) => hall.negotiationMenu.cells.FirstOrDefault(tag => tag.currentStatus == status);
    }

    static async Task SendAway(FleaMarketBuildingMenu lane)
    {
        foreach (var stall in Containers.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots())
            await lane.DiscardOffer(stall.offerId);
    }
}
