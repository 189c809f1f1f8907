namespace Bench;

/// <summary>How a simulated player develops the city: repairs, builds and upgrades what is affordable.</summary>
static class CitySteps
{
    public const string Repair = "repair", Income = "income", OwnBuilding = "building of his own";

    /// <summary>Minutes that a change in the city takes, and minutes for a single tap.</summary>
    const double Change = 0.4, Tap = 0.1;

    /// <summary>The most missing materials that the player pays for with gems.</summary>
    const int Few = 12;

    const int FinishedLevel = 40;

    public static IEnumerable<LifeStep> Steps =>
    [
        new(10, Finish),
        new(20, Collect),
        new(30, Mend),
        new(40, Build),
        new(50, Raise),
        new(52, BuyLot),
        new(59, Perfect),
    ];

    static bool Finish(Life life)
    {
        foreach (var building in life.Player.LinkCity(life.Settings).buildingsData.Where(building => building.endDateTime <= life.Now && (building.cityBuildingStatus == BuildingStatus.BUILDING || building.buildingType != BuildingType.STATUE_SQUARE)).ToArray())
        {
            var (isNew, data) = (building.cityBuildingStatus == BuildingStatus.BUILDING, building.GetBuildingData()!);
            if ((isNew ? GetMissing(life, data.finalCost) : false) is not { } isShort
                || !life.Try(isNew ? EndpointType.PostCompleteBuilding : EndpointType.PostCompleteUpgradeBuilding, Pay(building, isShort), Tap, $"{data.id} {(isNew ? "opens" : "is raised")}"))
                continue;
            if (building.buildingType is BuildingType.RENT_HOUSE or BuildingType.DECORATION)
                life.Mark(OwnBuilding);
            return true;
        }
        return false;
    }

    static bool Collect(Life life)
    {
        var coins = life.Player.Wallet.sc;
        if (!life.Player.LinkCity(life.Settings).buildingsData.Exists(building => building.CanCollect(life.Now)) || !life.Try(EndpointType.PostBuildingCollectAll, new CollectAllRequest(), Tap))
            return false;
        life.Mark(Income);
        life.Incomes.Add((life.Player.Status.level, life.Player.Wallet.sc - coins));
        return true;
    }

    public static bool Mend(Life life)
    {
        var player = life.Player;
        var next = player.LinkCity(life.Settings).buildingsData
            .Where(building => building.cityBuildingStatus == BuildingStatus.BROKEN && player.Status.CheckRequirements(building.GetBuildingData()!.requirementsData, player.City))
            .MinBy(static building => building.GetBuildingData()!.initialCost[0].price);
        if (next is null || !life.CanSpare(next.GetBuildingData()!.initialCost) || !life.Try(EndpointType.PostRepairBuilding, Name(next), Change, $"repairs {next.buildingConfigId}"))
            return false;
        life.Mark(Repair);
        return true;
    }

    static bool Build(Life life) => life.Player.City.GetFreeLotView() is { } lot && life.Settings.Get<DatabaseBuildingsScriptable>().Containers.Select(static path => path.Data)
        .Where(path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE && life.CanSpare(path.buildingsData[0].initialCost))
        .OrderByDescending(static path => path.buildingType)
        .Any(path => life.Try(EndpointType.PostPurchaseBuilding, new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = lot }, Change, $"builds {path.buildingsData[0].id}"));

    static bool BuyLot(Life life)
    {
        var city = life.Player.City;
        return city.GetFreeLotView() is null && life.Settings.Get<DatabaseLotsScriptable>().Containers.Select(static lot => lot.Data).Where(lot => !city.HasLotSaveData(lot.id) && life.CanSpare(lot.costsData))
            .Any(lot => life.Try(EndpointType.PostUnlockLot, new LotRequest { lotConfigId = lot.id }, Change, $"buys {lot.id}"));
    }

    /// <summary>Upgrades a building. Buildings that a goal asks for come first, then the cheapest. Minor levels that are missing are bought before.</summary>
    static bool Raise(Life life) => GetRaises(life).OrderByDescending(raise => GoalSteps.AsksFor(life, raise.Building)).ThenBy(static raise => PriceOf(raise.Next.finalCost)).ToArray().Any(raise => raise.Building.IsDoingMinorLevels()
        ? Refine(life, raise.Building)
        : life.CanSpare(raise.Next.finalCost) && GetMissing(life, raise.Next.finalCost) is { } isShort && life.Try(EndpointType.PostUpgradeBuilding, Pay(raise.Building, isShort), Change, $"raises {raise.Next.id}"));

    /// <summary>Returns the upgrades that the player's level allows, for buildings that aren't being upgraded already.</summary>
    public static IEnumerable<(BuildingSaveData Building, BuildingData Next)> GetRaises(Life life) => GetIdle(life)
        .Select(static building => (building, next: building.GetBuildingData()?.GetNextLevelBuilding()?.Data!))
        .Where(one => one.next is not null && life.Player.Status.CheckRequirements(one.next.requirementsData, life.Player.City));

    /// <summary>Returns the number of upgrades that the player's buildings still miss, out of those that are available up to level 40.</summary>
    public static int CountLacking(Life life) => life.Player.LinkCity(life.Settings).buildingsData.Where(static building => building.buildingType != BuildingType.DECORATION)
        .Sum(building => building.GetBuildingData()!.settingsBuildingPath!.Data.buildingsData.Count(level =>
            level.level > building.level + (building.endDateTime is null ? 0 : 1) && new PlayerStatusData { level = FinishedLevel }.CheckRequirements(level.requirementsData, life.Player.City)));

    static IEnumerable<BuildingSaveData> GetIdle(Life life) => life.Player.LinkCity(life.Settings).buildingsData.Where(static building => building is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null });

    /// <summary>Buys minor levels for buildings at their highest level, but only if no upgrade is possible.</summary>
    static bool Perfect(Life life) => !GetRaises(life).Any() && GetIdle(life).Where(static building => building.IsMaxLevel() && building.IsDoingMinorLevels()).ToArray().Any(building => Refine(life, building));

    /// <summary>Buys as many minor levels at once as the player can afford.</summary>
    static bool Refine(Life life, BuildingSaveData building)
    {
        var steps = building.GetBuildingData()!.minorLevel!;
        var target = building.minorLevel;
        while (target < steps.amount && life.CanSpare(steps.GetCumulativeCost(target + 1 - building.minorLevel)))
            target++;
        return target > building.minorLevel && life.Try(EndpointType.PostMinorUpgradeBuilding, new MinorUpgradeRequest { playerBuildingId = building.playerBuildingId, targetLevel = target }, Tap);
    }

    static int PriceOf(CostData[] costs) => costs.Sum(static cost => cost.currencySubType == CurrencyType.SC ? cost.price : 0);

    /// <summary>Returns whether materials are missing, or null if more are missing than the player would pay for with gems.</summary>
    static bool? GetMissing(Life life, CostData[] costs) => life.Player.Wallet.GetAmountMissingMaterials(costs) switch
    {
        0 => false,
        <= Few when life.Player.Wallet.hc >= life.Player.Wallet.GetMissingMaterialsPrice(life.Settings.Economy, costs) => true,
        _ => null,
    };

    static PaidBuildingRequest Pay(BuildingSaveData building, bool withGems) => new() { playerBuildingId = building.playerBuildingId, boughtHC = withGems };

    static BuildingRequest Name(BuildingSaveData building) => new() { playerBuildingId = building.playerBuildingId };
}
