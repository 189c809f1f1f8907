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

    /// <summary>Takes the player to the requested city, or to a random one if the request names none. Each bus ride costs a ticket.</summary>
    VisitCityResponse VisitCity(Player player, VisitCityRequest request, DateTime now)
    {
        var visitSettings = settings.Get<SettingsVisitCityScriptable>().Data;
        ApiException.ThrowUnless(player.Status.level >= visitSettings.unlockLevel, "The player doesn't know anybody yet");

        var cityOwnerId = request.playerId;
        if (string.IsNullOrEmpty(cityOwnerId))
            cityOwnerId = player.Random.Pick(player.FindVisitablePlayerIds(settings, now));
        var visit = cityVisitFactory.CreateVisit(player, cityOwnerId, now) ?? throw ApiException.NotFound("Nobody has this id");

        // if the client repeats the request for a ride, the player doesn't pay again
        var lastVisit = player.Get<LastCityVisitRecord>();
        var isNewRide = request.rideId is null || request.rideId != lastVisit.rideId;
        if (isNewRide)
        {
            player.PayCosts([visitSettings.GetVisitCost()]);
            lastVisit.rideId = request.rideId;
            lastVisit.maintenancePoints = CreateRoadTrash(player);
            player.ReportEvent(new CityVisitedEvent(visit.playerId));
        }

        visit.maintenancePoints = lastVisit.maintenancePoints;
        return new() { cityVisit = visit };
    }

    /// <summary>Creates the trash that the player finds in a visited city. It is as much as can appear at once in the player's own city.</summary>
    ActiveRoadMaintenance[] CreateRoadTrash(Player player)
    {
        var rules = settings.Get<SettingsCityMaintenanceScriptable>().Data;
        return CityMaintenanceRules.CreateRoadTrash(rules, count: rules.roadTrash.amount.Max(), currentTrash: [], player.Random);
    }

    /// <summary>Removes trash from a road of the visited city. The player pays for this and gets a reward. If the trash is already gone, changes
    /// nothing.</summary>
    ResponsePostRepairVisitRoadMaintenance RemoveTrash(Player player, RepairCityDamageRequest request, DateTime now)
    {
        var visit = player.Get<LastCityVisitRecord>();
        var removedTrash = Array.Find(visit.maintenancePoints, trash => trash.id == request.cityMaintenanceId);
        if (removedTrash is not null)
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
        /// <summary>The trash that still lies on the roads of the visited city.</summary>
        public ActiveRoadMaintenance[] maintenancePoints = [];

        /// <summary>The id of the bus ride to the visited city, which the player has paid for. If the client repeats its request with the same id, the player
        /// doesn't pay again.</summary>
        public string? rideId;
    }
}
