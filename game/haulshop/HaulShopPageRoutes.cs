using Vantor.App;

namespace Vantor;

/// <summary>Opens the haul shop with each of its cars, for screenshots.</summary>
public sealed class HaulShopPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
        ((string[])["pickup", "van", "box_truck", "monster_truck"]).Select(static car => new PageRoute($"haul_shop_{car}", async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.HAULSHOP));
            var shop = World.Current.Scenes.Find<HaulShopBuildingMenu>()!;
            await shop.haulShopController.scrollCars.JumpTo(shop.carSaveList.FindIndex(one => one.haulShopCarConfigId == car));
        }));
}
