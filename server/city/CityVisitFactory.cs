namespace Vantor.Server;

/// <summary>Creates the cities that a player can visit. The city of a made-up player is calculated from the date: it has the same buildings at each visit, and
/// their levels rise slowly.</summary>
public sealed class CityVisitFactory(Settings settings)
{
    /// <summary>How many buildings of one type a made-up player has at most.</summary>
    const int MostOfAKind = 3;

    static readonly Lazy<ICityVisitBuilder[]> appearances = new(Kinds.CreateAll<ICityVisitBuilder>);

    DatabaseBuildingsScriptable Buildings => settings.Get<DatabaseBuildingsScriptable>();

    /// <summary>Returns a player's city as a visitor sees it; null if no player has this id.</summary>
    public VisitCityData? Create(Player guest, string playerId, DateTime now)
    {
        if (settings.Bots.Find(playerId) is { } person)
            return Create(person, now);
        if (guest.SharedRecords.Find<PlayerProfileRecord>(playerId) is not { } card || guest.ReadOtherPlayer(playerId) is not { } other)
            return null;
        var visit = Introduce(playerId, card, other.GetLinkedCity(settings));
        foreach (var one in appearances.Value)
            one.AddTo(visit, other);
        return visit;
    }

    public VisitCityData Create(BotPlayer person, DateTime now)
    {
        var visit = Introduce(person.Id, person.GetProfile(now), settings.ReadNewPlayerState().playerCity);
        var (city, progress) = (visit.playerCity, person.GetExactLevel(now));
        foreach (var building in city.buildingsData)
            Raise(building, Buildings.GetBuildingPathById(building.buildingConfigId)!.Data, progress, person, now);
        Settle(city, progress, person, now);
        foreach (var building in city.buildingsData)
            building.playerBuildingId = $"{person.Id}_{building.lotConfigId}";
        foreach (var one in appearances.Value)
            one.AddTo(visit, person, settings, now);
        city.buildingsData.ForEach(Buildings.AdjustBuildingReference);
        return visit;
    }

    static VisitCityData Introduce(string id, PlayerProfileRecord card, PlayerCityData city) => new()
    {
        playerId = id,
        username = card.username,
        avatarIndex = card.avatarIndex,
        networth = card.networth.GetTotalNetWorth(),
        playerCity = city,
    };

    static int LevelFor(BuildingData level) =>
        level.requirementsData.FirstOrDefault(static one => one.GetRequirementSubType() == RequirementsType.LEVEL)?.GetIntValue() ?? 1;

    /// <summary>Raises a building to a level that fits its owner's progress, with a random delay for each building.</summary>
    static void Raise(BuildingSaveData building, BuildingPathData path, double progress, BotPlayer person, DateTime now)
    {
        var chance = person.GetRandom($"{building.lotConfigId} {path.id}");
        var since = progress - 3 * chance.NextDouble();
        var reached = path.buildingsData.Where(data => LevelFor(data) <= since).ToArray();
        if (reached.Length == 0)
            return;
        (building.cityBuildingStatus, building.level) = (BuildingStatus.NORMAL, reached[^1].level);
        // the minor levels fill up over the years
        var left = (1 - chance.NextDouble() / 2) * Math.Exp(-person.GetYears(now) / 2);
        building.minorLevel = (int)((reached[^1].minorLevel?.amount ?? 0) * (1 - left));
    }

    /// <summary>Adds lots and buildings that fit the owner's progress; some lots stay empty. The random choice for one lot doesn't depend on the other
    /// lots.</summary>
    void Settle(PlayerCityData city, double progress, BotPlayer person, DateTime now)
    {
        var kinds = Buildings.Containers.Select(static path => path.Data)
            .Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE).ToArray();
        var built = new Dictionary<string, int>();
        foreach (var lot in settings.Get<DatabaseLotsScriptable>().Containers)
        {
            var price = lot.Data.requirementsData.Select(static one => one.GetIntValue()).DefaultIfEmpty(1).Max();
            if (!city.HasLotSaveData(lot.Data.id) && price <= progress)
                city.AddNewLotSaveData(new() { lotConfigId = lot.Data.id, lotStatus = LotStatus.NORMAL });
            if (city.CheckLotIsInUse(lot.Data.id))
                continue;
            var chance = person.GetRandom(lot.Data.id);
            // chooses from buildings that were for sale at most 3 levels after the lot
            var path = chance.Pick(Array.FindAll(kinds, kind => LevelFor(kind.buildingsData[0]) <= price + 3));
            var before = built.GetValueOrDefault(path.id);
            built[path.id] = before + 1;
            if (before >= MostOfAKind || !city.HasLotSaveData(lot.Data.id) || LevelFor(path.buildingsData[0]) > progress)
                continue;
            var building = new BuildingSaveData { buildingConfigId = path.id, buildingType = path.buildingType, lotConfigId = lot.Data.id };
            Raise(building, path, progress + 3, person, now);
            city.AddNewBuildingSaveData(building);
        }
    }
}
