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

    /// <summary>Adds the damage that is due, and returns all current damage. The client asks again when the next damage is due.</summary>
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
    /// <param name="damageRecord">The damage that buildings of this type already have. The new damage is added to it.</param>
    static void DamageBuildings(Player player, BuildingType type, MaintenanceData damageRecord, MaintenanceTypeData rules, DateTime now)
    {
        var intactBuildings = player.City.buildingsData
            .Where(building => building.buildingType == type && building.cityBuildingStatus == BuildingStatus.NORMAL).ToArray();
        player.Random.Shuffle(intactBuildings);

        var currentDamage = damageRecord.activeMaintenance ?? [];
        var newDamage = new List<ActiveMaintenance>();
        var maxNewDamage = rules.maxLimit - currentDamage.Length;
        var newDamageCount = Math.Min(player.Random.Pick(rules.amount), maxNewDamage);
        foreach (var building in intactBuildings.Take(newDamageCount))
        {
            building.cityBuildingStatus = BuildingStatus.MAINTENANCE;
            newDamage.Add(new() { id = building.playerBuildingId, costReward = player.Random.Pick(rules.costReward) });
        }

        damageRecord.activeMaintenance = [.. currentDamage, .. newDamage];
        damageRecord.nextOccurrence = now.AddMinutes(player.Random.Pick(rules.frequencyMins));
    }

    /// <summary>Adds trash at some random points of the roads, and chooses the time at which more appears.</summary>
    void AddRoadTrash(Player player, MaintenanceRoadData roadTrash, DateTime now)
    {
        var currentTrash = roadTrash.activeMaintenance ?? [];
        var maxNewTrash = Rules.roadTrash.maxLimit - currentTrash.Length;
        var newTrashCount = Math.Min(player.Random.Pick(Rules.roadTrash.amount), maxNewTrash);
        var newTrash = CityMaintenanceRules.CreateRoadTrash(Rules, newTrashCount, currentTrash, player.Random);

        roadTrash.activeMaintenance = [.. currentTrash, .. newTrash];
        roadTrash.nextOccurrence = now.AddMinutes(player.Random.Pick(Rules.roadTrash.frequencyMins));
    }

    /// <summary>Repairs a building or removes trash from a road. If this damage no longer exists, the player pays nothing.</summary>
    ResponsePostRepairPlayerRoadMaintenance RepairDamage(Player player, RepairCityDamageRequest request, DateTime now)
    {
        var damage = AddDueDamage(player, now);
        var buildingDamage = RemoveBuildingDamage(damage, request.cityMaintenanceId);
        if (buildingDamage is not null)
        {
            player.City.UpdateBuildingStatus(buildingDamage.id, BuildingStatus.NORMAL);
            CityMaintenanceRules.PayAndRewardRepair(player, buildingDamage, settings, now);
            return new() { playerCityMaintenance = damage };
        }

        var removedTrash = RemoveDamage(ref damage.roadTrash.activeMaintenance, request.cityMaintenanceId);
        if (removedTrash is not null)
            CityMaintenanceRules.PayAndRewardRepair(player, removedTrash, settings, now);
        return new() { playerCityMaintenance = damage };
    }

    /// <summary>Removes the damage of a building from the player's record, and returns it; null if the building isn't damaged.</summary>
    static ActiveMaintenance? RemoveBuildingDamage(PlayerCityMaintenanceData damage, string buildingId)
    {
        var rentHouseDamage = RemoveDamage(ref damage.rentHouse.activeMaintenance, buildingId);
        if (rentHouseDamage is not null)
            return rentHouseDamage;

        return RemoveDamage(ref damage.statueSquare.activeMaintenance, buildingId);
    }

    /// <summary>Removes the damage with this id from a list, and returns it; null if it isn't in the list.</summary>
    static T? RemoveDamage<T>(ref T[]? damageList, string damageId) where T : ActiveMaintenance
    {
        var removedDamage = damageList?.FirstOrDefault(one => one.id == damageId);
        if (removedDamage is not null)
            damageList = [.. damageList!.Where(one => one != removedDamage)];
        return removedDamage;
    }
}
