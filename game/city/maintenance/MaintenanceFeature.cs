namespace Vantor;

/// <summary>Registers the maintenance of the city: its damage and the page that explains it.</summary>
public sealed class MaintenanceFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityMaintenanceSystem>(world);
        CitySystems.Add<CityVisitMaintenanceSystem>(world);
        ScenePages.Add(world, new(CityPages.MaintenanceHelp, MaintenanceHelpPopup.Build)
        {
            IsPopup = true,
            Queue = (QueuedPageKind.Unsolicited, 55),
        });
    }
}
