namespace Vantor.Server;

/// <summary>Made-up players whose cities can be visited. A neighbour's city looks the same at each visit.</summary>
public sealed class Neighbours(Settings settings)
{
    public sealed class Neighbour
    {
        public string id = "";
        public string username = "";
        public int avatarIndex;
        public int level;

        /// <summary>What his city and his houses wear.</summary>
        public string[] skins = [];
    }

    readonly Neighbour[] all = settings.ReadOwn<Neighbour[]>("neighbours");

    public IEnumerable<string> Ids => all.Select(static neighbour => neighbour.id);

    public Neighbour? Find(string playerId) => Array.Find(all, one => one.id == playerId);

    /// <summary>What is up to chance about a neighbour is always the same.</summary>
    public static Random ChanceOf(string neighbourId) => new(neighbourId.Aggregate(17, static (sum, letter) => sum * 31 + letter));

    /// <summary>A neighbour's id; anybody's when the given one is nobody's.</summary>
    public string Choose(string playerId, Random chance) => (Find(playerId) ?? chance.Pick(all)).id;

    public VisitCityData Visit(string playerId)
    {
        var neighbour = Array.Find(all, one => one.id == playerId)!;
        var chance = ChanceOf(neighbour.id);
        var visit = new VisitCityData { playerId = neighbour.id, username = neighbour.username, avatarIndex = neighbour.avatarIndex, playerCity = settings.ReadStart().playerCity };
        var city = visit.playerCity;
        var buildings = settings.Get<DatabaseBuildingsScriptable>();

        foreach (var building in city.buildingsData)
            Raise(building, buildings.GetBuildingPathById(building.buildingConfigId)!.Data, neighbour.level, chance);
        BuyLots(city, neighbour.level);
        Fill(city, [.. buildings.Containers.Select(static path => path.Data).Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE)],
            neighbour.level, chance);
        for (var index = 0; index < city.buildingsData.Count; index++)
            city.buildingsData[index].playerBuildingId = $"{neighbour.id}_{index + 1}";
        PlaceStatues(visit, neighbour.level, chance);
        DressGallery(visit, neighbour.level);
        Dress(visit, neighbour.skins);

        city.buildingsData.ForEach(buildings.AdjustBuildingReference);
        var factors = settings.Get<SettingsNetworthConfigScriptable>().Data;
        visit.networth = city.buildingsData.Sum(building => (long)factors.GetBuildingNetworth(building)) * 3;
        return visit;
    }

    /// <summary>Some rooms of those who have come far wear more than the usual.</summary>
    void DressGallery(VisitCityData visit, int level)
    {
        var skins = settings.Get<SettingsSkinsScriptable>().Data.skins.Where(static skin => skin.type == SkinType.INTERN_GALLERY).ToArray();
        var worn = new SkinTypeAndPlacement { type = SkinType.INTERN_GALLERY };
        for (var index = 0; index < skins.Length && level >= 13; index++)
        {
            visit.playerSkins.unlocked.Add(new() { skinConfigId = skins[index].id });
            for (var room = 1 + (level + index) % 2; room <= 6; room += 2)
                worn.placement.Add(new() { id = SkinPlacementData.IdOf(skins[index].type, skins[index].subType, $"room{room}"), usedSkins = [new() { skinConfigId = skins[index].id }] });
        }
        visit.playerSkins.applied.Add(worn);
    }

    /// <summary>A skin for a kind of building is on the first one of that kind.</summary>
    void Dress(VisitCityData visit, string[] worn)
    {
        foreach (var skin in settings.Get<SettingsSkinsScriptable>().Data.skins.Where(skin => worn.Contains(skin.id)))
        {
            visit.playerSkins.unlocked.Add(new() { skinConfigId = skin.id });
            var building = visit.playerCity.buildingsData.Find(building => building.buildingType.ToString() == skin.type.ToString())?.playerBuildingId;
            if (visit.playerSkins.applied.Find(one => one.type == skin.type) is not { } kind)
                visit.playerSkins.applied.Add(kind = new() { type = skin.type });
            kind.placement.Add(new() { id = SkinPlacementData.IdOf(skin.type, skin.subType, building ?? ""), usedSkins = [new() { skinConfigId = skin.id }] });
        }
    }

    static int LevelFor(BuildingData level) =>
        level.requirementsData.FirstOrDefault(static one => one.GetRequirementSubType() == RequirementsType.LEVEL)?.GetIntValue() ?? 1;

    static void Raise(BuildingSaveData building, BuildingPathData path, int level, Random chance)
    {
        var reached = path.buildingsData.Where(data => LevelFor(data) <= level - chance.Next(3)).ToArray();
        if (reached.Length == 0)
            return;
        (building.cityBuildingStatus, building.level) = (BuildingStatus.NORMAL, reached[^1].level);
        building.minorLevel = chance.Next(reached[^1].minorLevel?.amount ?? 0);
    }

    void BuyLots(PlayerCityData city, int level)
    {
        foreach (var lot in settings.Get<DatabaseLotsScriptable>().Containers)
            if (!city.HasLotSaveData(lot.Data.id) && lot.Data.requirementsData.All(one => one.GetIntValue() <= level))
                city.AddNewLotSaveData(new() { lotConfigId = lot.Data.id, lotStatus = LotStatus.NORMAL });
    }

    /// <summary>Puts what a neighbour likes on his free lots, and leaves some of them empty.</summary>
    static void Fill(PlayerCityData city, BuildingPathData[] choices, int level, Random chance)
    {
        foreach (var lot in city.lotsData.FindAll(lot => !city.CheckLotIsInUse(lot.lotConfigId)))
        {
            var path = chance.Pick(choices);
            if (LevelFor(path.buildingsData[0]) > level || city.GetAmountTypeBuilding(path.buildingType, path.id) >= 3)
                continue;
            var building = new BuildingSaveData { buildingConfigId = path.id, buildingType = path.buildingType, lotConfigId = lot.lotConfigId };
            Raise(building, path, level + 2, chance);
            city.AddNewBuildingSaveData(building);
        }
    }

    void PlaceStatues(VisitCityData visit, int level, Random chance)
    {
        var statues = settings.Get<DatabaseStatueBuildingsScriptable>().GetSquareStatues().ToArray();
        chance.Shuffle(statues);
        var squares = visit.playerCity.buildingsData.Where(static building => building is { buildingType: BuildingType.STATUE_SQUARE, cityBuildingStatus: BuildingStatus.NORMAL });
        foreach (var (square, statue) in squares.Zip(statues))
        {
            var times = Math.Min((int)StatuesLevel.LENGTH, 1 + level / 12);
            visit.playerCity.statueSquareData.Add(new() { placementBuildingId = square.playerBuildingId, statueConfigId = statue.Data.id, level = times });
            visit.collections.Add(new() { collectionId = statue.Data.id, timesCompleted = times });
        }
        foreach (var monument in visit.playerCity.statuesData)
        {
            monument.playerBuildingId = $"{visit.playerId}_{monument.statueConfigId}";
            if (level < 20)
                continue;
            monument.cityBuildingStatus = BuildingStatus.NORMAL;
            visit.collections.Add(new() { collectionId = monument.statueConfigId, timesCompleted = 1 });
        }
    }
}
