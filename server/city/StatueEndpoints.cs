namespace Vantor.Server;

/// <summary>Handles requests under "statue/". For a completed collection, the player gets a statue to place on a square. The monument of a Big 5 collection
/// has a fixed place in the city, and is completed there.</summary>
public sealed class StatueEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public StatueEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<PlaceStatueRequest>(EndpointType.PostAddSquareStatueBuilding, PlaceStatue);
        MapPost<RequestWithStatueSquareId>(EndpointType.PostRemoveSquareStatueBuilding, TakeStatueAway);
        MapPost<RequestWithStatueSquareId>(EndpointType.PostUpgradeSquareStatueBuilding, UpgradeStatue);
        MapPost<RequestWithStatueSquareId>(EndpointType.PostCollectSquareStatueBuilding, CollectStatueIncome);
        MapPost<RequestWithBuildingId>(EndpointType.PosRepairStatueBuilding, RepairStatue);
    }

    SettingsSquareStatueData SquareSettings => settings.Get<SettingsSquareStatueScriptable>().Data;

    /// <summary>Places a statue on a square, and removes the statue that stood there before. If the new statue already stands on another square, it is
    /// moved.</summary>
    ResponsePostAddSquareStatueBuilding PlaceStatue(Player player, PlaceStatueRequest request, DateTime now)
    {
        var (city, square) = GetCityAndSquare(player, request);
        if (city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId)?.statueConfigId != request.statueConfigId)
        {
            var statue = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(request.statueConfigId)?.Data
                ?? throw ApiException.NotFound("There is no such statue");
            square.ThrowUnlessUsable();
            ApiException.ThrowUnless(statue.statueType is CollectionType.NORMAL or CollectionType.SPECIAL, "This statue stands in the park");
            ApiException.ThrowUnless(GetStatueLevel(player, statue.id) > 0, "Its collection isn't complete");

            if (city.GetSquareAppliedStatue(statue.id) is { } oldPlace)
                RemoveStatue(player, city.GetBuildingSaveData(oldPlace.placementBuildingId)!, now);
            var newStatue = new SquareStatueSaveData
            {
                placementBuildingId = square.playerBuildingId,
                statueConfigId = statue.id,
                level = GetStatueLevel(player, statue.id),
                settingsStatueBuildingScriptable = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(statue.id),
            };
            CollectIncome(player, square, now);

            // continues the income timer only for a statue of the same metal; otherwise, a golden statue could be moved from square to square and earn income
            // on all of them
            var end = city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId)?.GetStatueLevel() == newStatue.GetStatueLevel()
                ? square.endDateTime : null;
            RemoveStatue(player, square, now);
            city.statueSquareData.Add(newStatue);
            square.endDateTime = end ?? now.AddMinutes(SquareSettings.timeToGenerateMins);
            player.ReportEvent(new StatuePlacedEvent(statue.id));
        }

        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    ResponsePostRemoveSquareStatueBuilding TakeStatueAway(Player player, RequestWithStatueSquareId request, DateTime now)
    {
        var (city, square) = GetCityAndSquare(player, request);
        if (city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId) is not null)
            RemoveStatue(player, square, now);
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    /// <summary>Upgrades the statue to the next metal, if its collection has been completed often enough.</summary>
    ResponsePostUpgradeStatue UpgradeStatue(Player player, RequestWithStatueSquareId request, DateTime now)
    {
        var (city, square) = GetCityAndSquare(player, request);
        var statue = city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId) ?? throw ApiException.Conflict("The square is empty");
        if (statue.level < GetStatueLevel(player, statue.statueConfigId))
            statue.level++;
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    ResponsePostCollectSquareStatueBuilding CollectStatueIncome(Player player, RequestWithStatueSquareId request, DateTime now)
    {
        var (city, square) = GetCityAndSquare(player, request);
        ApiException.ThrowUnless(CollectIncome(player, square, now), "There is nothing to collect yet");
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    ResponsePostRepairStatue RepairStatue(Player player, RequestWithBuildingId request, DateTime now)
    {
        var statue = player.City.statuesData.Find(one => one.playerBuildingId == request.playerBuildingId)
            ?? throw ApiException.NotFound("The player has no such monument");
        if (statue.cityBuildingStatus == BuildingStatus.BROKEN)
        {
            ApiException.ThrowUnless(GetStatueLevel(player, statue.statueConfigId) > 0, "Its collection isn't complete");
            (statue.cityBuildingStatus, statue.level) = (BuildingStatus.NORMAL, GetStatueLevel(player, statue.statueConfigId));
        }

        return new() { statueData = statue };
    }

    (PlayerCityData City, BuildingSaveData Square) GetCityAndSquare(Player player, RequestWithStatueSquareId request)
    {
        var city = player.AssignSettingsToCity(settings);
        var square = city.GetBuildingSaveData(request.placementBuildingId);
        return (city, square is { buildingType: BuildingType.STATUE_SQUARE } ? square : throw ApiException.NotFound("The player has no such square"));
    }

    /// <summary>Adds the statue's income to the player's net worth and restarts the timer. Returns false if there is nothing to collect yet.</summary>
    bool CollectIncome(Player player, BuildingSaveData square, DateTime now)
    {
        if (!square.CheckEndDateTime(now) || player.City.GetSquareStatueBuildingByPlacementId(square.playerBuildingId) is not { } statue)
            return false;

        player.Status.statueSquareNetWorth += statue.GetCurrentNWToCollect(SquareSettings, square, now);
        square.endDateTime = now.AddMinutes(SquareSettings.timeToGenerateMins);
        player.UpdateNetWorth(settings);
        return true;
    }

    /// <summary>Removes the statue from the square, after adding its income to the player's net worth.</summary>
    void RemoveStatue(Player player, BuildingSaveData square, DateTime now)
    {
        CollectIncome(player, square, now);
        player.City.RemoveSquareStatueBuilding(square.playerBuildingId);
        square.endDateTime = null;
    }

    /// <summary>Returns the statue's level: how often the player has completed its collection, but at most 3 (gold).</summary>
    static int GetStatueLevel(Player player, string collectionId) =>
        Math.Min((int)StatuesLevel.LENGTH, player.Get<CollectionsRecord>().GetTimesCompleted(collectionId));
}
