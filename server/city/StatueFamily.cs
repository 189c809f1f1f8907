namespace Vantor.Server;

/// <summary>Handles requests under "statue/": statues of completed collections, which stand on squares or as monuments.</summary>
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

    /// <summary>Puts a statue on a square, where it replaces the current one. Removes it from the square where it stood before. The income timer continues if
    /// both statues are of the same metal.</summary>
    ResponsePostAddSquareStatueBuilding Add(Player player, PlaceStatueRequest request, DateTime now)
    {
        var (city, square) = Find(player, request);
        if (city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId)?.statueConfigId != request.statueConfigId)
        {
            var statue = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(request.statueConfigId)?.Data ?? throw Refusal.NotFound("There is no such statue");
            square.CheckWorks();
            Refusal.Unless(statue.statueType is CollectionType.NORMAL or CollectionType.SPECIAL, "This statue stands in the park");
            Refusal.Unless(GetLevel(player, statue.id) > 0, "Its collection isn't complete");

            if (city.GetSquareAppliedStatue(statue.id) is { } before)
                TakeDown(player, city.GetBuildingSaveData(before.placementBuildingId)!, now);
            var placed = new SquareStatueSaveData
            {
                placementBuildingId = square.playerBuildingId,
                statueConfigId = statue.id,
                level = GetLevel(player, statue.id),
                settingsStatueBuildingScriptable = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(statue.id),
            };
            Earn(player, square, now);
            // the timer continues only for the same metal: otherwise a golden statue could be moved from square to square and earn on all of them
            var end = city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId)?.GetStatueLevel() == placed.GetStatueLevel() ? square.endDateTime : null;
            TakeDown(player, square, now);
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
            TakeDown(player, square, now);
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    /// <summary>Upgrades the statue to the next metal, if its collection has been completed often enough.</summary>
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
        Refusal.Unless(Earn(player, square, now), "There is nothing to collect yet");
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

    /// <summary>Adds the statue's income to the player's net worth and restarts the timer. Returns false if there is nothing to collect yet.</summary>
    bool Earn(Player player, BuildingSaveData square, DateTime now)
    {
        if (!square.CheckEndDateTime(now) || player.City.GetSquareStatueBuildingByPlacementId(square.playerBuildingId) is not { } statue)
            return false;
        player.Status.statueSquareNetWorth += statue.GetCurrentNWToCollect(Square, square, now);
        square.endDateTime = now.AddMinutes(Square.timeToGenerateMins);
        player.CountNetWorth(settings);
        return true;
    }

    /// <summary>Removes the statue from the square, after adding its income to the player's net worth.</summary>
    void TakeDown(Player player, BuildingSaveData square, DateTime now)
    {
        Earn(player, square, now);
        player.City.RemoveSquareStatueBuilding(square.playerBuildingId);
        square.endDateTime = null;
    }

    /// <summary>Returns the statue's level: one for each completion of its collection, up to gold.</summary>
    static int GetLevel(Player player, string collectionId) => Math.Min((int)StatuesLevel.LENGTH, player.Get<PlayerCollections>().GetTimesCompleted(collectionId));
}
