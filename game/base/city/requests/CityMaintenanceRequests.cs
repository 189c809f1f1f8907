namespace Vantor.Web;

/// <summary>Sends requests about repairs in the player's city and in visited cities.</summary>
public static class CityMaintenanceRequests
{
    /// <param name="cityMaintenanceId">The id of the building or the place on the road that is repaired in the player's own city.</param>
    public static Task<WebResult<ResponsePostRepairPlayerRoadMaintenance>> RequestPostRepairPlayerRoadMaintenance(string cityMaintenanceId) =>
        new PostAPIWebRequest(EndpointType.PostRepairPlayerCityMaintenance) { Body = new RepairCityDamageRequest { cityMaintenanceId = cityMaintenanceId } }
            .Request<ResponsePostRepairPlayerRoadMaintenance>();

    /// <param name="cityMaintenanceId">The id of the place on the road that is repaired in the visited city.</param>
    public static Task<WebResult<ResponsePostRepairVisitRoadMaintenance>> RequestPostRepairVisitRoadMaintenance(string cityMaintenanceId) =>
        new PostAPIWebRequest(EndpointType.PostRepairVisitRoadMaintenance) { Body = new RepairCityDamageRequest { cityMaintenanceId = cityMaintenanceId } }
            .Request<ResponsePostRepairVisitRoadMaintenance>();

    public static Task<WebResult<ResponseGetUpgradeMaintenances>> RequestGetUpdateMaintenances() =>
        new GetAPIWebRequest(EndpointType.GetUpdateMaintenances).Request<ResponseGetUpgradeMaintenances>();
}
