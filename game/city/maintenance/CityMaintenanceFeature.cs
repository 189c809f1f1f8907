namespace Vantor;

/// <summary>Registers the maintenance of the city: its damage and the page that explains it.</summary>
public sealed class CityMaintenanceFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.AddSystem<CityMaintenanceSystem>(world);
        CitySystemRegistry.AddSystem<CityVisitMaintenanceSystem>(world);
        ScenePages.AddPage(world, new(CityPages.MaintenanceHelp, CityMaintenanceHelpPopup.Build)
        {
            IsPopup = true,
            QueueSettings = (QueuedPageKind.Unsolicited, 55),
        });
    }
}
