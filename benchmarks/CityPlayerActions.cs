namespace Bench;

/// <summary>How a simulated player develops the city: repairs, builds and upgrades what is affordable.</summary>
static class CityPlayerActions
{
    public const string Repair = "repair", Income = "income", OwnBuilding = "building of his own";

    /// <summary>Minutes that a change in the city takes, and minutes for a single tap.</summary>
    const double ChangeMinutes = 0.4, TapMinutes = 0.1;

    /// <summary>The most missing materials that the player pays for with gems.</summary>
    const int MaxBoughtMaterials = 12;

    const int FinishedLevel = 40;

    public static IEnumerable<SimulatedPlayerAction> Steps =>
    [
        new(10, Finish),
        new(20, Collect),
        new(30, RepairBuilding),
        new(40, Build),
        new(50, UpgradeBuilding),
        new(52, BuyLot),
        new(59, BuyMinorLevelsOnly),
    ];

    static bool Finish(SimulatedPlayer life)
    {
        foreach (var building in life.Player.GetLinkedCity(life.Settings).buildingsData.Where(building => building.endDateTime <= life.Now
            && (building.cityBuildingStatus == BuildingStatus.BUILDING || building.buildingType != BuildingType.STATUE_SQUARE)).ToArray())
        {
            var (isNew, data) = (building.cityBuildingStatus == BuildingStatus.BUILDING, building.GetBuildingData()!);
            if ((isNew ? AreMaterialsMissing(life, data.finalCost) : false) is not { } isShort
                || !life.TryRequest(isNew ? EndpointType.PostCompleteBuilding : EndpointType.PostCompleteUpgradeBuilding,
                    CreatePaidRequest(building, isShort), TapMinutes, $"{data.id} {(isNew ? "opens" : "is raised")}"))
                continue;
            if (building.buildingType is BuildingType.RENT_HOUSE or BuildingType.DECORATION)
                life.StoreFirstTime(OwnBuilding);
            return true;
        }
        return false;
    }

    static bool Collect(SimulatedPlayer life)
    {
        var coins = life.Player.Wallet.sc;
        if (!life.Player.GetLinkedCity(life.Settings).buildingsData.Exists(building => building.CanCollect(life.Now))
            || !life.TryRequest(EndpointType.PostBuildingCollectAll, new CollectAllRequest(), TapMinutes))
            return false;
        life.StoreFirstTime(Income);
        life.CollectedIncomes.Add((life.Player.Status.level, life.Player.Wallet.sc - coins));
        return true;
    }

    public static bool RepairBuilding(SimulatedPlayer life)
    {
        var player = life.Player;
        var next = player.GetLinkedCity(life.Settings).buildingsData
            .Where(building => building.cityBuildingStatus == BuildingStatus.BROKEN
                && player.Status.CheckRequirements(building.GetBuildingData()!.requirementsData, player.City))
            .MinBy(static building => building.GetBuildingData()!.initialCost[0].price);
        if (next is null || !life.CanAfford(next.GetBuildingData()!.initialCost)
            || !life.TryRequest(EndpointType.PostRepairBuilding, CreateRequest(next), ChangeMinutes, $"repairs {next.buildingConfigId}"))
            return false;
        life.StoreFirstTime(Repair);
        return true;
    }

    static bool Build(SimulatedPlayer life) =>
        life.Player.City.GetFreeLotView() is { } lot && life.Settings.Get<DatabaseBuildingsScriptable>().Containers.Select(static path => path.Data)
            .Where(path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE && life.CanAfford(path.buildingsData[0].initialCost))
            .OrderByDescending(static path => path.buildingType)
            .Any(path => life.TryRequest(EndpointType.PostPurchaseBuilding,
                new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = lot }, ChangeMinutes, $"builds {path.buildingsData[0].id}"));

    static bool BuyLot(SimulatedPlayer life)
    {
        var city = life.Player.City;
        return city.GetFreeLotView() is null && life.Settings.Get<DatabaseLotsScriptable>().Containers
            .Select(static lot => lot.Data).Where(lot => !city.HasLotSaveData(lot.id) && life.CanAfford(lot.costsData))
            .Any(lot => life.TryRequest(EndpointType.PostUnlockLot, new LotRequest { lotConfigId = lot.id }, ChangeMinutes, $"buys {lot.id}"));
    }

    /// <summary>Upgrades a building. Buildings that a goal asks for come first, then the cheapest. Minor levels that are missing are bought before.</summary>
    static bool UpgradeBuilding(SimulatedPlayer life) => GetAvailableUpgrades(life)
        .OrderByDescending(raise => GoalPlayerActions.IsMissionFor(life, raise.Building))
        .ThenBy(static raise => GetCoins(raise.Next.finalCost)).ToArray()
        .Any(raise => raise.Building.IsDoingMinorLevels()
            ? BuyMinorLevels(life, raise.Building)
            : life.CanAfford(raise.Next.finalCost) && AreMaterialsMissing(life, raise.Next.finalCost) is { } isShort
                && life.TryRequest(EndpointType.PostUpgradeBuilding, CreatePaidRequest(raise.Building, isShort), ChangeMinutes, $"raises {raise.Next.id}"));

    /// <summary>Returns the upgrades that the player's level allows, for buildings that aren't being upgraded already.</summary>
    public static IEnumerable<(BuildingSaveData Building, BuildingData Next)> GetAvailableUpgrades(SimulatedPlayer life) => GetIdle(life)
        .Select(static building => (building, next: building.GetBuildingData()?.GetNextLevelBuilding()?.Data!))
        .Where(one => one.next is not null && life.Player.Status.CheckRequirements(one.next.requirementsData, life.Player.City));

    /// <summary>Returns the number of upgrades that the player's buildings still miss, out of those that are available up to level 40.</summary>
    public static int CountMissingUpgrades(SimulatedPlayer life) =>
        life.Player.GetLinkedCity(life.Settings).buildingsData.Where(static building => building.buildingType != BuildingType.DECORATION)
            .Sum(building => building.GetBuildingData()!.settingsBuildingPath!.Data.buildingsData.Count(level =>
                level.level > building.level + (building.endDateTime is null ? 0 : 1)
                && new PlayerStatusData { level = FinishedLevel }.CheckRequirements(level.requirementsData, life.Player.City)));

    static IEnumerable<BuildingSaveData> GetIdle(SimulatedPlayer life) => life.Player.GetLinkedCity(life.Settings).buildingsData
        .Where(static building => building is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null });

    /// <summary>Buys minor levels for buildings at their highest level, but only if no upgrade is possible.</summary>
    static bool BuyMinorLevelsOnly(SimulatedPlayer life) => !GetAvailableUpgrades(life).Any() && GetIdle(life)
        .Where(static building => building.IsMaxLevel() && building.IsDoingMinorLevels()).ToArray().Any(building => BuyMinorLevels(life, building));

    /// <summary>Buys as many minor levels at once as the player can afford.</summary>
    static bool BuyMinorLevels(SimulatedPlayer life, BuildingSaveData building)
    {
        var steps = building.GetBuildingData()!.minorLevel!;
        var target = building.minorLevel;
        while (target < steps.amount && life.CanAfford(steps.GetCumulativeCost(target + 1 - building.minorLevel)))
            target++;
        return target > building.minorLevel && life.TryRequest(EndpointType.PostMinorUpgradeBuilding,
            new MinorUpgradeRequest { playerBuildingId = building.playerBuildingId, targetLevel = target }, TapMinutes);
    }

    static int GetCoins(CostData[] costs) => costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0);

    /// <summary>Returns whether materials are missing, or null if more are missing than the player would pay for with gems.</summary>
    static bool? AreMaterialsMissing(SimulatedPlayer life, CostData[] costs) => life.Player.Wallet.GetAmountMissingMaterials(costs) switch
    {
        0 => false,
        <= MaxBoughtMaterials when life.Player.Wallet.hc >= life.Player.Wallet.GetMissingMaterialsPrice(life.Settings.Economy, costs) => true,
        _ => null,
    };

    static PaidBuildingRequest CreatePaidRequest(BuildingSaveData building, bool withGems) =>
        new() { playerBuildingId = building.playerBuildingId, boughtHC = withGems };

    static BuildingRequest CreateRequest(BuildingSaveData building) => new() { playerBuildingId = building.playerBuildingId };
}
