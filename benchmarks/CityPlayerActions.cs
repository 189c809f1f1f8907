namespace Bench;

/// <summary>The actions by which a simulated player develops the city: repairing, building and upgrading whatever is affordable.</summary>
static class CityPlayerActions
{
    public const string RepairEntry = "repair", IncomeEntry = "income", OwnBuildingEntry = "building of his own";

    /// <summary>The minutes that a change in the city takes, and those for a single tap.</summary>
    const double ChangeMinutes = 0.4, TapMinutes = 0.1;

    /// <summary>The player pays with gems for at most this many missing materials.</summary>
    const int MaxBoughtMaterials = 12;

    const int FinishedLevel = 40;

    public static IEnumerable<SimulatedPlayerAction> Steps =>
    [
        new(10, FinishConstruction),
        new(20, CollectIncome),
        new(30, RepairBuilding),
        new(40, BuildNewBuilding),
        new(50, UpgradeBuilding),
        new(52, BuyLot),
        new(59, BuyMinorLevelsOnly),
    ];

    static bool FinishConstruction(SimulatedPlayer simulation)
    {
        foreach (var building in simulation.Player.AssignSettingsToCity(simulation.Settings).buildingsData
            .Where(building => building.endDateTime <= simulation.Now
                && (building.cityBuildingStatus == BuildingStatus.BUILDING || building.buildingType != BuildingType.STATUE_SQUARE)).ToArray())
        {
            var isNew = building.cityBuildingStatus == BuildingStatus.BUILDING;
            var data = building.GetBuildingData()!;
            if ((isNew ? AreMaterialsMissing(simulation, data.finalCost) : false) is not { } isShort
                || !simulation.TryRequest(isNew ? EndpointType.PostCompleteBuilding : EndpointType.PostCompleteUpgradeBuilding,
                    CreatePaidRequest(building, isShort), TapMinutes, $"{data.id} {(isNew ? "opens" : "is raised")}"))
                continue;
            if (building.buildingType is BuildingType.RENT_HOUSE or BuildingType.DECORATION)
                simulation.StoreFirstTime(OwnBuildingEntry);
            return true;
        }

        return false;
    }

    static bool CollectIncome(SimulatedPlayer simulation)
    {
        var coins = simulation.Player.Wallet.Coins;
        if (!simulation.Player.AssignSettingsToCity(simulation.Settings).buildingsData.Exists(building => building.CanCollect(simulation.Now))
            || !simulation.TryRequest(EndpointType.PostBuildingCollectAll, new CollectCityIncomeRequest(), TapMinutes))
            return false;

        simulation.StoreFirstTime(IncomeEntry);
        simulation.CollectedIncomes.Add((simulation.Player.Status.level, simulation.Player.Wallet.Coins - coins));
        return true;
    }

    public static bool RepairBuilding(SimulatedPlayer simulation)
    {
        var player = simulation.Player;
        var next = player.AssignSettingsToCity(simulation.Settings).buildingsData
            .Where(building => building.cityBuildingStatus == BuildingStatus.BROKEN
                && player.Status.CheckRequirements(building.GetBuildingData()!.requirementsData, player.City))
            .MinBy(static building => building.GetBuildingData()!.initialCost is [var cost, ..] ? cost.price : 0);
        if (next is null || !simulation.CanAfford(next.GetBuildingData()!.initialCost)
            || !simulation.TryRequest(EndpointType.PostRepairBuilding, CreateRequest(next), ChangeMinutes, $"repairs {next.buildingConfigId}"))
            return false;

        simulation.StoreFirstTime(RepairEntry);
        return true;
    }

    static bool BuildNewBuilding(SimulatedPlayer simulation) =>
        simulation.Player.City.GetFreeLotView() is { } lot
        && simulation.Settings.Get<DatabaseBuildingsScriptable>().RecordContainers.Select(static path => path.Data)
            .Where(path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE && simulation.CanAfford(path.buildingsData[0].initialCost))
            .OrderByDescending(static path => path.buildingType)
            .Any(path => simulation.TryRequest(EndpointType.PostPurchaseBuilding,
                new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = lot }, ChangeMinutes, $"builds {path.buildingsData[0].id}"));

    static bool BuyLot(SimulatedPlayer simulation)
    {
        var city = simulation.Player.City;
        return city.GetFreeLotView() is null && simulation.Settings.Get<DatabaseLotsScriptable>().RecordContainers
            .Select(static lot => lot.Data).Where(lot => !city.HasLotSaveData(lot.id) && simulation.CanAfford(lot.costsData))
            .Any(lot => simulation.TryRequest(EndpointType.PostUnlockLot, new RequestWithLotId { lotConfigId = lot.id }, ChangeMinutes, $"buys {lot.id}"));
    }

    /// <summary>
    /// Upgrades a building. Buildings that a mission asks for come first, then the cheapest. Before the next major level, the small upgrades within the current
    /// one (minor levels) are bought.
    /// </summary>
    static bool UpgradeBuilding(SimulatedPlayer simulation) => GetAvailableUpgrades(simulation)
        .OrderByDescending(upgrade => GoalPlayerActions.IsMissionFor(simulation, upgrade.Building))
        .ThenBy(static upgrade => GetCoins(upgrade.Next.finalCost)).ToArray()
        .Any(upgrade => upgrade.Building.IsDoingMinorLevels()
            ? BuyMinorLevels(simulation, upgrade.Building)
            : simulation.CanAfford(upgrade.Next.finalCost) && AreMaterialsMissing(simulation, upgrade.Next.finalCost) is { } isShort
                && simulation.TryRequest(
                    EndpointType.PostUpgradeBuilding, CreatePaidRequest(upgrade.Building, isShort), ChangeMinutes, $"upgrades {upgrade.Next.id}"));

    /// <summary>Returns the upgrades that the player's level allows, for buildings that aren't being upgraded already.</summary>
    public static IEnumerable<(BuildingSaveData Building, BuildingData Next)> GetAvailableUpgrades(SimulatedPlayer simulation) => GetIdleBuildings(simulation)
        .Select(static building => (building, next: building.GetBuildingData()?.GetNextLevelBuilding()?.Data!))
        .Where(one => one.next is not null && simulation.Player.Status.CheckRequirements(one.next.requirementsData, simulation.Player.City));

    /// <summary>Returns how many upgrades the player's buildings still lack, of all upgrades that are available up to level 40.</summary>
    public static int CountMissingUpgrades(SimulatedPlayer simulation) =>
        simulation.Player.AssignSettingsToCity(simulation.Settings).buildingsData.Where(static building => building.buildingType != BuildingType.DECORATION)
            .Sum(building => building.GetBuildingData()!.settingsBuildingPath!.Data.buildingsData.Count(level =>
                level.level > building.level + (building.endDateTime is null ? 0 : 1)
                && new PlayerStatusData { level = FinishedLevel }.CheckRequirements(level.requirementsData, simulation.Player.City)));

    static IEnumerable<BuildingSaveData> GetIdleBuildings(SimulatedPlayer simulation) =>
        simulation.Player.AssignSettingsToCity(simulation.Settings).buildingsData
            .Where(static building => building is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null });

    /// <summary>
    /// Buys small upgrades (minor levels) for buildings that have their highest major level, but only if no building can reach another major level now.
    /// </summary>
    static bool BuyMinorLevelsOnly(SimulatedPlayer simulation) => !GetAvailableUpgrades(simulation).Any() && GetIdleBuildings(simulation)
        .Where(static building => building.IsMaxLevel() && building.IsDoingMinorLevels()).ToArray().Any(building => BuyMinorLevels(simulation, building));

    /// <summary>Buys as many minor levels, the small upgrades within a building level, at once as the player can afford.</summary>
    static bool BuyMinorLevels(SimulatedPlayer simulation, BuildingSaveData building)
    {
        var steps = building.GetBuildingData()!.minorLevel!;
        var target = building.minorLevel;
        while (target < steps.amount && simulation.CanAfford(steps.GetCumulativeCost(target + 1 - building.minorLevel)))
            target++;
        return target > building.minorLevel && simulation.TryRequest(EndpointType.PostMinorUpgradeBuilding,
            new UpgradeMinorLevelsRequest { playerBuildingId = building.playerBuildingId, targetLevel = target }, TapMinutes);
    }

    static int GetCoins(CostData[] costs) => costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0);

    /// <summary>Returns whether materials are missing; null if more are missing than the player would pay for with gems.</summary>
    static bool? AreMaterialsMissing(SimulatedPlayer simulation, CostData[] costs) => simulation.Player.Wallet.GetAmountMissingMaterials(costs) switch
    {
        0 => false,
        <= MaxBoughtMaterials when simulation.Player.Wallet.Gems >= simulation.Player.Wallet
            .GetMissingMaterialsPrice(simulation.Settings.Economy, costs) => true,
        _ => null,
    };

    static CompleteOrUpgradeBuildingRequest CreatePaidRequest(BuildingSaveData building, bool withGems) =>
        new() { playerBuildingId = building.playerBuildingId, boughtHC = withGems };

    static RequestWithBuildingId CreateRequest(BuildingSaveData building) => new() { playerBuildingId = building.playerBuildingId };
}
