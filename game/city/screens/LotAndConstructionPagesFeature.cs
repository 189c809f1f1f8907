namespace Vantor;

/// <summary>Registers the pages about a single lot or building.</summary>
public sealed class LotAndConstructionPagesFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<CityLotsSystem>(world);
        ScenePages.AddPage(world, new(CityPages.ConstructionTimer, CityBuildingBuildView.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world, new(CityPages.BuyLot, CityBuildingBuyLotView.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world, new(CityPages.BuildingBenefits, CityBuildingBenefitsView.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(CityPages.ArchiveWarning, CityBuildingArchiveWarning.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(CityPages.CannotDestroyPopup, CityBuildingCannotDestroy.Build) { IsPopup = true });
    }
}
