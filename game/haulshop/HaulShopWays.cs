using Vantor.App;

namespace Vantor;

/// <summary>Routes to the haul shop with each of its cars, for screenshots.</summary>
public sealed class HaulShopWays : IPageWays
{
    public IEnumerable<PageWay> Ways => ((string[])["pickup", "van", "box_truck", "monster_truck"]).Select(static car => new PageWay($"haul_shop_{car}", async () =>
    {
        await PageWay.Open(Interiors.NameOf(BuildingType.HAULSHOP));
        var shop = World.Current.Scenes.Find<HaulShopBuildingMenu>()!;
        await shop.haulShopController.scrollCars.JumpTo(shop.carSaveList.FindIndex(one => one.haulShopCarConfigId == car));
    }));
}
