namespace Vantor;

/// <summary>Registers the pages on which the player builds, inspects and repairs a building, and the page for cleaning up trash.</summary>
public sealed class BuildingMenusFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.AddPage(world, new(CityPages.BuildingRadialMenu, CityRadialSubMenuView.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world, new(CityPages.BuildingSubMenu, CitySubMenuView.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world, new(CityPages.BuildMenu, CityBuildingSelectionView.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world, new(CityPages.BuildingInfo, CityBuildingInfoView.Build)
        {
            KeepsTopBar = true,
            // the page opens itself when it receives an event, so it must already exist then
            IsCreatedInAdvance = true,
        });
        ScenePages.AddPage(world, new(CityPages.BuildingPlacement, CityBuildingEditView.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world, new(CityPages.RoadTrash, CityBuildingRoadMaintenceView.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world, new(CityPages.BuildingRepair, CityBuildingRepairView.Build) { KeepsTopBar = true });
    }
}
