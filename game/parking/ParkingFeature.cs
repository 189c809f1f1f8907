namespace Vantor;

/// <summary>The page of the places at which the player shows his vehicles.</summary>
public sealed class ParkingFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityParkingSpotsSystem>(world);
        ScenePages.Add(world, new(CityPages.ParkingSpot, CityBuildingParkingSpotMenuView.Build) { KeepsTopBar = true });
    }
}
