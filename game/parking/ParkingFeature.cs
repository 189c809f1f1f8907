namespace Vantor;

/// <summary>Adds parking spots for the player's vehicles, and the page about them, to the city.</summary>
public sealed class ParkingFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityParkingSpotsSystem>(world);
        ScenePages.Add(world, new(CityPages.ParkingSpot, CityBuildingParkingSpotMenuView.Build) { KeepsTopBar = true });
    }
}
