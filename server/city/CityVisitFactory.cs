namespace Vantor.Server;

/// <summary>Creates the cities that a player can visit. The city of a made-up player is calculated from the date: it keeps its buildings, and slowly gets
/// more of them and higher levels.</summary>
public sealed class CityVisitFactory(Settings settings)
{
    /// <summary>How many buildings of one kind, such as a certain rent house, a made-up player has at most.</summary>
    const int MaxBuildingsPerKind = 3;

    /// <summary>Each building of a made-up player fits a random progress. The highest and lowest possible progress differ by this many player levels.</summary>
    const int BuildingProgressRange = 3;

    /// <summary>By how many player levels a building of a made-up player can be more advanced than its lot.</summary>
    const int MaxLevelsAboveLot = 3;

    /// <summary>Builders that add the objects of other features: statues, parked vehicles and skins.</summary>
    static readonly Lazy<ICityVisitBuilder[]> featureObjectBuilders = new(ImplementationFinder.CreateAll<ICityVisitBuilder>);

    DatabaseBuildingsScriptable Buildings => settings.Get<DatabaseBuildingsScriptable>();
    IEnumerable<LotData> AllLots => settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static container => container.Data);

    /// <summary>Returns a player's city as a visitor sees it; null if no player has this id.</summary>
    public VisitCityData? CreateVisit(Player visitor, string cityOwnerId, DateTime now)
    {
        var bot = settings.Bots.FindBot(cityOwnerId);
        if (bot is not null)
            return CreateVisit(bot, now);

        var profile = visitor.SharedRecords.Find<PlayerProfileRecord>(cityOwnerId);
        if (profile is null)
            return null;

        var cityOwner = visitor.ReadOtherPlayer(cityOwnerId);
        if (cityOwner is null)
            return null;

        var visit = CreateVisitData(cityOwnerId, profile, cityOwner.GetCityWithSettings(settings));
        foreach (var builder in featureObjectBuilders.Value)
            builder.AddToVisitedCity(visit, cityOwner);
        return visit;
    }

    /// <summary>Returns the city of a made-up player. It begins like the city of a new player, and has the buildings and levels that fit the made-up player's
    /// progress.</summary>
    public VisitCityData CreateVisit(BotPlayer bot, DateTime now)
    {
        var newPlayerCity = settings.ReadNewPlayerState().playerCity;
        var visit = CreateVisitData(bot.Id, bot.GetProfile(now), newPlayerCity);
        DevelopCity(visit.playerCity, bot, now);
        foreach (var builder in featureObjectBuilders.Value)
            builder.AddToVisitedCity(visit, bot, settings, now);
        return visit;
    }

    /// <summary>Adds lots and buildings to the city of a made-up player, and raises the levels of the buildings.</summary>
    void DevelopCity(PlayerCityData city, BotPlayer bot, DateTime now)
    {
        var progress = bot.GetLevelWithProgress(now);
        foreach (var building in city.buildingsData)
        {
            var buildingKind = Buildings.GetBuildingPathById(building.buildingConfigId)!.Data;
            RaiseBuildingLevel(building, buildingKind, highestProgress: progress, bot, now);
        }

        AddLots(city, progress);
        AddBuildings(city, progress, bot, now);
        foreach (var building in city.buildingsData)
        {
            building.playerBuildingId = $"{bot.Id}_{building.lotConfigId}";
            Buildings.LinkBuildingToSettings(building);
        }
    }

    static VisitCityData CreateVisitData(string playerId, PlayerProfileRecord profile, PlayerCityData city) => new()
    {
        playerId = playerId,
        username = profile.username,
        avatarIndex = profile.avatarIndex,
        networth = profile.networth.GetTotalNetWorth(),
        playerCity = city,
    };

    /// <summary>Returns the player level that a level of a building requires; 1 if it requires none.</summary>
    static int GetRequiredPlayerLevel(BuildingData buildingLevel)
    {
        var requirement = buildingLevel.requirementsData.FirstOrDefault(static one => one.GetRequirementSubType() == RequirementsType.LEVEL);
        return requirement?.GetIntValue() ?? 1;
    }

    /// <summary>Returns the player level that a lot requires; 1 if it requires none.</summary>
    static int GetRequiredPlayerLevel(LotData lot) => lot.requirementsData.Select(static one => one.GetIntValue()).DefaultIfEmpty(1).Max();

    /// <summary>Raises a building of a made-up player to the level that fits a random progress. If the progress is too low, the building stays as it
    /// is.</summary>
    /// <param name="highestProgress">The highest possible progress: a player level, whose fractional part is the progress towards the next level.</param>
    static void RaiseBuildingLevel(BuildingSaveData building, BuildingPathData buildingKind, double highestProgress, BotPlayer bot, DateTime now)
    {
        var random = bot.GetRandom($"{building.lotConfigId} {buildingKind.id}");
        var progress = highestProgress - BuildingProgressRange * random.NextDouble();
        var reachedLevel = buildingKind.buildingsData.LastOrDefault(level => GetRequiredPlayerLevel(level) <= progress);
        if (reachedLevel is null)
            return;

        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.level = reachedLevel.level;
        building.minorLevel = DrawMinorLevel(reachedLevel, random, bot.GetYearsSinceFirstDay(now));
    }

    /// <summary>Chooses how many of its minor levels, the small upgrades within a level, a building has. At first, at least half of them are missing. Over the
    /// years, the building gets most of them.</summary>
    static int DrawMinorLevel(BuildingData level, Random random, double years)
    {
        var initiallyMissingPart = 1 - random.NextDouble() / 2;
        var missingPart = initiallyMissingPart * Math.Exp(-years / 2);
        return (int)(level.GetLastMinorLevel() * (1 - missingPart));
    }

    /// <summary>Adds the lots that fit the progress of a made-up player.</summary>
    void AddLots(PlayerCityData city, double progress)
    {
        foreach (var lot in AllLots)
            if (!city.HasLotSaveData(lot.id) && GetRequiredPlayerLevel(lot) <= progress)
                city.AddNewLotSaveData(new() { lotConfigId = lot.id, lotStatus = LotStatus.NORMAL });
    }

    /// <summary>Adds buildings on the free lots of a made-up player; some lots stay empty.</summary>
    void AddBuildings(PlayerCityData city, double progress, BotPlayer bot, DateTime now)
    {
        foreach (var (lot, kind) in PlanBuildings(city, bot))
        {
            var isUnlocked = GetRequiredPlayerLevel(kind.buildingsData[0]) <= progress;
            if (!isUnlocked || !city.HasLotSaveData(lot.id))
                continue;

            // the lowest possible progress is the player's own, because the building must reach at least its first level
            var building = new BuildingSaveData { buildingConfigId = kind.id, buildingType = kind.buildingType, lotConfigId = lot.id };
            RaiseBuildingLevel(building, kind, highestProgress: progress + BuildingProgressRange, bot, now);
            city.AddNewBuildingSaveData(building);
        }
    }

    /// <summary>Chooses the buildings for all lots that aren't in use. This includes lots that the player doesn't own yet, so that the buildings stay the same
    /// when the player gets more lots.</summary>
    List<(LotData Lot, BuildingPathData Kind)> PlanBuildings(PlayerCityData city, BotPlayer bot)
    {
        var buildingKinds = Buildings.RecordContainers.Select(static container => container.Data)
            .Where(static kind => kind.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE).ToArray();
        var plannedBuildings = new List<(LotData Lot, BuildingPathData Kind)>();
        foreach (var lot in AllLots)
        {
            if (city.CheckLotIsInUse(lot.id))
                continue;

            // if there are already enough buildings of this kind, the lot stays empty
            var kind = ChooseBuildingKind(buildingKinds, lot, bot);
            var plannedCount = plannedBuildings.Count(planned => planned.Kind.id == kind.id);
            if (plannedCount < MaxBuildingsPerKind)
                plannedBuildings.Add((lot, kind));
        }

        return plannedBuildings;
    }

    /// <summary>Chooses a random kind of building for a lot. Its required player level can't be far above that of the lot.</summary>
    static BuildingPathData ChooseBuildingKind(BuildingPathData[] buildingKinds, LotData lot, BotPlayer bot)
    {
        var highestLevel = GetRequiredPlayerLevel(lot) + MaxLevelsAboveLot;
        var suitableKinds = Array.FindAll(buildingKinds, kind => GetRequiredPlayerLevel(kind.buildingsData[0]) <= highestLevel);
        return bot.GetRandom(lot.id).Pick(suitableKinds);
    }
}
