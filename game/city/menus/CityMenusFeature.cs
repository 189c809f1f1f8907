namespace Vantor;

/// <summary>The menus of a single building.</summary>
public sealed class CityMenusFeature : IFeature
{
    public void AddTo(World world)
    {
        CityScreens.Add(world, "building menu", CityRadialSubMenuView.Build);
        CityScreens.Add(world, "about a building", CitySubMenuView.Build);
        CityScreens.Add(world, "building information", CityBuildingInfoView.Build);
        CityScreens.Add(world, "placement", CityBuildingEditView.Build);
        CityScreens.Add(world, "road trash", CityBuildingRoadMaintenceView.Build);
        CityScreens.Add(world, "repair", CityBuildingRepairView.Build);
    }
}
