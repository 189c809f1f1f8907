namespace Bench;

/// <summary>What a new player does in his city: he mends, builds and raises what he can pay.</summary>
static class CitySteps
{
    public const string Repair = "repair", Income = "income", OwnBuilding = "building of his own";

    /// <summary>Minutes that a change in the city takes him, and a single tap.</summary>
    const double Change = 0.4, Tap = 0.1;

    public static IEnumerable<HourStep> Steps =>
    [
        new(10, Finish),
        new(20, Collect),
        new(30, Mend),
        new(40, Build),
        new(50, Raise),
    ];

    static bool Finish(FirstHour hour)
    {
        foreach (var building in hour.Player.City.buildingsData.Where(building => building.endDateTime <= hour.Now).ToArray())
        {
            var isNew = building.cityBuildingStatus == BuildingStatus.BUILDING;
            if (!hour.Try(isNew ? EndpointType.PostCompleteBuilding : EndpointType.PostCompleteUpgradeBuilding, Name(building), Tap, $"{building.GetBuildingData()!.id} {(isNew ? "opens" : "is raised")}"))
                continue;
            if (building.buildingType is BuildingType.RENT_HOUSE or BuildingType.DECORATION)
                hour.Mark(OwnBuilding);
            return true;
        }
        return false;
    }

    static bool Collect(FirstHour hour)
    {
        foreach (var building in hour.Player.City.buildingsData.Where(building => building.CanCollect(hour.Now)))
            if (hour.Try(EndpointType.PostCollectBuilding, Name(building), Tap))
            {
                hour.Mark(Income);
                return true;
            }
        return false;
    }

    static bool Mend(FirstHour hour)
    {
        var player = hour.Player;
        var next = player.LinkCity(hour.Settings).buildingsData
            .Where(building => building.cityBuildingStatus == BuildingStatus.BROKEN && player.Status.CheckRequirements(building.GetBuildingData()!.requirementsData, player.City))
            .MinBy(static building => building.GetBuildingData()!.initialCost[0].price);
        if (next is null || player.Wallet.sc - next.GetBuildingData()!.initialCost[0].price < FirstHour.SmallestBid || !hour.Try(EndpointType.PostRepairBuilding, Name(next), Change, $"repairs {next.buildingConfigId}"))
            return false;
        hour.Mark(Repair);
        return true;
    }

    static bool Build(FirstHour hour)
    {
        var city = hour.Player.City;
        if (city.GetFreeLotView() is { } lot)
            return hour.Settings.Get<DatabaseBuildingsScriptable>().Containers.Select(static path => path.Data)
                .Where(path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE && hour.CanSpare(path.buildingsData[0].initialCost))
                .OrderByDescending(static path => path.buildingType)
                .Any(path => hour.Try(EndpointType.PostPurchaseBuilding, new CreateBuildingRequest { buildingConfigId = path.id, lotConfigId = lot }, Change, $"builds {path.buildingsData[0].id}"));
        return hour.Settings.Get<DatabaseLotsScriptable>().Containers.Select(static lot => lot.Data).Where(lot => !city.HasLotSaveData(lot.id) && hour.CanSpare(lot.costsData))
            .Any(lot => hour.Try(EndpointType.PostUnlockLot, new LotRequest { lotConfigId = lot.id }, Change, $"buys {lot.id}"));
    }

    static bool Raise(FirstHour hour) => hour.Player.City.buildingsData.Where(static building => building is { cityBuildingStatus: BuildingStatus.NORMAL, endDateTime: null }).ToArray().Any(building =>
    {
        var data = building.GetBuildingData();
        return building.IsDoingMinorLevels()
            ? hour.CanSpare(data!.minorLevel!.costData) && hour.Try(EndpointType.PostMinorUpgradeBuilding, new MinorUpgradeRequest { playerBuildingId = building.playerBuildingId, targetLevel = building.minorLevel + 1 }, Tap)
            : data?.GetNextLevelBuilding() is { } next && hour.CanSpare(next.Data.finalCost) && hour.Try(EndpointType.PostUpgradeBuilding, Name(building), Change, $"raises {next.Data.id}");
    });

    static BuildingRequest Name(BuildingSaveData building) => new() { playerBuildingId = building.playerBuildingId };
}
