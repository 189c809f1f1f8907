namespace Vantor.Server;

/// <summary>Handles requests about damage in the player's own city: worn-out rent houses and statue squares, and trash on the roads.</summary>
public sealed class CityMaintenanceEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public CityMaintenanceEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet(EndpointType.GetUpdateMaintenances, UpdateDamage);
        MapPost<RepairCityDamageRequest>(EndpointType.PostRepairPlayerCityMaintenance, RepairDamage);
    }

    SettingsMaintenanceData Rules => settings.Get<SettingsCityMaintenanceScriptable>().Data;

    ResponseGetUpgradeMaintenances UpdateDamage(Player player, DateTime now) => new() { playerCityMaintenance = AddDueDamage(player, now) };

    /// <summary>Adds the damage that is due, and returns all current damage. The time of the next damage is always in the future, because the client sends its
    /// next request at that time.</summary>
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
                damage.roadTrash.activeMaintenance = [.. active, .. CityMaintenanceRules.CreateRoadTrash(Rules, count, active, player.Random)];
                damage.roadTrash.nextOccurrence = now.AddMinutes(player.Random.Pick(Rules.roadTrash.frequencyMins));
            }
        }

        return damage;

        bool IsDue(DateTime? nextOccurrence) => nextOccurrence is null || nextOccurrence <= now;

        void WearBuildings(MaintenanceData kind, MaintenanceTypeData rules, BuildingType type)
        {
            if (!IsDue(kind.nextOccurrence))
                return;

            var active = kind.activeMaintenance ?? [];
            var buildings = player.City.buildingsData.FindAll(building => building.buildingType == type
                && building.cityBuildingStatus == BuildingStatus.NORMAL).ToArray();
            player.Random.Shuffle(buildings);
            buildings = [.. buildings.Take(Math.Min(player.Random.Pick(rules.amount), rules.maxLimit - active.Length))];
            foreach (var building in buildings)
                building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
            kind.activeMaintenance = [.. active,
                .. buildings.Select(building => new ActiveMaintenance { id = building.playerBuildingId, costReward = player.Random.Pick(rules.costReward) })];
            kind.nextOccurrence = now.AddMinutes(player.Random.Pick(rules.frequencyMins));
        }
    }

    ResponsePostRepairPlayerRoadMaintenance RepairDamage(Player player, RepairCityDamageRequest request, DateTime now)
    {
        var damage = AddDueDamage(player, now);
        var repair = RemoveRequested(ref damage.rentHouse.activeMaintenance) ?? RemoveRequested(ref damage.statueSquare.activeMaintenance);
        if (repair is not null)
            player.City.UpdateBuildingStatus(repair.id, BuildingStatus.NORMAL);
        repair ??= RemoveRequested(ref damage.roadTrash.activeMaintenance);
        if (repair is not null)
            CityMaintenanceRules.PayAndRewardRepair(player, repair, settings, now);
        return new() { playerCityMaintenance = damage };

        T? RemoveRequested<T>(ref T[]? repairs) where T : ActiveMaintenance
        {
            var found = repairs?.FirstOrDefault(one => one.id == request.cityMaintenanceId);
            if (found is not null)
                repairs = [.. repairs!.Where(one => one != found)];
            return found;
        }
    }
}
