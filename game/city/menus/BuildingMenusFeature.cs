namespace Vantor;

/// <summary>Registers the menus of a single building.</summary>
public sealed class BuildingMenusFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.Add(world, new(CityPages.RadialMenu, CityRadialSubMenuView.Build) { KeepsTopBar = true });
        ScenePages.Add(world, new(CityPages.SubMenu, CitySubMenuView.Build) { KeepsTopBar = true });
        ScenePages.Add(world, new(CityPages.BuildMenu, CityBuildingSelectionView.Build) { KeepsTopBar = true });
        ScenePages.Add(world, new(CityPages.Info, CityBuildingInfoView.Build)
        {
            KeepsTopBar = true,
            IsCreatedWithScene = true,
        });
        ScenePages.Add(world, new(CityPages.Placement, CityBuildingEditView.Build) { KeepsTopBar = true });
        ScenePages.Add(world, new(CityPages.RoadTrash, CityBuildingRoadMaintenceView.Build) { KeepsTopBar = true });
        ScenePages.Add(world, new(CityPages.Repair, CityBuildingRepairView.Build) { KeepsTopBar = true });
    }
}
