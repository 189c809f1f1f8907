namespace Vantor.Server;

/// <summary>Handles requests about damage in the player's own city: worn-out rent houses and statue squares, and trash on the roads.</summary>
public sealed class MaintenanceEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public MaintenanceEndpoints(Settings settings)
    {
        this.settings = settings;
        Get(EndpointType.GetUpdateMaintenances, Update);
        Post<MaintenanceRequest>(EndpointType.PostRepairPlayerCityMaintenance, Repair);
    }

    SettingsMaintenanceData Rules => settings.Get<SettingsCityMaintenanceScriptable>().Data;

    ResponseGetUpgradeMaintenances Update(Player player, DateTime now) => new() { playerCityMaintenance = AddDueDamage(player, now) };

    /// <summary>Adds the damage that is due, and returns all current damage. The time of the next damage is always in the future, because the client asks again
    /// when it has come.</summary>
    PlayerCityMaintenanceData AddDueDamage(Player player, DateTime now)
    {
        var damage = player.Get<PlayerCityMaintenanceData>();
        if (player.Status.level >= Rules.unlockLevel)
        {
            WearBuildings(damage.rentHouse, Rules.rentHouse, BuildingType.RENT_HOUSE);
            WearBuildings(damage.statueSquare, Rules.statueSquare, BuildingType.STATUE_SQUARE);
            if (IsDue(damage.roadTrash.nextOccurrence))
            {
                var active = damage.roadTrash.activeMaintenance ?? [];
                var count = Math.Min(player.Random.Pick(Rules.roadTrash.amount), Rules.roadTrash.maxLimit - active.Length);
                damage.roadTrash.activeMaintenance = [.. active, .. RoadTrash.CreateTrash(Rules, count, active, player.Random)];
                damage.roadTrash.nextOccurrence = now.AddMinutes(player.Random.Pick(Rules.roadTrash.frequencyMins));
            }
        }
        return damage;

        bool IsDue(DateTime? next) => next is null || next <= now;

        void WearBuildings(MaintenanceData kind, MaintenanceTypeData rules, BuildingType type)
        {
            if (!IsDue(kind.nextOccurrence))
                return;
            var active = kind.activeMaintenance ?? [];
            var worn = player.City.buildingsData.FindAll(building => building.buildingType == type
                && building.cityBuildingStatus == BuildingStatus.NORMAL).ToArray();
            player.Random.Shuffle(worn);
            worn = [.. worn.Take(Math.Min(player.Random.Pick(rules.amount), rules.maxLimit - active.Length))];
            foreach (var building in worn)
                building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
            kind.activeMaintenance = [.. active,
                .. worn.Select(building => new ActiveMaintenance { id = building.playerBuildingId, costReward = player.Random.Pick(rules.costReward) })];
            kind.nextOccurrence = now.AddMinutes(player.Random.Pick(rules.frequencyMins));
        }
    }

    ResponsePostRepairPlayerRoadMaintenance Repair(Player player, MaintenanceRequest request, DateTime now)
    {
        var damage = AddDueDamage(player, now);
        var job = TakeOut(ref damage.rentHouse.activeMaintenance) ?? TakeOut(ref damage.statueSquare.activeMaintenance);
        if (job is not null)
            player.City.UpdateBuildingStatus(job.id, BuildingStatus.NORMAL);
        job ??= TakeOut(ref damage.roadTrash.activeMaintenance);
        if (job is not null)
            RoadTrash.SettleRepair(player, job, settings, now);
        return new() { playerCityMaintenance = damage };

        T? TakeOut<T>(ref T[]? jobs) where T : ActiveMaintenance
        {
            var found = jobs?.FirstOrDefault(one => one.id == request.cityMaintenanceId);
            if (found is not null)
                jobs = [.. jobs!.Where(one => one != found)];
            return found;
        }
    }
}
