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
        MapPost<RequestWithStatueSquareId>(EndpointType.PostRemoveSquareStatueBuilding, RemoveStatue);
        MapPost<RequestWithStatueSquareId>(EndpointType.PostUpgradeSquareStatueBuilding, UpgradeStatue);
        MapPost<RequestWithStatueSquareId>(EndpointType.PostCollectSquareStatueBuilding, CollectIncome);
        MapPost<RequestWithBuildingId>(EndpointType.PosRepairStatueBuilding, CompleteMonument);
    }

    SettingsSquareStatueData SquareSettings => settings.Get<SettingsSquareStatueScriptable>().Data;

    /// <summary>Places a statue on a square, and removes the statue that stood there before. If the new statue already stands on another square, it is
    /// moved.</summary>
    ResponsePostAddSquareStatueBuilding PlaceStatue(Player player, PlaceStatueRequest request, DateTime now)
    {
        var (city, square) = GetCityAndSquare(player, request);
        var previousStatue = city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId);
        var isAlreadyThere = previousStatue?.statueConfigId == request.statueConfigId;
        if (!isAlreadyThere)
        {
            var newStatue = CreateStatue(player, request.statueConfigId, square);
            RemoveFromOtherSquare(player, newStatue.statueConfigId, now);
            var incomeTimeOfPreviousStatue = ClearSquare(player, square, now);

            city.statueSquareData.Add(newStatue);
            square.endDateTime = CanContinueTimer(previousStatue, newStatue) ? incomeTimeOfPreviousStatue : GetNextIncomeTime(now);
            player.ReportEvent(new StatuePlacedEvent(newStatue.statueConfigId));
        }

        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    /// <summary>Takes a statue away from the square where it stands. Does nothing if it isn't on any square.</summary>
    void RemoveFromOtherSquare(Player player, string statueConfigId, DateTime now)
    {
        var statue = player.City.GetSquareAppliedStatue(statueConfigId);
        if (statue is null)
            return;

        var square = player.City.GetBuildingSaveData(statue.placementBuildingId)!;
        ClearSquare(player, square, now);
    }

    /// <summary>Returns whether the new statue continues the timer of the previous one,
    /// instead of starting a new one. This requires the same metal. Otherwise, a
    /// golden statue could be moved from square to square and earn income on all of them.</summary>
    static bool CanContinueTimer(SquareStatueSaveData? previousStatue, SquareStatueSaveData newStatue) =>
        previousStatue is not null && previousStatue.GetStatueLevel() == newStatue.GetStatueLevel();

    /// <summary>Creates a statue for a square. Refuses the request if the player can't place this statue there.</summary>
    SquareStatueSaveData CreateStatue(Player player, string statueConfigId, BuildingSaveData square)
    {
        var statueSettings = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(statueConfigId)
            ?? throw ApiException.NotFound("There is no such statue");
        square.ThrowUnlessUsable();
        ApiException.ThrowUnless(statueSettings.Data.statueType is CollectionType.NORMAL or CollectionType.SPECIAL, "This statue stands in the park");
        var level = GetStatueLevel(player, statueSettings.Data.id);
        ApiException.ThrowUnless(level > 0, "Its collection isn't complete");

        return new()
        {
            placementBuildingId = square.playerBuildingId,
            statueConfigId = statueSettings.Data.id,
            level = level,
            settingsStatueBuildingScriptable = statueSettings,
        };
    }

    /// <summary>Takes the statue away from a square. The player can place it again later.</summary>
    ResponsePostRemoveSquareStatueBuilding RemoveStatue(Player player, RequestWithStatueSquareId request, DateTime now)
    {
        var (city, square) = GetCityAndSquare(player, request);
        if (city.GetSquareStatueBuildingByPlacementId(square.playerBuildingId) is not null)
            ClearSquare(player, square, now);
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

    ResponsePostCollectSquareStatueBuilding CollectIncome(Player player, RequestWithStatueSquareId request, DateTime now)
    {
        var (city, square) = GetCityAndSquare(player, request);
        var hasCollected = TryCollectIncome(player, square, now);
        ApiException.ThrowUnless(hasCollected, "There is nothing to collect yet");
        return new() { statueSquareBuilding = square, statueSquareData = [.. city.statueSquareData] };
    }

    /// <summary>Completes the monument of a Big 5 collection, if the player has completed this collection. If the monument is already complete, changes
    /// nothing.</summary>
    ResponsePostRepairStatue CompleteMonument(Player player, RequestWithBuildingId request, DateTime now)
    {
        var monument = player.City.statuesData.Find(one => one.playerBuildingId == request.playerBuildingId)
            ?? throw ApiException.NotFound("The player has no such monument");
        if (monument.cityBuildingStatus == BuildingStatus.BROKEN)
        {
            var level = GetStatueLevel(player, monument.statueConfigId);
            var isCollectionComplete = level > 0;
            ApiException.ThrowUnless(isCollectionComplete, "Its collection isn't complete");
            monument.cityBuildingStatus = BuildingStatus.NORMAL;
            monument.level = level;
        }

        return new() { statueData = monument };
    }

    /// <summary>Returns the player's city and the requested statue square in it. Refuses the request if the player has no such square.</summary>
    (PlayerCityData City, BuildingSaveData Square) GetCityAndSquare(Player player, RequestWithStatueSquareId request)
    {
        var city = player.GetCityWithSettings(settings);
        var square = city.GetBuildingSaveData(request.placementBuildingId);
        if (square is null || square.buildingType != BuildingType.STATUE_SQUARE)
            throw ApiException.NotFound("The player has no such square");
        return (city, square);
    }

    /// <summary>Adds the income of the square's statue to the player's net worth, and restarts the timer for the next income. Returns false if there is nothing
    /// to collect yet.</summary>
    bool TryCollectIncome(Player player, BuildingSaveData square, DateTime now)
    {
        var statue = player.City.GetSquareStatueBuildingByPlacementId(square.playerBuildingId);
        if (statue is null)
            return false;

        var isTimerOver = square.CheckEndDateTime(now);
        if (!isTimerOver)
            return false;

        player.Status.statueSquareNetWorth += statue.GetCurrentNWToCollect(SquareSettings, square, now);
        square.endDateTime = GetNextIncomeTime(now);
        player.UpdateNetworth(settings);
        return true;
    }

    DateTime GetNextIncomeTime(DateTime now) => now.AddMinutes(SquareSettings.timeToGenerateMins);

    /// <summary>Removes the statue from the square, after adding its income to the player's net worth.</summary>
    /// <returns>The time at which the statue would have earned its next income; null if the square was empty.</returns>
    DateTime? ClearSquare(Player player, BuildingSaveData square, DateTime now)
    {
        TryCollectIncome(player, square, now);
        var nextIncomeTime = square.endDateTime;

        player.City.RemoveSquareStatueBuilding(square.playerBuildingId);
        square.endDateTime = null;
        return nextIncomeTime;
    }

    /// <summary>Returns the statue's level: how often the player has completed its collection, but at most 3 (gold).
    /// A statue has the same id as its collection.</summary>
    static int GetStatueLevel(Player player, string collectionId) =>
        Math.Min((int)StatuesLevel.LENGTH, player.Get<CollectionsRecord>().GetTimesCompleted(collectionId));
}
