namespace Bench;

/// <summary>The actions by which a simulated player develops the city: repairing, building and upgrading whatever is affordable.</summary>
static class CityPlayerActions
{
    public const string RepairEntry = "repair", IncomeEntry = "income", OwnBuildingEntry = "own building";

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

    /// <summary>Finishes the first new building or upgrade whose time is over.</summary>
    static bool FinishConstruction(SimulatedPlayer simulation)
    {
        var buildings = simulation.Player.GetCityWithSettings(simulation.Settings).buildingsData;
        foreach (var building in buildings.FindAll(building => IsConstructionOver(building, simulation.Now)))
        {
            var isNew = building.cityBuildingStatus == BuildingStatus.BUILDING;
            var isCompleted = isNew ? CompleteNewBuilding(simulation, building) : CompleteUpgrade(simulation, building);
            if (!isCompleted)
                continue;

            // players place only houses and decorations themselves
            var isOwnBuilding = building.buildingType is BuildingType.RENT_HOUSE or BuildingType.DECORATION;
            if (isOwnBuilding)
                simulation.StoreFirstTime(OwnBuildingEntry);
            return true;
        }

        return false;
    }

    static bool IsConstructionOver(BuildingSaveData building, DateTime now)
    {
        // a finished statue square uses this time for its next income
        var hasIncomeTime = building.buildingType == BuildingType.STATUE_SQUARE && building.cityBuildingStatus != BuildingStatus.BUILDING;
        return building.endDateTime <= now && !hasIncomeTime;
    }

    static bool CompleteNewBuilding(SimulatedPlayer simulation, BuildingSaveData building)
    {
        var data = building.GetBuildingData()!;
        return CanPayMaterials(simulation, data.finalCost, out var needsGems)
            && simulation.TryRequest(EndpointType.PostCompleteBuilding, CreatePaidRequest(building, needsGems), TapMinutes, $"{data.id} opens");
    }

    static bool CompleteUpgrade(SimulatedPlayer simulation, BuildingSaveData building) =>
        simulation.TryRequest(EndpointType.PostCompleteUpgradeBuilding, CreatePaidRequest(building, paysWithGems: false), TapMinutes,
            $"{building.GetBuildingData()!.id} is raised");

    static bool CollectIncome(SimulatedPlayer simulation)
    {
        var buildings = simulation.Player.GetCityWithSettings(simulation.Settings).buildingsData;
        if (!buildings.Exists(building => building.CanCollect(simulation.Now)))
            return false;

        var previousCoins = simulation.Player.Wallet.Coins;
        if (!simulation.TryRequest(EndpointType.PostBuildingCollectAll, new CollectCityIncomeRequest(), TapMinutes))
            return false;

        simulation.StoreFirstTime(IncomeEntry);
        simulation.CollectedIncomes.Add((simulation.Player.Status.level, simulation.Player.Wallet.Coins - previousCoins));
        return true;
    }

    /// <summary>Repairs the cheapest broken building that the player's level allows.</summary>
    public static bool RepairBuilding(SimulatedPlayer simulation)
    {
        var player = simulation.Player;
        var brokenBuildings = player.GetCityWithSettings(simulation.Settings).buildingsData
            .Where(static building => building.cityBuildingStatus == BuildingStatus.BROKEN);
        var building = brokenBuildings
            .Where(building => player.Status.CheckRequirements(building.GetBuildingData()!.requirementsData, player.City))
            .MinBy(static building => building.GetBuildingData()!.initialCost.FirstOrDefault()?.price ?? 0);
        if (building is null || !simulation.CanAfford(building.GetBuildingData()!.initialCost))
            return false;

        if (!simulation.TryRequest(EndpointType.PostRepairBuilding, CreateRequest(building), ChangeMinutes, $"repairs {building.buildingConfigId}"))
            return false;

        simulation.StoreFirstTime(RepairEntry);
        return true;
    }

    /// <summary>Builds a house or a decoration on a free lot.</summary>
    static bool BuildNewBuilding(SimulatedPlayer simulation)
    {
        var freeLotId = simulation.Player.City.GetFreeLotView();
        if (freeLotId is null)
            return false;

        var allBuildings = simulation.Settings.Get<DatabaseBuildingsScriptable>().RecordContainers.Select(static building => building.Data);
        var affordableBuildings = allBuildings.Where(building => building.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE
            && simulation.CanAfford(building.buildingsData[0].initialCost));
        var housesFirst = affordableBuildings.OrderByDescending(static building => building.buildingType == BuildingType.RENT_HOUSE);
        return housesFirst.Any(building => TryBuild(simulation, building, freeLotId));
    }

    public static bool TryBuild(SimulatedPlayer simulation, BuildingPathData building, string lotId) =>
        simulation.TryRequest(EndpointType.PostPurchaseBuilding, new CreateBuildingRequest { buildingConfigId = building.id, lotConfigId = lotId },
            ChangeMinutes, $"builds {building.buildingsData[0].id}");

    /// <summary>Buys a lot, but only if no other lot is free.</summary>
    static bool BuyLot(SimulatedPlayer simulation) => simulation.Player.City.GetFreeLotView() is null && BuyAffordableLot(simulation);

    public static bool BuyAffordableLot(SimulatedPlayer simulation)
    {
        var city = simulation.Player.City;
        foreach (var lot in simulation.Settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => lot.Data))
        {
            if (city.HasLotSaveData(lot.id) || !simulation.CanAfford(lot.costsData))
                continue;

            if (simulation.TryRequest(EndpointType.PostUnlockLot, new RequestWithLotId { lotConfigId = lot.id }, ChangeMinutes, $"buys {lot.id}"))
                return true;
        }

        return false;
    }

    /// <summary>Upgrades a building. Buildings that a mission asks for come first, then the cheapest.</summary>
    static bool UpgradeBuilding(SimulatedPlayer simulation)
    {
        var upgrades = GetAvailableUpgrades(simulation)
            .OrderByDescending(upgrade => GoalPlayerActions.IsMissionFor(simulation, upgrade.Building))
            .ThenBy(static upgrade => GetCoins(upgrade.Next.finalCost)).ToArray();
        foreach (var (building, nextLevel) in upgrades)
        {
            // the small upgrades within a level (minor levels) come before the next level
            var needsMinorLevels = building.IsDoingMinorLevels();
            var hasUpgraded = needsMinorLevels ? BuyMinorLevels(simulation, building) : StartUpgrade(simulation, building, nextLevel);
            if (hasUpgraded)
                return true;
        }

        return false;
    }

    static bool StartUpgrade(SimulatedPlayer simulation, BuildingSaveData building, BuildingData nextLevel)
    {
        if (!simulation.CanAfford(nextLevel.finalCost) || !CanPayMaterials(simulation, nextLevel.finalCost, out var needsGems))
            return false;

        return simulation.TryRequest(
            EndpointType.PostUpgradeBuilding, CreatePaidRequest(building, needsGems), ChangeMinutes, $"upgrades {nextLevel.id}");
    }

    /// <summary>Returns the upgrades that the player's level allows, for buildings that aren't being upgraded already.</summary>
    public static IEnumerable<(BuildingSaveData Building, BuildingData Next)> GetAvailableUpgrades(SimulatedPlayer simulation)
    {
        foreach (var building in GetIdleBuildings(simulation))
        {
            var nextLevel = building.GetBuildingData()?.GetNextLevelBuilding()?.Data;
            if (nextLevel is not null && simulation.Player.Status.CheckRequirements(nextLevel.requirementsData, simulation.Player.City))
                yield return (building, nextLevel);
        }
    }

    /// <summary>Returns how many upgrades the player's buildings still lack, of all upgrades that are available up to level 40.</summary>
    public static int CountMissingUpgrades(SimulatedPlayer simulation)
    {
        var buildings = simulation.Player.GetCityWithSettings(simulation.Settings).buildingsData;
        return buildings.Where(static building => building.buildingType != BuildingType.DECORATION)
            .Sum(building => CountMissingUpgrades(simulation, building));
    }

    static int CountMissingUpgrades(SimulatedPlayer simulation, BuildingSaveData building)
    {
        // an upgrade that is in progress counts as finished
        var reachedLevel = building.endDateTime is null ? building.level : building.level + 1;
        var advancedPlayer = new PlayerStatusData { level = FinishedLevel };
        return building.GetBuildingData()!.settingsBuildingPath!.Data.buildingsData
            .Count(level => level.level > reachedLevel && advancedPlayer.CheckRequirements(level.requirementsData, simulation.Player.City));
    }

    static IEnumerable<BuildingSaveData> GetIdleBuildings(SimulatedPlayer simulation) =>
        simulation.Player.GetCityWithSettings(simulation.Settings).buildingsData
            .Where(static building => building is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null });

    /// <summary>
    /// Buys small upgrades (minor levels) for buildings that have their highest major level, but only if no building can reach another major level now.
    /// </summary>
    static bool BuyMinorLevelsOnly(SimulatedPlayer simulation)
    {
        if (GetAvailableUpgrades(simulation).Any())
            return false;

        var buildings = GetIdleBuildings(simulation).Where(static building => building.IsMaxLevel() && building.IsDoingMinorLevels()).ToArray();
        return Array.Exists(buildings, building => BuyMinorLevels(simulation, building));
    }

    /// <summary>Buys as many minor levels as the player can afford, all at once. Minor levels are the small upgrades within a building level.</summary>
    static bool BuyMinorLevels(SimulatedPlayer simulation, BuildingSaveData building)
    {
        var minorLevels = building.GetBuildingData()!.minorLevel!;
        var missingCount = minorLevels.amount - building.minorLevel;
        var affordableCount = 0;
        while (affordableCount < missingCount && simulation.CanAfford(minorLevels.GetCumulativeCost(affordableCount + 1)))
            affordableCount++;
        if (affordableCount == 0)
            return false;

        var request = new UpgradeMinorLevelsRequest
        {
            playerBuildingId = building.playerBuildingId,
            targetLevel = building.minorLevel + affordableCount,
        };
        return simulation.TryRequest(EndpointType.PostMinorUpgradeBuilding, request, TapMinutes);
    }

    static int GetCoins(CostData[] costs) => costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0);

    /// <summary>Returns whether the player has all materials for these costs, or pays for the missing ones with gems. The player only does that if few are
    /// missing.</summary>
    static bool CanPayMaterials(SimulatedPlayer simulation, CostData[] costs, out bool needsGems)
    {
        var wallet = simulation.Player.Wallet;
        var missingAmount = wallet.GetAmountMissingMaterials(costs);
        needsGems = missingAmount > 0;
        if (!needsGems)
            return true;

        return missingAmount <= MaxBoughtMaterials && wallet.Gems >= wallet.GetMissingMaterialsPrice(simulation.Settings.Economy, costs);
    }

    static CompleteOrUpgradeBuildingRequest CreatePaidRequest(BuildingSaveData building, bool paysWithGems) =>
        new() { playerBuildingId = building.playerBuildingId, boughtHC = paysWithGems };

    static RequestWithBuildingId CreateRequest(BuildingSaveData building) => new() { playerBuildingId = building.playerBuildingId };
}
