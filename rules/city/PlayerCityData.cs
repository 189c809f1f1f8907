namespace Vantor.RuntimeData;

/// <summary>One player's city as the server keeps it. Its look-ups give none, false or 0 where nothing fits.</summary>
[PlayerRecord("PlayerCityData")]
public class PlayerCityData
{
    [JsonPropertyName("LotsData")] public List<LotSaveData> lotsData = [];
    [JsonPropertyName("BuildingsData"), OwnRows(nameof(BuildingSaveData.playerBuildingId))] public List<BuildingSaveData> buildingsData = [];

    /// <summary>Decorations taken out of the city and kept for later.</summary>
    public List<BuildingSaveData> archivedBuildingsData = [];
    [JsonPropertyName("StatueBuildingsData")] public List<StatueBuildingSaveData> statuesData = [];

    /// <summary>Which statue stands on which square.</summary>
    [JsonPropertyName("StatueSquareData")] public List<SquareStatueSaveData> statueSquareData = [];
    [JsonPropertyName("ParkingSpotsSaveData")] public List<ParkingSpotSaveData> parkingSpotsSaveData = [];

    /// <summary>Links everything that stands in the city to its settings; what they don't know stays without.</summary>
    public void AdjustReferences(DatabaseBuildingsScriptable buildings, DatabaseLotsScriptable lots, DatabaseStatueBuildingsScriptable statues)
    {
        lotsData.ForEach(lot => lot.settingsLotScriptable = lots.GetEntryById(lot.lotConfigId));
        buildingsData.ForEach(buildings.AdjustBuildingReference);
        UpdateArchivedDecorationData(buildings);
        statuesData.ForEach(statue => statue.settingsStatueBuildingScriptable = statues.GetEntryById(statue.statueConfigId));
        statueSquareData.ForEach(square => square.settingsStatueBuildingScriptable = statues.GetEntryById(square.statueConfigId));
    }

    // Lots

    public void AddNewLotSaveData(LotSaveData lot) => lotsData.Add(lot);

    public bool HasLotSaveData(string lotConfigId) => GetLotSaveById(lotConfigId) is not null;

    public LotSaveData? GetLotSaveById(string lotConfigId) => lotsData.Find(lot => lot.lotConfigId == lotConfigId);

    /// <summary>Whether a building or a statue stands on it.</summary>
    public bool CheckLotIsInUse(string lotConfigId) =>
        buildingsData.Exists(building => building.lotConfigId == lotConfigId) || statuesData.Exists(statue => statue.lotConfigId == lotConfigId);

    /// <summary>The id of the first lot of the player on which nothing stands.</summary>
    public string? GetFreeLotView() => lotsData.Find(lot => !CheckLotIsInUse(lot.lotConfigId))?.lotConfigId;

    // Buildings

    public void AddNewBuildingSaveData(BuildingSaveData building) => buildingsData.Add(building);

    /// <summary>Puts a newer record in the place of the one with its id; without such a one nothing changes.</summary>
    public BuildingSaveData? UpdateBuilding(BuildingSaveData building) =>
        Replace(buildingsData, building, one => one.playerBuildingId == building.playerBuildingId);

    public BuildingSaveData? UpdateBuildingStatus(string playerBuildingId, BuildingStatus status)
    {
        var building = GetBuildingSaveData(playerBuildingId);
        if (building is not null)
            building.cityBuildingStatus = status;
        return building;
    }

    public BuildingSaveData? GetBuildingSaveData(string playerBuildingId) => buildingsData.Find(building => building.playerBuildingId == playerBuildingId);

    /// <summary>The first building of a type; also of a state and a path where they are given.</summary>
    public BuildingSaveData? GetBuildingSaveData(BuildingType buildingType, BuildingStatus? buildingStatus = null, string buildingPath = "") =>
        buildingsData.Find(building => building.buildingType == buildingType
            && (buildingStatus is null || building.cityBuildingStatus == buildingStatus)
            && (buildingPath.Length == 0 || building.buildingConfigId == buildingPath));

    public void RemoveBuildingSaveData(string buildingSaveId) => RemoveFirst(buildingsData, building => building.playerBuildingId == buildingSaveId);

    public int GetAmountTypeBuilding(BuildingType buildingType, string pathId) =>
        buildingsData.Count(building => building.buildingType == buildingType && building.buildingConfigId == pathId);

    /// <summary>The number of buildings that are at one level of a path.</summary>
    /// <param name="buildingConfigId">The level's id, not the path's.</param>
    public int GetAmountByBuildingId(string buildingConfigId) => buildingsData.Count(building => building.GetBuildingData()?.id == buildingConfigId);

    /// <summary>The highest major level of a building path; 0 when none of its buildings works. The archive counts too.</summary>
    public int GetHighestMajorLevel(string buildingConfigId) => buildingsData.Concat(archivedBuildingsData)
        .Where(building => building.buildingConfigId == buildingConfigId && building.cityBuildingStatus is not (BuildingStatus.BROKEN or BuildingStatus.BUILDING))
        .Select(static building => building.level)
        .DefaultIfEmpty()
        .Max();

    /// <summary>Places that the dealer's levels add to every car; the first one adds none.</summary>
    public int GetPlacesOnCars() => GetBuildingSaveData(BuildingType.HAULSHOP) is { level: > 1 and var level } ? level - 1 : 0;

    /// <summary>What the city has of that which a requirement asks for; none for what is no matter of the city.</summary>
    /// <param name="requirementType">The requirement's sub-type.</param>
    public long? GetAmountRequirement(EnumType enumType, string requirementType) =>
        enumType == EnumType.BUILDING_MAJOR_LEVEL ? GetHighestMajorLevel(requirementType) : null;

    /// <summary>Everything that earns; not what is broken or still being built.</summary>
    public List<CityIncomeData> GetBuildingsIncomeData()
    {
        var incomes = new List<CityIncomeData>();
        foreach (var building in buildingsData)
            if (building.cityBuildingStatus is BuildingStatus.BROKEN or BuildingStatus.BUILDING)
                continue;
            else if (building.GetBuildingData()?.HasCollect() == true)
                incomes.Add(new CityIncomeData(building));
            else if (building.buildingType == BuildingType.STATUE_SQUARE && GetSquareStatueBuildingByPlacementId(building.playerBuildingId) is { } statue)
                incomes.Add(new CityIncomeData(building, statue));
        return incomes;
    }

    public bool HasIncomeBuildings() => GetBuildingsIncomeData().Count > 0;

    /// <summary>The buildings that can rise by major levels.</summary>
    public List<BuildingSaveData> GetUpgradeMenuBuildings() => buildingsData.FindAll(static building => building.HasMajorLevels()
        && building.cityBuildingStatus is not (BuildingStatus.BROKEN or BuildingStatus.BUILDING) && building.buildingType != BuildingType.STATUE_SQUARE);

    /// <summary>Whether the first is lower than the second.</summary>
    public static bool CheckLevel(BuildingSaveData selectedBuilding, BuildingSaveData currentBuilding) =>
        (selectedBuilding.level, selectedBuilding.minorLevel).CompareTo((currentBuilding.level, currentBuilding.minorLevel)) < 0;

    // Archive

    /// <summary>Takes a newer archive, or keeps the one it has, and links it.</summary>
    public void UpdateArchivedDecorationData(DatabaseBuildingsScriptable databaseBuildings, List<BuildingSaveData>? newArchivedBuildingsData = null)
    {
        var archive = newArchivedBuildingsData ?? archivedBuildingsData;
        archive.ForEach(databaseBuildings.AdjustBuildingReference);
        archivedBuildingsData = archive;
    }

    /// <param name="buildingConfigId">A path's id.</param>
    public bool CheckHasArchivedDecoration(string buildingConfigId) => archivedBuildingsData.Exists(building => building.buildingConfigId == buildingConfigId);

    /// <param name="buildingConfigId">A level's id.</param>
    public int GetAmountArchiveBuilding(string buildingConfigId) => archivedBuildingsData.Count(building => building.GetBuildingData()?.id == buildingConfigId);

    public BuildingSaveData? GetArchivedBuildingByPlayerBuildingId(string playerBuildingId) =>
        archivedBuildingsData.Find(building => building.playerBuildingId == playerBuildingId);

    /// <param name="buildingConfigId">A level's id.</param>
    public BuildingSaveData? GetArchivedBuildingByBuildingConfigId(string buildingConfigId) =>
        archivedBuildingsData.Find(building => building.GetBuildingData()?.id == buildingConfigId);

    // Statues

    public void AddNewStatueBuildingSaveData(StatueBuildingSaveData statue) => statuesData.Add(statue);

    /// <summary>Puts a newer record in the place of the one with its id; without such a one nothing changes.</summary>
    public StatueBuildingSaveData? UpdateStatueBuilding(StatueBuildingSaveData statue) =>
        Replace(statuesData, statue, one => one.playerBuildingId == statue.playerBuildingId);

    public StatueBuildingSaveData? GetStatueSaveDataByConfigId(string statueConfigId) => statuesData.Find(statue => statue.statueConfigId == statueConfigId);

    public void RemoveStatueBuildingSaveData(string statueBuildingSaveId) => RemoveFirst(statuesData, statue => statue.playerBuildingId == statueBuildingSaveId);

    public int GetAmountStatueByBuildingId(string statueConfigId) => statuesData.Count(statue => statue.statueConfigId == statueConfigId);

    // Squares

    public SquareStatueSaveData? GetSquareStatueBuildingByPlacementId(string placementId) =>
        statueSquareData.Find(square => square.placementBuildingId == placementId);

    public SquareStatueSaveData? GetSquareStatueBuildingByPlacementIdAndStatueId(string placementId, string statueId) =>
        statueSquareData.Find(square => square.placementBuildingId == placementId && square.settingsStatueBuildingScriptable?.Data.id == statueId);

    /// <summary>Takes over what an answer says about one square.</summary>
    public SquareStatueSaveData? UpdateSquareStatueBuilding(SquareStatueSaveData[] answer, DatabaseStatueBuildingsScriptable databaseStatue, string placementBuildingId) =>
        Array.Find(answer, square => square.placementBuildingId == placementBuildingId) is { } square ? UpdateSquareStatueBuilding(square, databaseStatue) : null;

    /// <summary>Sets what a square shows.</summary>
    public SquareStatueSaveData UpdateSquareStatueBuilding(SquareStatueSaveData square, DatabaseStatueBuildingsScriptable databaseStatue)
    {
        square.settingsStatueBuildingScriptable = databaseStatue.GetEntryById(square.statueConfigId);
        if (Replace(statueSquareData, square, one => one.placementBuildingId == square.placementBuildingId) is null)
            statueSquareData.Add(square);
        return square;
    }

    public void RemoveSquareStatueBuilding(string placementBuildingId) => RemoveFirst(statueSquareData, square => square.placementBuildingId == placementBuildingId);

    public SquareStatueSaveData? GetSquareAppliedStatue(string statueId) => statueSquareData.Find(square => square.statueConfigId == statueId);

    /// <summary>Whether a statue stands on a square; with a square given, on another one.</summary>
    public bool CheckAppliedInAnotherSquare(string statueId, string? currentPlacementId) => statueSquareData.Exists(square =>
        square.statueConfigId == statueId && (string.IsNullOrEmpty(currentPlacementId) || square.placementBuildingId != currentPlacementId));

    /// <summary>The first square in use that shows no statue.</summary>
    public BuildingSaveData? GetEmptySquareStatue() => buildingsData.Find(building =>
        building is { buildingType: BuildingType.STATUE_SQUARE, cityBuildingStatus: BuildingStatus.NORMAL }
        && string.IsNullOrEmpty(GetSquareStatueBuildingByPlacementId(building.playerBuildingId)?.statueConfigId));

    /// <summary>The square that shows a statue; squares in the given state are passed over.</summary>
    public BuildingSaveData? GetSquareStatueByStatueId(string statueId, BuildingStatus buildingStatus) => buildingsData.Find(building =>
        building.buildingType == BuildingType.STATUE_SQUARE && (buildingStatus == BuildingStatus.NONE || building.cityBuildingStatus != buildingStatus)
        && GetSquareStatueBuildingByPlacementId(building.playerBuildingId)?.statueConfigId == statueId);

    /// <summary>Whether a completed collection has a statue that stands on no square yet.</summary>
    public bool HasStatueToPlaceInTheCity(IEnumerable<CollectionSaveData> collections) => collections.Any(collection =>
        collection is { timesCompleted: > 0, statues.Data: { statueType: not CollectionType.BIG_5 } statue } && !CheckAppliedInAnotherSquare(statue.id, null));

    // Parking spots

    /// <summary>Takes a newer list and links what is parked.</summary>
    public void UpdateParkingSpotsSaveData(List<ParkingSpotSaveData> spots, DatabaseItemsScriptable databaseItems)
    {
        spots.ForEach(spot => GetItemSettingsReference(spot, databaseItems));
        parkingSpotsSaveData = spots;
    }

    /// <summary>Links the vehicle on a spot to its kind.</summary>
    public static void GetItemSettingsReference(ParkingSpotSaveData spot, DatabaseItemsScriptable databaseItems)
    {
        if (spot.HasItem())
            spot.vehicle!.itemConfig ??= databaseItems.GetItemById(spot.vehicle.itemConfigId);
    }

    public ParkingSpotSaveData? GetParkingSpotSaveData(string parkingSpotId, DatabaseItemsScriptable databaseItems)
    {
        var found = parkingSpotsSaveData.Find(spot => spot.id == parkingSpotId);
        if (found is not null)
            GetItemSettingsReference(found, databaseItems);
        return found;
    }

    public int GetParkingSpotsTotalNetworthItems(NetworthConfigData networth) =>
        parkingSpotsSaveData.Sum(spot => spot.HasItem() ? networth.GetItemPlayerHouseNetworth(spot.vehicle!) : 0);

    static T? Replace<T>(List<T> list, T entry, Predicate<T> isOlder) where T : class
    {
        var index = list.FindIndex(isOlder);
        return index < 0 ? null : list[index] = entry;
    }

    static void RemoveFirst<T>(List<T> list, Predicate<T> fits)
    {
        if (list.FindIndex(fits) is var index and >= 0)
            list.RemoveAt(index);
    }
}
