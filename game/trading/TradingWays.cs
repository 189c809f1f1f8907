using Vantor.App;
using Vantor.FleaMarket;

namespace Vantor;

/// <summary>What can be seen in the yard, at the stalls and in the market hall.</summary>
public sealed class TradingWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("dumpster dug", static () => Enter<DumpsterBuildingMenu>(BuildingType.DUMPSTER, static yard => yard.CallLater(2, () => yard.dumpsters[2].SelectThis()))),
        new("flea market stall", static () => Enter<FleaMarketBuildingMenu>(BuildingType.FLEAMARKET, static lane => lane.SetSelectedFleaMarket(Containers.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]))),
        new("market offers", static () => Enter<GlobalMarketBuildingMenu>(BuildingType.GLOBALMARKET, static hall => hall.ChangeMenu(GlobalMarketBuildingMenu.MenuType.OFFERS))),
        new("market wishes", static () => Enter<GlobalMarketBuildingMenu>(BuildingType.GLOBALMARKET, static hall => hall.ChangeMenu(GlobalMarketBuildingMenu.MenuType.REQUISITIONS))),
        new("market new deal", static () => Enter<GlobalMarketBuildingMenu>(BuildingType.GLOBALMARKET, static hall =>
            hall.negotiationMenu.cells.First(static tag => tag.currentStatus == GlobalMarketPlayerNegotiationCellView.SlotStatus.EMPTY).OnClickCellButton())),
    ];

    static async Task Enter<T>(BuildingType place, Action<T> look) where T : BaseBuildingMenu
    {
        await PageTrip.Open(Interiors.NameOf(place));
        look(World.Current.Scenes.Find<T>()!);
    }
}
