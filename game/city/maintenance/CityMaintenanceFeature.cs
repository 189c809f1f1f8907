namespace Vantor;

/// <summary>Registers the systems that show damage in the player's own city and in visited ones, and the page that explains the city's maintenance.</summary>
public sealed class CityMaintenanceFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<CityMaintenanceSystem>(world);
        CitySystemRegistry.RegisterSystem<CityVisitMaintenanceSystem>(world);
        ScenePages.AddPage(world, new(CityPages.MaintenanceHelp, CityMaintenanceHelpPopup.Build)
        {
            IsPopup = true,
            // the popup opens by itself. Waiting pages with a smaller number open before it
            QueueSettings = (QueuedPageKind.Unsolicited, Priority: 55),
        });
    }
}
