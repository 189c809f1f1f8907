namespace Vantor.Server;

/// <summary>Everything that the server can be asked for.</summary>
public static class Families
{
    public static Family[] Create(Settings settings, bool hasStaff = false) =>
    [
        new ConfigsFamily(settings),
        new PlayerFamily(settings),
        .. hasStaff ? (Family[])[new StaffFamily()] : [],
        new CityBuildingFamily(settings),
        new StatueFamily(settings),
        new ParkingFamily(settings),
        new MaintenanceFamily(settings),
        new VisitationFamily(settings),
    ];
}
