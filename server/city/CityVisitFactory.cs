namespace Vantor.Server;

/// <summary>Creates the cities that a player can visit. The city of a made-up player is calculated from the date: it keeps its buildings, and slowly gets
/// more of them and higher levels.</summary>
public sealed class CityVisitFactory(Settings settings)
{
    /// <summary>How many buildings of one type a made-up player has at most.</summary>
    const int MaxBuildingsPerType = 3;

    static readonly Lazy<ICityVisitBuilder[]> visitBuilders = new(ImplementationFinder.CreateAll<ICityVisitBuilder>);

    DatabaseBuildingsScriptable Buildings => settings.Get<DatabaseBuildingsScriptable>();

    /// <summary>Returns a player's city as a visitor sees it; null if no player has this id.</summary>
    public VisitCityData? CreateVisit(Player visitor, string cityOwnerId, DateTime now)
    {
        if (settings.Bots.FindBot(cityOwnerId) is { } bot)
            return CreateVisit(bot, now);
        if (visitor.SharedRecords.Find<PlayerProfileRecord>(cityOwnerId) is not { } profile || visitor.ReadOtherPlayer(cityOwnerId) is not { } other)
            return null;

        var visit = CreateVisitData(cityOwnerId, profile, other.AssignSettingsToCity(settings));
        foreach (var builder in visitBuilders.Value)
            builder.AddToVisitedCity(visit, other);
        return visit;
    }

    public VisitCityData CreateVisit(BotPlayer cityOwner, DateTime now)
    {
        var visit = CreateVisitData(cityOwner.Id, cityOwner.GetProfile(now), settings.ReadNewPlayerState().playerCity);
        var city = visit.playerCity;
        var progress = cityOwner.GetLevelWithProgress(now);
        foreach (var building in city.buildingsData)
            RaiseBuildingLevel(building, Buildings.GetBuildingPathById(building.buildingConfigId)!.Data, progress, cityOwner, now);
        AddLotsAndBuildings(city, progress, cityOwner, now);
        foreach (var building in city.buildingsData)
            building.playerBuildingId = $"{cityOwner.Id}_{building.lotConfigId}";
        foreach (var builder in visitBuilders.Value)
            builder.AddToVisitedCity(visit, cityOwner, settings, now);
        city.buildingsData.ForEach(Buildings.LinkBuildingToSettings);
        return visit;
    }

    static VisitCityData CreateVisitData(string playerId, PlayerProfileRecord profile, PlayerCityData city) => new()
    {
        playerId = playerId,
        username = profile.username,
        avatarIndex = profile.avatarIndex,
        networth = profile.networth.GetTotalNetWorth(),
        playerCity = city,
    };

    static int GetRequiredPlayerLevel(BuildingData level) =>
        level.requirementsData.FirstOrDefault(static one => one.GetRequirementSubType() == RequirementsType.LEVEL)?.GetIntValue() ?? 1;

    /// <summary>Raises a building of a made-up player to a level that fits the player's progress.
    /// A random part of the progress is ignored, so that the buildings have different levels.</summary>
    static void RaiseBuildingLevel(BuildingSaveData building, BuildingPathData path, double progress, BotPlayer bot, DateTime now)
    {
        var random = bot.GetRandom($"{building.lotConfigId} {path.id}");
        var delayedProgress = progress - 3 * random.NextDouble();
        var reachedLevels = path.buildingsData.Where(data => GetRequiredPlayerLevel(data) <= delayedProgress).ToArray();
        if (reachedLevels.Length == 0)
            return;

        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.level = reachedLevels[^1].level;

        // the building lacks a random fraction of its minor levels, which are the small upgrades within a level; this fraction gets smaller over the years
        var missingPart = (1 - random.NextDouble() / 2) * Math.Exp(-bot.GetYearsSinceFirstDay(now) / 2);
        building.minorLevel = (int)((reachedLevels[^1].minorLevel?.amount ?? 0) * (1 - missingPart));
    }

    /// <summary>Adds lots and buildings that fit the owner's progress; some lots stay empty. The choice for each lot has its own random numbers, so that a
    /// new lot doesn't change the others.</summary>
    void AddLotsAndBuildings(PlayerCityData city, double progress, BotPlayer bot, DateTime now)
    {
        var buildingPaths = Buildings.RecordContainers.Select(static path => path.Data)
            .Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE).ToArray();
        var countByPath = new Dictionary<string, int>();
        foreach (var lot in settings.Get<DatabaseLotsScriptable>().RecordContainers)
        {
            var requiredLevel = lot.Data.requirementsData.Select(static one => one.GetIntValue()).DefaultIfEmpty(1).Max();
            if (!city.HasLotSaveData(lot.Data.id) && requiredLevel <= progress)
                city.AddNewLotSaveData(new() { lotConfigId = lot.Data.id, lotStatus = LotStatus.NORMAL });
            if (city.CheckLotIsInUse(lot.Data.id))
                continue;
            var random = bot.GetRandom(lot.Data.id);

            // chooses from the buildings whose required player level is at most 3 above that of the lot
            var path = random.Pick(Array.FindAll(buildingPaths, candidate => GetRequiredPlayerLevel(candidate.buildingsData[0]) <= requiredLevel + 3));
            var count = countByPath.GetValueOrDefault(path.id);
            countByPath[path.id] = count + 1;
            if (count >= MaxBuildingsPerType || !city.HasLotSaveData(lot.Data.id) || GetRequiredPlayerLevel(path.buildingsData[0]) > progress)
                continue;
            var building = new BuildingSaveData { buildingConfigId = path.id, buildingType = path.buildingType, lotConfigId = lot.Data.id };
            RaiseBuildingLevel(building, path, progress + 3, bot, now);
            city.AddNewBuildingSaveData(building);
        }
    }
}
