using Vantor.App;

namespace Vantor;

/// <summary>Opens the haul shop with each of its cars, for screenshots.</summary>
public sealed class HaulShopPageRoutes : IPageRoutes
{
    static readonly string[] carIds = ["pickup", "van", "box_truck", "monster_truck"];

    public IEnumerable<PageRoute> Routes => carIds.Select(static carId => new PageRoute($"haul_shop_{carId}", () => ShowCar(carId)));

    static async Task ShowCar(string carId)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.HAULSHOP));
        var menu = World.Current.Scenes.Find<HaulShopBuildingMenu>()!;
        var carIndex = menu.carSaveList.FindIndex(car => car.haulShopCarConfigId == carId);
        await menu.haulShopController.scrollCars.JumpTo(carIndex);
    }
}
