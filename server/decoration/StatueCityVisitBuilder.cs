namespace Vantor.Server;

/// <summary>Adds statues and monuments to the cities that a player visits.</summary>
public sealed class StatueCityVisitBuilder : ICityVisitBuilder
{
    const int MinLevelForMonuments = 20;

    /// <summary>The number of player levels after which a made-up player has completed each collection once more.</summary>
    const int LevelsPerCompletion = 12;

    public void AddToVisitedCity(VisitCityData visit, Player cityOwner) => visit.collections = cityOwner.Get<CollectionsRecord>().collections;

    public void AddToVisitedCity(VisitCityData visit, BotPlayer cityOwner, Settings settings, DateTime now)
    {
        PlaceStatues(visit, cityOwner, settings, now);

        var hasMonuments = cityOwner.GetLevel(now) >= MinLevelForMonuments;
        foreach (var monument in visit.playerCity.statuesData)
        {
            monument.playerBuildingId = $"{visit.playerId}_{monument.statueConfigId}";
            if (hasMonuments)
            {
                monument.cityBuildingStatus = BuildingStatus.NORMAL;

                // a monument has the same id as its collection
                visit.collections.Add(new() { collectionId = monument.statueConfigId, timesCompleted = 1 });
            }
        }
    }

    /// <summary>Places a random statue on each finished statue square. Players of higher levels have statues of a better metal.</summary>
    static void PlaceStatues(VisitCityData visit, BotPlayer cityOwner, Settings settings, DateTime now)
    {
        var statues = settings.Get<DatabaseStatueBuildingsScriptable>().GetSquareStatues().ToArray();
        cityOwner.GetRandom("statues").Shuffle(statues);

        var statueLevel = GetStatueLevel(cityOwner.GetLevel(now));
        var city = visit.playerCity;
        var finishedSquares = city.buildingsData.Where(static building =>
            building is { buildingType: BuildingType.STATUE_SQUARE, cityBuildingStatus: BuildingStatus.NORMAL });
        foreach (var (square, statue) in finishedSquares.Zip(statues))
        {
            city.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = statue.Data.id, level = statueLevel });
            visit.collections.Add(new() { collectionId = statue.Data.id, timesCompleted = statueLevel });
        }
    }

    /// <summary>Returns the level of a made-up player's statues. It says how often the player has completed their collections.</summary>
    static int GetStatueLevel(int playerLevel) => Math.Min((int)StatuesLevel.LENGTH, 1 + playerLevel / LevelsPerCompletion);
}
