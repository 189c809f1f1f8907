namespace Vantor.Server;

/// <summary>Handles requests under "visitation/": visits to other players' cities.</summary>
public sealed class CityVisitEndpoints : FeatureEndpoints
{
    readonly Settings settings;
    readonly CityVisitFactory cityVisitFactory;

    public CityVisitEndpoints(Settings settings)
    {
        this.settings = settings;
        cityVisitFactory = new CityVisitFactory(settings);
        MapGet(EndpointType.GetVisitPlayerList, (player, now) => new VisitPlayerListResponse { userIds = player.FindVisitablePlayerIds(settings, now) });
        MapPost<VisitCityRequest>(EndpointType.PostVisitCity, VisitCity);
        MapPost<RepairCityDamageRequest>(EndpointType.PostRepairVisitRoadMaintenance, RemoveTrash);
    }

    VisitCityResponse VisitCity(Player player, VisitCityRequest request, DateTime now)
    {
        var visitSettings = settings.Get<SettingsVisitCityScriptable>().Data;
        ApiException.ThrowUnless(player.Status.level >= visitSettings.unlockLevel, "The player doesn't know anybody yet");
        var playerId = string.IsNullOrEmpty(request.playerId) ? player.Random.Pick(player.FindVisitablePlayerIds(settings, now)) : request.playerId;
        var visit = cityVisitFactory.CreateVisit(player, playerId, now) ?? throw ApiException.NotFound("Nobody has this id");
        var lastVisit = player.Get<LastCityVisitRecord>();
        if (request.rideId is null || request.rideId != lastVisit.rideId)
        {
            player.PayCosts([visitSettings.GetVisitCost()]);
            var rules = settings.Get<SettingsCityMaintenanceScriptable>().Data;
            (lastVisit.rideId, lastVisit.maintenancePoints) =
                (request.rideId, CityMaintenanceRules.CreateRoadTrash(rules, rules.roadTrash.amount.Max(), [], player.Random));
            player.ReportEvent(new CityVisitedEvent(visit.playerId));
        }

        visit.maintenancePoints = lastVisit.maintenancePoints;
        return new() { cityVisit = visit };
    }

    ResponsePostRepairVisitRoadMaintenance RemoveTrash(Player player, RepairCityDamageRequest request, DateTime now)
    {
        var visit = player.Get<LastCityVisitRecord>();
        if (Array.Find(visit.maintenancePoints, trash => trash.id == request.cityMaintenanceId) is { } removedTrash)
        {
            CityMaintenanceRules.PayAndRewardRepair(player, removedTrash, settings, now);
            visit.maintenancePoints = [.. visit.maintenancePoints.Where(trash => trash != removedTrash)];
        }

        return new() { maintenancePoints = visit.maintenancePoints };
    }

    /// <summary>The player's last visit to another city.</summary>
    [PlayerRecord("LastVisit")]
    public sealed class LastCityVisitRecord
    {
        public ActiveRoadMaintenance[] maintenancePoints = [];

        /// <summary>The id of the bus ride to the visited city, which the player has paid for. If the client repeats its request with the same id, the player
        /// doesn't pay again.</summary>
        public string? rideId;
    }
}
