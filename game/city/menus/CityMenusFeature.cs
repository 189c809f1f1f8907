using Engine;
using Vantor.App;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>The menus of a single building.</summary>
public sealed class CityMenusFeature : IFeature
{
    public void AddTo(World world)
    {
        CityScreens.Add(world, "building menu", CityRadialSubMenuView.Build);
        CityScreens.Add(world, "about a building", CitySubMenuView.Build);
        CityScreens.Add(world, "repair", CityBuildingRepairView.Build);
        SamplePage.Register(world, CityPages.Repair, BuildingType.PAWNSHOP, static building => building.cityBuildingStatus = BuildingStatus.BROKEN);
        SamplePage.Register(world, CityPages.RadialMenu, BuildingType.PAWNSHOP, Work);
        SamplePage.Register(world, CityPages.SubMenu, BuildingType.PAWNSHOP, Work);
    }

    /// <summary>A building that has just begun to earn.</summary>
    static void Work(BuildingSaveData building)
    {
        (building.cityBuildingStatus, building.collectDataStartTime) = (BuildingStatus.NORMAL, GameTimeController.GetServerCurrentTime());
    }
}
