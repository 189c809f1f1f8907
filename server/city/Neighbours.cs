namespace Vantor.Server;

/// <summary>The towns of others. That of somebody made up grows with him: who comes again finds the same houses, some of them higher.</summary>
public sealed class Neighbours(Settings settings)
{
    /// <summary>Most houses of one kind in a town.</summary>
    const int MostOfAKind = 3;

    static readonly Lazy<IAppearance[]> appearances = new(Kinds.Make<IAppearance>);

    DatabaseBuildingsScriptable Buildings => settings.Get<DatabaseBuildingsScriptable>();

    /// <summary>What a visitor sees; null for an id that nobody has.</summary>
    public VisitCityData? Visit(Player guest, string playerId, DateTime now)
    {
        if (settings.People.Find(playerId) is { } person)
            return Visit(person, now);
        if (guest.World.Find<PlayerCard>(playerId) is not { } card || guest.LookAt(playerId) is not { } other)
            return null;
        var visit = Introduce(playerId, card, other.LinkCity(settings));
        foreach (var one in appearances.Value)
            one.Show(visit, other);
        return visit;
    }

    public VisitCityData Visit(Person person, DateTime now)
    {
        var visit = Introduce(person.Id, person.CardAt(now), settings.ReadStart().playerCity);
        var (city, way) = (visit.playerCity, person.ProgressAt(now));
        foreach (var building in city.buildingsData)
            Raise(building, Buildings.GetBuildingPathById(building.buildingConfigId)!.Data, way, person, now);
        Settle(city, way, person, now);
        foreach (var building in city.buildingsData)
            building.playerBuildingId = $"{person.Id}_{building.lotConfigId}";
        foreach (var one in appearances.Value)
            one.Show(visit, person, settings, now);
        city.buildingsData.ForEach(Buildings.AdjustBuildingReference);
        return visit;
    }

    static VisitCityData Introduce(string id, PlayerCard card, PlayerCityData city) => new()
    {
        playerId = id,
        username = card.username,
        avatarIndex = card.avatarIndex,
        networth = card.networth.GetTotalNetWorth(),
        playerCity = city,
    };

    static int LevelFor(BuildingData level) =>
        level.requirementsData.FirstOrDefault(static one => one.GetRequirementSubType() == RequirementsType.LEVEL)?.GetIntValue() ?? 1;

    /// <summary>Gives a building the level that its owner has bought by now. Each is a little late, in its own way.</summary>
    static void Raise(BuildingSaveData building, BuildingPathData path, double way, Person person, DateTime now)
    {
        var chance = person.ChanceOf($"{building.lotConfigId} {path.id}");
        var since = way - 3 * chance.NextDouble();
        var reached = path.buildingsData.Where(data => LevelFor(data) <= since).ToArray();
        if (reached.Length == 0)
            return;
        (building.cityBuildingStatus, building.level) = (BuildingStatus.NORMAL, reached[^1].level);
        // the small ones come with the years
        var left = (1 - chance.NextDouble() / 2) * Math.Exp(-person.YearsAt(now) / 2);
        building.minorLevel = (int)((reached[^1].minorLevel?.amount ?? 0) * (1 - left));
    }

    /// <summary>Buys lots and builds what their owner likes; some stay empty. What stands on a lot depends on that lot alone.</summary>
    void Settle(PlayerCityData city, double way, Person person, DateTime now)
    {
        var kinds = Buildings.Containers.Select(static path => path.Data).Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE).ToArray();
        var built = new Dictionary<string, int>();
        foreach (var lot in settings.Get<DatabaseLotsScriptable>().Containers)
        {
            var price = lot.Data.requirementsData.Select(static one => one.GetIntValue()).DefaultIfEmpty(1).Max();
            if (!city.HasLotSaveData(lot.Data.id) && price <= way)
                city.AddNewLotSaveData(new() { lotConfigId = lot.Data.id, lotStatus = LotStatus.NORMAL });
            if (city.CheckLotIsInUse(lot.Data.id))
                continue;
            var chance = person.ChanceOf(lot.Data.id);
            // what was there to buy soon after the lot
            var path = chance.Pick(Array.FindAll(kinds, kind => LevelFor(kind.buildingsData[0]) <= price + 3));
            var before = built.GetValueOrDefault(path.id);
            built[path.id] = before + 1;
            if (before >= MostOfAKind || !city.HasLotSaveData(lot.Data.id) || LevelFor(path.buildingsData[0]) > way)
                continue;
            var building = new BuildingSaveData { buildingConfigId = path.id, buildingType = path.buildingType, lotConfigId = lot.Data.id };
            Raise(building, path, way + 3, person, now);
            city.AddNewBuildingSaveData(building);
        }
    }
}
