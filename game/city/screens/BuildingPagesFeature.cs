namespace Vantor;

/// <summary>Registers the pages about a single lot or building.</summary>
public sealed class BuildingPagesFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityLotsSystem>(world);
        ScenePages.Add(world, new(CityPages.BuildTimer, CityBuildingBuildView.Build) { KeepsTopBar = true });
        ScenePages.Add(world, new(CityPages.BuyLot, CityBuildingBuyLotView.Build) { KeepsTopBar = true });
        ScenePages.Add(world, new(CityPages.Benefits, CityBuildingBenefitsView.Build) { IsPopup = true });
        ScenePages.Add(world, new(CityPages.ArchiveWarning, CityBuildingArchiveWarning.Build) { IsPopup = true });
        ScenePages.Add(world, new(CityPages.CannotDestroy, CityBuildingCannotDestroy.Build) { IsPopup = true });
    }
}
