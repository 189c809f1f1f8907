namespace Vantor;

/// <summary>The pages about a single lot or building.</summary>
public sealed class CityScreensFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityLotsSystem>(world);
        CityScreens.Add(world, "building site", CityBuildingBuildView.Build);
        CityScreens.Add(world, "buy lot", CityBuildingBuyLotView.Build);
        CityScreens.AddPopup(world, "benefits", CityBuildingBenefitsView.Build);
        CityScreens.AddPopup(world, "archive warning", CityBuildingArchiveWarning.Build);
        CityScreens.AddPopup(world, "cannot destroy", CityBuildingCannotDestroy.Build);
    }
}
