namespace Vantor.RuntimeData;

/// <summary>A player's city, as the server stores it. The methods that search return null, false or 0 if nothing is found.</summary>
[PlayerRecord("PlayerCityData")]
public class PlayerCityData
{
    [JsonPropertyName("LotsData")] public List<LotSaveData> lotsData = [];
    [JsonPropertyName("BuildingsData"), StoredInSeparateRows(nameof(BuildingSaveData.playerBuildingId))] public List<BuildingSaveData> buildingsData = [];

    /// <summary>Decorations and rental houses that the player has removed from the city and can place again.</summary>
    public List<BuildingSaveData> archivedBuildingsData = [];
    [JsonPropertyName("StatueBuildingsData")] public List<StatueBuildingSaveData> statuesData = [];

    /// <summary>The statues on the city's statue squares.</summary>
    [JsonPropertyName("StatueSquareData")]
    public List<SquareStatueSaveData> statueSquareData = [];
    [JsonPropertyName("ParkingSpotsSaveData")] public List<ParkingSpotSaveData> parkingSpotsSaveData = [];

    /// <summary>Links everything in the city to its settings. The link stays null if the settings don't exist any more.</summary>
    public void LinkToSettings(DatabaseBuildingsScriptable buildings, DatabaseLotsScriptable lots, DatabaseStatueBuildingsScriptable statues)
    {
        lotsData.ForEach(lot => lot.settingsLotScriptable = lots.GetEntryById(lot.lotConfigId));
        buildingsData.ForEach(buildings.LinkBuildingToSettings);
        UpdateArchivedDecorationData(buildings);
        statuesData.ForEach(statue => statue.settingsStatueBuildingScriptable = statues.GetEntryById(statue.statueConfigId));
        statueSquareData.ForEach(square => square.settingsStatueBuildingScriptable = statues.GetEntryById(square.statueConfigId));
    }

    // Lots

    public void AddNewLotSaveData(LotSaveData lot) => lotsData.Add(lot);

    public bool HasLotSaveData(string lotConfigId) => GetLotSaveById(lotConfigId) is not null;

    public LotSaveData? GetLotSaveById(string lotConfigId) => lotsData.Find(lot => lot.lotConfigId == lotConfigId);

    /// <summary>Checks whether a building or a statue stands on the lot.</summary>
    public bool CheckLotIsInUse(string lotConfigId) =>
        buildingsData.Exists(building => building.lotConfigId == lotConfigId) || statuesData.Exists(statue => statue.lotConfigId == lotConfigId);

    /// <summary>Returns the id of the player's first empty lot.</summary>
    public string? GetFreeLotView() => lotsData.Find(lot => !CheckLotIsInUse(lot.lotConfigId))?.lotConfigId;

    // Buildings

    public void AddNewBuildingSaveData(BuildingSaveData building) => buildingsData.Add(building);

    /// <summary>Replaces the player's building that has the same id as the given one.
    /// Returns the given building, or null if the player has none with this id.</summary>
    public BuildingSaveData? UpdateBuilding(BuildingSaveData building) =>
        ReplaceEntry(buildingsData, building, entry => entry.playerBuildingId == building.playerBuildingId);

    public BuildingSaveData? UpdateBuildingStatus(string playerBuildingId, BuildingStatus status)
    {
        var building = GetBuildingSaveData(playerBuildingId);
        if (building is not null)
            building.cityBuildingStatus = status;
        return building;
    }

    public BuildingSaveData? GetBuildingSaveData(string playerBuildingId) => buildingsData.Find(building => building.playerBuildingId == playerBuildingId);

    /// <summary>Returns the player's first building of this type. If a status or an id from the settings is given, the building must match it, too.</summary>
    public BuildingSaveData? GetBuildingSaveData(BuildingType buildingType, BuildingStatus? buildingStatus = null, string buildingPath = "") =>
        buildingsData.Find(building => building.buildingType == buildingType
            && (buildingStatus is null || building.cityBuildingStatus == buildingStatus)
            && (buildingPath.Length == 0 || building.buildingConfigId == buildingPath));

    public void RemoveBuildingSaveData(string buildingSaveId) => RemoveFirst(buildingsData, building => building.playerBuildingId == buildingSaveId);

    public int GetAmountTypeBuilding(BuildingType buildingType, string pathId) =>
        buildingsData.Count(building => building.buildingType == buildingType && building.buildingConfigId == pathId);

    /// <summary>Returns how many of the player's buildings have reached exactly this building level.</summary>
    /// <param name="buildingConfigId">The id of one level of a building in the settings, not the id of the whole building.</param>
    public int GetAmountByBuildingId(string buildingConfigId) => buildingsData.Count(building => building.GetBuildingData()?.id == buildingConfigId);

    /// <summary>
    /// Returns the highest level among the player's buildings of this kind, including those that aren't placed in the city now. Ruins and construction sites
    /// don't count. The result is 0 if there is no other building of this kind.
    /// </summary>
    public int GetHighestMajorLevel(string buildingConfigId) => buildingsData.Concat(archivedBuildingsData)
        .Where(building => building.buildingConfigId == buildingConfigId && !building.IsRuinOrConstructionSite())
        .Select(static building => building.level)
        .DefaultIfEmpty()
        .Max();

    /// <summary>Returns how many more items each car can carry because of the car dealer's level. The first level adds none.</summary>
    public int GetExtraCarSlotCount()
    {
        var carDealerLevel = GetBuildingSaveData(BuildingType.HAULSHOP)?.level ?? 0;
        return Math.Max(0, carDealerLevel - 1);
    }

    /// <summary>Returns the player's current value for a requirement, or null if the requirement isn't about the city.</summary>
    /// <param name="requirementType">The sub-type of the requirement. If a building level is required, this is the id of the building in the settings.</param>
    public long? GetAmountRequirement(EnumType enumType, string requirementType) =>
        enumType == EnumType.BUILDING_MAJOR_LEVEL ? GetHighestMajorLevel(requirementType) : null;

    /// <summary>Returns all buildings with income, and all squares with a statue. Ruins and construction sites are left out.</summary>
    public List<CityIncomeData> GetBuildingsIncomeData()
    {
        var incomes = new List<CityIncomeData>();
        foreach (var building in buildingsData)
        {
            if (building.IsRuinOrConstructionSite())
                continue;

            var hasIncome = building.GetBuildingData()?.HasCollect() == true;
            var isStatueSquare = building.buildingType == BuildingType.STATUE_SQUARE;
            if (hasIncome)
                incomes.Add(new CityIncomeData(building));
            else if (isStatueSquare && GetSquareStatueBuildingByPlacementId(building.playerBuildingId) is { } statue)
                incomes.Add(new CityIncomeData(building, statue));
        }

        return incomes;
    }

    public bool HasIncomeBuildings() => GetBuildingsIncomeData().Count > 0;

    /// <summary>Returns the buildings that have several major levels, even if they have already reached the highest one.
    /// Ruins, construction sites and statue squares are left out.</summary>
    public List<BuildingSaveData> GetUpgradeMenuBuildings() => buildingsData.FindAll(static building =>
        building.HasMajorLevels() && !building.IsRuinOrConstructionSite() && building.buildingType != BuildingType.STATUE_SQUARE);

    /// <summary>Checks whether the first building has a lower level than the second.</summary>
    public static bool CheckLevel(BuildingSaveData selectedBuilding, BuildingSaveData currentBuilding)
    {
        // minor levels are small upgrades within a level, so they only matter if the levels are equal
        if (selectedBuilding.level == currentBuilding.level)
            return selectedBuilding.minorLevel < currentBuilding.minorLevel;

        return selectedBuilding.level < currentBuilding.level;
    }

    // Archive

    /// <summary>Replaces the list of buildings that aren't placed in the city, if a new list is given. Links these buildings to their settings.</summary>
    public void UpdateArchivedDecorationData(DatabaseBuildingsScriptable databaseBuildings, List<BuildingSaveData>? newArchivedBuildingsData = null)
    {
        var archive = newArchivedBuildingsData ?? archivedBuildingsData;
        archive.ForEach(databaseBuildings.LinkBuildingToSettings);
        archivedBuildingsData = archive;
    }

    /// <summary>Checks whether the player owns a decoration or rental house of this kind that isn't placed in the city.</summary>
    public bool CheckHasArchivedDecoration(string buildingConfigId) => archivedBuildingsData.Exists(building => building.buildingConfigId == buildingConfigId);

    /// <summary>Returns how many buildings of this kind and level are in the archive, which holds the buildings that aren't placed in the city.</summary>
    /// <param name="buildingConfigId">The id of one level of a building in the settings, not the id of the whole building.</param>
    public int GetAmountArchiveBuilding(string buildingConfigId) => archivedBuildingsData.Count(building => building.GetBuildingData()?.id == buildingConfigId);

    public BuildingSaveData? GetArchivedBuildingByPlayerBuildingId(string playerBuildingId) =>
        archivedBuildingsData.Find(building => building.playerBuildingId == playerBuildingId);

    /// <summary>Returns the first building of this kind and level in the archive, which holds the buildings that aren't placed in the city.</summary>
    /// <param name="buildingConfigId">The id of one level of a building in the settings, not the id of the whole building.</param>
    public BuildingSaveData? GetArchivedBuildingByBuildingConfigId(string buildingConfigId) =>
        archivedBuildingsData.Find(building => building.GetBuildingData()?.id == buildingConfigId);

    // Statues

    public void AddNewStatueBuildingSaveData(StatueBuildingSaveData statue) => statuesData.Add(statue);

    /// <summary>Replaces the player's statue that has the same id as the given one.
    /// Returns the given statue, or null if the player has none with this id.</summary>
    public StatueBuildingSaveData? UpdateStatueBuilding(StatueBuildingSaveData statue) =>
        ReplaceEntry(statuesData, statue, entry => entry.playerBuildingId == statue.playerBuildingId);

    public StatueBuildingSaveData? GetStatueSaveDataByConfigId(string statueConfigId) => statuesData.Find(statue => statue.statueConfigId == statueConfigId);

    public void RemoveStatueBuildingSaveData(string statueBuildingSaveId) =>
        RemoveFirst(statuesData, statue => statue.playerBuildingId == statueBuildingSaveId);

    public int GetAmountStatueByBuildingId(string statueConfigId) => statuesData.Count(statue => statue.statueConfigId == statueConfigId);

    // Squares

    public SquareStatueSaveData? GetSquareStatueBuildingByPlacementId(string placementId) =>
        statueSquareData.Find(square => square.placementBuildingId == placementId);

    public SquareStatueSaveData? GetSquareStatueBuildingByPlacementIdAndStatueId(string placementId, string statueId) =>
        statueSquareData.Find(square => square.placementBuildingId == placementId && square.settingsStatueBuildingScriptable?.Data.id == statueId);

    /// <summary>Updates the statue on one square from the server's answer. The answer may contain several squares.</summary>
    public SquareStatueSaveData? UpdateSquareStatueBuilding(SquareStatueSaveData[] answer,
        DatabaseStatueBuildingsScriptable databaseStatue, string placementBuildingId)
    {
        var newSquare = Array.Find(answer, square => square.placementBuildingId == placementBuildingId);
        return newSquare is null ? null : UpdateSquareStatueBuilding(newSquare, databaseStatue);
    }

    /// <summary>Replaces the data of the statue on a square, or adds it if the square had no statue yet.</summary>
    public SquareStatueSaveData UpdateSquareStatueBuilding(SquareStatueSaveData square, DatabaseStatueBuildingsScriptable databaseStatue)
    {
        square.settingsStatueBuildingScriptable = databaseStatue.GetEntryById(square.statueConfigId);

        var isReplaced = ReplaceEntry(statueSquareData, square, entry => entry.placementBuildingId == square.placementBuildingId) is not null;
        if (!isReplaced)
            statueSquareData.Add(square);
        return square;
    }

    public void RemoveSquareStatueBuilding(string placementBuildingId) =>
        RemoveFirst(statueSquareData, square => square.placementBuildingId == placementBuildingId);

    public SquareStatueSaveData? GetSquareAppliedStatue(string statueId) => statueSquareData.Find(square => square.statueConfigId == statueId);

    /// <summary>Checks whether this statue stands on any square other than currentPlacementId.</summary>
    public bool CheckAppliedInAnotherSquare(string statueId, string? currentPlacementId) =>
        statueSquareData.Exists(square => square.statueConfigId == statueId && square.placementBuildingId != currentPlacementId);

    /// <summary>Returns the id of the statue on a square. It is null or empty if there is no statue.</summary>
    string? GetStatueIdOnSquare(BuildingSaveData square) => GetSquareStatueBuildingByPlacementId(square.playerBuildingId)?.statueConfigId;

    /// <summary>Returns the first statue square that has no statue and can be used.</summary>
    public BuildingSaveData? GetEmptySquareStatue() => buildingsData.Find(building =>
        building is { buildingType: BuildingType.STATUE_SQUARE, cityBuildingStatus: BuildingStatus.NORMAL }
        && string.IsNullOrEmpty(GetStatueIdOnSquare(building)));

    /// <summary>Returns the statue square on which this statue stands.</summary>
    /// <param name="ignoredStatus">Squares with this status, such as ruins, are ignored. With NONE, no square is ignored.</param>
    public BuildingSaveData? GetSquareStatueByStatueId(string statueId, BuildingStatus ignoredStatus)
    {
        return buildingsData.Find(building =>
            building.buildingType == BuildingType.STATUE_SQUARE && !IsIgnored(building) && GetStatueIdOnSquare(building) == statueId);

        bool IsIgnored(BuildingSaveData square) => ignoredStatus != BuildingStatus.NONE && square.cityBuildingStatus == ignoredStatus;
    }

    /// <summary>Checks whether the player has completed a collection whose statue doesn't stand on any square yet.</summary>
    public bool HasStatueToPlaceInTheCity(IEnumerable<CollectionSaveData> collections)
    {
        foreach (var collection in collections.Where(static collection => collection.HasCompletedAtLeastOnceTime()))
        {
            // the statues of big-five collections can't be placed on squares
            var statue = collection.statues?.Data;
            if (statue is null || statue.statueType == CollectionType.BIG_5)
                continue;

            var standsOnSquare = CheckAppliedInAnotherSquare(statue.id, currentPlacementId: null);
            if (!standsOnSquare)
                return true;
        }

        return false;
    }

    // Parking spots

    /// <summary>Replaces the list of parking spots, and links the parked vehicles to their settings.</summary>
    public void UpdateParkingSpotsSaveData(List<ParkingSpotSaveData> spots, DatabaseItemsScriptable databaseItems)
    {
        spots.ForEach(spot => GetItemSettingsReference(spot, databaseItems));
        parkingSpotsSaveData = spots;
    }

    /// <summary>Links the vehicle on a parking spot to its settings.</summary>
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

    /// <summary>Replaces the first matching entry of a list. Returns the new entry, or null if no entry matches.</summary>
    static T? ReplaceEntry<T>(List<T> list, T newEntry, Predicate<T> isMatch) where T : class
    {
        var index = list.FindIndex(isMatch);
        if (index < 0)
            return null;

        list[index] = newEntry;
        return newEntry;
    }

    static void RemoveFirst<T>(List<T> list, Predicate<T> isMatch)
    {
        var index = list.FindIndex(isMatch);
        if (index >= 0)
            list.RemoveAt(index);
    }
}
