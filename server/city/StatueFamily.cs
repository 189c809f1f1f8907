namespace Vantor.Server;

/// <summary>"statue/": statues of completed collections, on squares and as monuments.</summary>
public sealed class StatueFamily : Family
{
    readonly Settings settings;

    public StatueFamily(Settings settings)
    {
        this.settings = settings;
        Post<PlaceStatueRequest>(EndpointType.PostAddSquareStatueBuilding, Add);
        Post<SquareRequest>(EndpointType.PostRemoveSquareStatueBuilding, Remove);
        Post<SquareRequest>(EndpointType.PostUpgradeSquareStatueBuilding, Upgrade);
        Post<SquareRequest>(EndpointType.PostCollectSquareStatueBuilding, Collect);
        Post<BuildingRequest>(EndpointType.PosRepairStatueBuilding, Repair);
    }

    SettingsSquareStatueData Square => settings.Get<SettingsSquareStatueScriptable>().Data;

    /// <summary>Puts a statue on a square; it leaves the one on which it stood, and replaces what stands there. The time that runs goes on for one of the same metal.</summary>
    ResponsePostAddSquareStatueBuilding Add(Player player, PlaceStatueRequest request, DateTime now)
    {
        var (city, square) = Find(player, request);
        if (city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId)?.statueConfigId != request.statueConfigId)
        {
            var statue = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(request.statueConfigId)?.Data ?? throw Refusal.NotFound("There is no such statue");
            Refusal.Unless(square.cityBuildingStatus == BuildingStatus.NORMAL, "The square must be repaired first");
            Refusal.Unless(statue.statueType is CollectionType.NORMAL or CollectionType.SPECIAL, "This statue stands in the park");
            Refusal.Unless(GetLevel(player, statue.id) > 0, "Its collection isn't complete");

            if (city.GetSquareAppliedStatue(statue.id) is { } before)
                TakeDown(city, before.placementBuildingId);
            var placed = new SquareStatueSaveData
            {
                placementBuildingId = square.playerBuildingId,
                statueConfigId = statue.id,
                level = GetLevel(player, statue.id),
                settingsStatueBuildingScriptable = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(statue.id),
            };
            // only for one of the same metal: else a golden one, carried from square to square, would earn on all of them
            var end = city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId)?.GetStatueLevel() == placed.GetStatueLevel() ? square.endDateTime : null;
            TakeDown(city, square.playerBuildingId);
            city.statueSquareData.Add(placed);
            square.endDateTime = end ?? now.AddMinutes(Square.timeToGenerateMins);
            player.Report(new StatuePlaced(statue.id));
        }
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    ResponsePostRemoveSquareStatueBuilding Remove(Player player, SquareRequest request, DateTime now)
    {
        var (city, square) = Find(player, request);
        if (city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId) is not null)
            TakeDown(city, square.playerBuildingId);
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    /// <summary>Casts the statue in the next metal, if its collection has earned that since.</summary>
    ResponsePostUpgradeStatue Upgrade(Player player, SquareRequest request, DateTime now)
    {
        var (city, square) = Find(player, request);
        var statue = city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId) ?? throw Refusal.Forbidden("The square is empty");
        if (statue.level < GetLevel(player, statue.statueConfigId))
            statue.level++;
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    ResponsePostCollectSquareStatueBuilding Collect(Player player, SquareRequest request, DateTime now)
    {
        var (city, square) = Find(player, request);
        var statue = city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId);
        Refusal.Unless(statue is not null && square.CheckCanCollectStatue(now), "There is nothing to collect yet");
        player.Status.statueSquareNetWorth += statue!.GetCurrentNWToCollect(Square, square, now);
        square.endDateTime = now.AddMinutes(Square.timeToGenerateMins);
        player.CountNetWorth(settings);
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    ResponsePostRepairStatue Repair(Player player, BuildingRequest request, DateTime now)
    {
        var statue = player.City.statuesData.Find(one => one.playerBuildingId == request.playerBuildingId) ?? throw Refusal.NotFound("The player has no such monument");
        if (statue.cityBuildingStatus == BuildingStatus.BROKEN)
        {
            Refusal.Unless(GetLevel(player, statue.statueConfigId) > 0, "Its collection isn't complete");
            (statue.cityBuildingStatus, statue.level) = (BuildingStatus.NORMAL, GetLevel(player, statue.statueConfigId));
        }
        return new() { statueData = statue };
    }

    (PlayerCityData City, BuildingSaveData Square) Find(Player player, SquareRequest request)
    {
        var city = player.LinkCity(settings);
        var square = city.GetBuildingSaveData(request.placementBuildingId);
        return (city, square is { buildingType: BuildingType.STATUE_SQUARE } ? square : throw Refusal.NotFound("The player has no such square"));
    }

    static void TakeDown(PlayerCityData city, string placementBuildingId)
    {
        city.RemoveSquareStatueBuilding(placementBuildingId);
        city.GetBuildingSaveData(placementBuildingId)!.endDateTime = null;
    }

    /// <summary>One level for each completion, up to gold.</summary>
    static int GetLevel(Player player, string collectionId) => Math.Min((int)StatuesLevel.LENGTH, player.Get<PlayerCollections>().GetTimesCompleted(collectionId));
}
