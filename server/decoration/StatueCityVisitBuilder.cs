namespace Vantor.Server;

/// <summary>Adds statues and monuments to the cities that a player visits.</summary>
public sealed class StatueCityVisitBuilder : ICityVisitBuilder
{
    const int MinLevelForMonuments = 20;

    public void AddToVisitedCity(VisitCityData visit, Player cityOwner) => visit.collections = cityOwner.Get<CollectionsRecord>().collections;

    public void AddToVisitedCity(VisitCityData visit, BotPlayer cityOwner, Settings settings, DateTime now)
    {
        var level = cityOwner.GetLevel(now);
        var city = visit.playerCity;
        var statues = settings.Get<DatabaseStatueBuildingsScriptable>().GetSquareStatues().ToArray();
        cityOwner.GetRandom("statues").Shuffle(statues);
        var squares = city.buildingsData.Where(static building =>
            building is { buildingType: BuildingType.STATUE_SQUARE, cityBuildingStatus: BuildingStatus.NORMAL });
        foreach (var (square, statue) in squares.Zip(statues))
        {
            var timesCompleted = Math.Min((int)StatuesLevel.LENGTH, 1 + level / 12);
            city.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = statue.Data.id, level = timesCompleted });
            visit.collections.Add(new() { collectionId = statue.Data.id, timesCompleted = timesCompleted });
        }
        foreach (var monument in city.statuesData)
        {
            monument.playerBuildingId = $"{visit.playerId}_{monument.statueConfigId}";
            if (level < MinLevelForMonuments)
                continue;
            monument.cityBuildingStatus = BuildingStatus.NORMAL;
            visit.collections.Add(new() { collectionId = monument.statueConfigId, timesCompleted = 1 });
        }
    }
}
