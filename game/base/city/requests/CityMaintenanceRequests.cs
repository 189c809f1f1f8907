namespace Vantor.Web;

/// <summary>Asks the server what needs mending in the city, and to mend it.</summary>
public static class CityMaintenanceRequests
{
    /// <param name="cityMaintenanceId">A building of the player, or a point of his roads.</param>
    public static Task<WebResult<ResponsePostRepairPlayerRoadMaintenance>> RequestPostRepairPlayerRoadMaintenance(string cityMaintenanceId) =>
        new PostAPIWebRequest(EndpointType.PostRepairPlayerCityMaintenance) { Body = new MaintenanceRequest { cityMaintenanceId = cityMaintenanceId } }
            .Request<ResponsePostRepairPlayerRoadMaintenance>();

    /// <param name="cityMaintenanceId">A point of the visited city's roads.</param>
    public static Task<WebResult<ResponsePostRepairVisitRoadMaintenance>> RequestPostRepairVisitRoadMaintenance(string cityMaintenanceId) =>
        new PostAPIWebRequest(EndpointType.PostRepairVisitRoadMaintenance) { Body = new MaintenanceRequest { cityMaintenanceId = cityMaintenanceId } }
            .Request<ResponsePostRepairVisitRoadMaintenance>();

    public static Task<WebResult<ResponseGetUpgradeMaintenances>> RequestGetUpdateMaintenances() =>
        new GetAPIWebRequest(EndpointType.GetUpdateMaintenances).Request<ResponseGetUpgradeMaintenances>();
}
