namespace Vantor;

/// <summary>Adds the parking spots and their page to the city.</summary>
public sealed class ParkingFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityParkingSpotsSystem>(world);
        ScenePages.Add(world, new(CityPages.ParkingSpot, CityBuildingParkingSpotMenuView.Build) { KeepsTopBar = true });
    }
}
