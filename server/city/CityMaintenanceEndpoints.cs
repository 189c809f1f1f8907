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
        if (player.Status.level < Rules.unlockLevel)
            return damage;

        if (IsDue(damage.rentHouse.nextOccurrence, now))
            DamageBuildings(player, BuildingType.RENT_HOUSE, damage.rentHouse, Rules.rentHouse, now);
        if (IsDue(damage.statueSquare.nextOccurrence, now))
            DamageBuildings(player, BuildingType.STATUE_SQUARE, damage.statueSquare, Rules.statueSquare, now);
        if (IsDue(damage.roadTrash.nextOccurrence, now))
            AddRoadTrash(player, damage.roadTrash, now);
        return damage;
    }

    /// <summary>Returns whether the next damage must be added now. Before the first damage, there is no time for it yet.</summary>
    static bool IsDue(DateTime? nextOccurrence, DateTime now) => nextOccurrence is null || nextOccurrence <= now;

    /// <summary>Damages some random intact buildings of this type, and chooses the time of the next damage.</summary>
    /// <param name="damage">The damage that buildings of this type already have. The new damage is added to it.</param>
    static void DamageBuildings(Player player, BuildingType type, MaintenanceData damage, MaintenanceTypeData rules, DateTime now)
    {
        var intactBuildings = player.City.buildingsData
            .Where(building => building.buildingType == type && building.cityBuildingStatus == BuildingStatus.NORMAL).ToArray();
        player.Random.Shuffle(intactBuildings);

        var currentDamage = damage.activeMaintenance ?? [];
        var newDamage = new List<ActiveMaintenance>();
        var newDamageCount = Math.Min(player.Random.Pick(rules.amount), rules.maxLimit - currentDamage.Length);
        foreach (var building in intactBuildings.Take(newDamageCount))
        {
            building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
            newDamage.Add(new() { id = building.playerBuildingId, costReward = player.Random.Pick(rules.costReward) });
        }

        damage.activeMaintenance = [.. currentDamage, .. newDamage];
        damage.nextOccurrence = now.AddMinutes(player.Random.Pick(rules.frequencyMins));
    }

    /// <summary>Adds trash at some random points of the roads, and chooses the time at which more appears.</summary>
    void AddRoadTrash(Player player, MaintenanceRoadData roadTrash, DateTime now)
    {
        var currentTrash = roadTrash.activeMaintenance ?? [];
        var newTrashCount = Math.Min(player.Random.Pick(Rules.roadTrash.amount), Rules.roadTrash.maxLimit - currentTrash.Length);
        var newTrash = CityMaintenanceRules.CreateRoadTrash(Rules, newTrashCount, currentTrash, player.Random);

        roadTrash.activeMaintenance = [.. currentTrash, .. newTrash];
        roadTrash.nextOccurrence = now.AddMinutes(player.Random.Pick(Rules.roadTrash.frequencyMins));
    }

    /// <summary>Repairs a building or removes trash from a road. If this damage no longer exists, the player pays nothing.</summary>
    ResponsePostRepairPlayerRoadMaintenance RepairDamage(Player player, RepairCityDamageRequest request, DateTime now)
    {
        var damage = AddDueDamage(player, now);
        var repairedBuilding = RemoveRequestedDamage(ref damage.rentHouse.activeMaintenance)
            ?? RemoveRequestedDamage(ref damage.statueSquare.activeMaintenance);
        if (repairedBuilding is not null)
            player.City.UpdateBuildingStatus(repairedBuilding.id, BuildingStatus.NORMAL);

        // if no building has this damage, it must be trash on a road
        var repairedDamage = repairedBuilding ?? RemoveRequestedDamage(ref damage.roadTrash.activeMaintenance);
        if (repairedDamage is not null)
            CityMaintenanceRules.PayAndRewardRepair(player, repairedDamage, settings, now);
        return new() { playerCityMaintenance = damage };

        // returns null if the requested damage isn't in this list
        T? RemoveRequestedDamage<T>(ref T[]? damageList) where T : ActiveMaintenance
        {
            var requestedDamage = damageList?.FirstOrDefault(one => one.id == request.cityMaintenanceId);
            if (requestedDamage is not null)
                damageList = [.. damageList!.Where(one => one != requestedDamage)];
            return requestedDamage;
        }
    }
}
