namespace Vantor;

/// <summary>Adds parking spots for the player's vehicles, and the page about them, to the city.</summary>
public sealed class ParkingFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<CityParkingSpotsSystem>(world);
        ScenePages.AddPage(world, new(CityPages.ParkingSpot, CityBuildingParkingSpotMenuView.Build) { KeepsTopBar = true });
    }
}
