using System.Text.Json.Nodes;

namespace Tests.Content;

/// <summary>Checks the settings, models and texts of every building, level and lot, and the city of a new player.</summary>
public sealed class CityContentTests
{
    static readonly string contentFolder = Path.GetDirectoryName(ContentFolder.GetSubfolderPath("settings"))!;
    static readonly DatabaseGlobalSettingsScriptable settings = new(new SettingsFolder(Path.Combine(contentFolder, "settings")));
    static readonly DatabaseBuildingsScriptable buildingDatabase = settings.Get<DatabaseBuildingsScriptable>();
    static readonly BuildingPathData[] buildingPaths = [.. buildingDatabase.RecordContainers.Select(static path => path.Data)];
    static readonly LotData[] lots = [.. settings.Get<DatabaseLotsScriptable>().RecordContainers.Select(static lot => lot.Data)];
    static readonly PlayerCityData newPlayerCity = NewPlayerTemplate.ReadNewPlayer(Path.Combine(contentFolder, "server")).playerCity;

    readonly List<string> faults = [];

    void AddFaultUnless(bool isCorrect, string message)
    {
        if (!isCorrect)
            faults.Add(message);
    }

    [Theory]
    [InlineData("BuildingsConfig", typeof(BuildingPathData[]))]
    [InlineData("MapLotsConfig", typeof(LotData[]))]
    [InlineData("StatuesConfig", typeof(StatuesConfig))]
    [InlineData("CityMaintenanceConfig", typeof(SettingsMaintenanceData))]
    [InlineData("CityParkingSpotsConfig", typeof(CityParkingSpotsData))]
    [InlineData("CityBuildingConfig", typeof(SettingsCityBuildingMapData))]
    [InlineData("VisitConfig", typeof(SettingsVisitCityData))]
    [InlineData("BuildingMenuConfig", typeof(SettingsBuildingMenuUIData))]
    [InlineData("ExtraBenefitsConfig", typeof(ExtraFieldBuildingBenefitsData))]
    [InlineData("DefaultCityVisitConfig", typeof(DefaultCityVisitData))]
    public void City_settings_contain_no_unknown_keys(string section, Type recordType)
    {
        var options = GameJson.CreateOptions();
        options.UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow;
        Assert.NotNull(JsonSerializer.Deserialize(settings.StoredSettingsFolder!.ReadSectionJson(section), recordType, options));
    }

    [Fact]
    public void Higher_building_levels_never_give_smaller_benefits()
    {
        foreach (var path in buildingPaths)
            foreach (var (level, nextLevel) in path.buildingsData.Zip(path.buildingsData.Skip(1)))
            {
                CheckCostAndNetworth(level, nextLevel);
                CheckBenefits(level, nextLevel);
                CheckIncome(level, nextLevel);
            }

        Assert.Empty(faults);
    }

    void CheckCostAndNetworth(BuildingData level, BuildingData nextLevel)
    {
        AddFaultUnless(nextLevel.level == level.level + 1, $"{nextLevel.id} doesn't follow {level.id}");
        AddFaultUnless(nextLevel.finalCost.Length > 0, $"{nextLevel.id} costs nothing");

        // the minor levels, which the player buys before the next level, also add net worth
        var networthBefore = level.networth + level.GetNwFromMinorLevels(level.GetLastMinorLevel());
        AddFaultUnless(nextLevel.networth > networthBefore, $"{nextLevel.id} adds no net worth");
    }

    /// <summary>Checks that the next level gives at least the same benefits as this level with all its minor levels.</summary>
    void CheckBenefits(BuildingData level, BuildingData nextLevel)
    {
        foreach (var benefitType in level.benefitsData.Select(static benefit => benefit.benefitType))
        {
            var valueBefore = level.GetBenefitValue(currentMinorLevel: level.GetLastMinorLevel(), benefitType);
            var valueAfter = nextLevel.GetBenefitValue(currentMinorLevel: 0, benefitType);

            // a shorter time is better, of everything else a higher value
            var isAtLeastAsGood = benefitType == BenefitType.TIME ? valueAfter <= valueBefore : valueAfter >= valueBefore;
            AddFaultUnless(valueAfter > 0 && isAtLeastAsGood, $"{nextLevel.id}: {benefitType} changes from {valueBefore} to {valueAfter}");
        }
    }

    /// <summary>Checks that the next level can hold at least as much income as this level with all its minor levels.</summary>
    void CheckIncome(BuildingData level, BuildingData nextLevel)
    {
        var hasIncome = level.HasCollect();
        if (!hasIncome)
            return;

        var maxIncomeBefore = level.GetCapCollectValue(minorLevel: level.GetLastMinorLevel());
        var maxIncomeAfter = nextLevel.GetCapCollectValue(minorLevel: 0);
        AddFaultUnless(maxIncomeAfter >= maxIncomeBefore, $"{nextLevel.id} holds less income than {level.id}");

        if (level.minorLevel is { } minorLevels)
            AddFaultUnless(minorLevels.collectData is not null, $"the minor levels of {level.id} don't improve its income");
    }

    [Fact]
    public void More_expensive_rent_houses_hold_more_income()
    {
        var housesByPrice = buildingPaths.Where(static path => path.buildingType == BuildingType.RENT_HOUSE)
            .OrderBy(static path => path.buildingsData[0].initialCost[0].price).ToArray();

        // compares each house with the next more expensive one, level by level
        foreach (var (cheapHouse, expensiveHouse) in housesByPrice.Zip(housesByPrice.Skip(1)))
            foreach (var (cheapLevel, expensiveLevel) in cheapHouse.buildingsData.Zip(expensiveHouse.buildingsData))
            {
                // the most that a house can hold until the player collects it
                var cheapMaxIncome = cheapLevel.GetCapCollectValue();
                var expensiveMaxIncome = expensiveLevel.GetCapCollectValue();
                AddFaultUnless(expensiveMaxIncome > cheapMaxIncome, $"{expensiveLevel.id} holds no more than {cheapLevel.id}");
            }

        Assert.Empty(faults);
    }

    [Fact]
    public void Building_ids_match_their_types_and_every_type_exists()
    {
        // no building may be stored twice, because the game would keep only one of the two
        var storedBuildingCount = settings.StoredSettingsFolder!.ReadSection("BuildingsConfig", static json => json.GetArrayLength());
        Assert.Equal(buildingPaths.Length, storedBuildingCount);
        Assert.Distinct(buildingPaths.SelectMany(static path => path.buildingsData).Select(static level => level.id));

        foreach (var path in buildingPaths)
            CheckBuildingPath(path);
        Assert.Empty(faults);

        AssertAllBuildingTypesExist();
        AssertMenuOffersAllHousesAndDecorations();
    }

    void CheckBuildingPath(BuildingPathData path)
    {
        // the id of a building without a type can begin with any word
        var requiredBeginning = path.buildingType == BuildingType.NONE ? "" : path.buildingType.ToString().ToLowerInvariant();
        AddFaultUnless(path.id.StartsWith(requiredBeginning) && path.id.EndsWith("_path"), $"{path.id} isn't named after its type");
        AddFaultUnless(path is { buildingLimits.Length: > 0, sizeOnGrid: { x: > 0, y: > 0 } }, $"{path.id} has no limit or size");
        AddFaultUnless(path.buildingsData.All(level => level.buildingType == path.buildingType), $"a level of {path.id} is of another type");
        CheckRequiredPlayerLevel(path);
    }

    /// <summary>Checks that the player may build a building from the same level on as own it, because its card only shows one level.</summary>
    void CheckRequiredPlayerLevel(BuildingPathData path)
    {
        var ownershipRequirements = path.buildingLimits[0].requirementsData;
        if (ownershipRequirements.Length != 1)
            return;

        var constructionRequirements = path.buildingsData[0].requirementsData;
        var isSameLevel = constructionRequirements.Length == 1 && constructionRequirements[0].value == ownershipRequirements[0].value;
        AddFaultUnless(isSameLevel, $"{path.id} may be owned before it can be built");
    }

    static void AssertAllBuildingTypesExist()
    {
        // these buildings must exist under exactly these ids
        string[] requiredIds = ["gallery_path", "assemble_path", "assemble_aircraft_path", "assemble_watercraft_path",
            "decoration_recreation_path", "decoration_square_path"];
        Assert.Empty(requiredIds.Except(buildingPaths.Select(static path => path.id)));

        // the player must be able to choose from many decorations and several houses
        Assert.True(buildingPaths.Count(static path => path.buildingType == BuildingType.DECORATION) >= 12);
        Assert.True(buildingPaths.Count(static path => path.buildingType == BuildingType.RENT_HOUSE) >= 4);

        // every other type must have at least one building; statues have their own settings
        var typesWithBuildings = Enum.GetValues<BuildingType>().Except([BuildingType.NONE, BuildingType.STATUE]);
        Assert.Empty(typesWithBuildings.Except(buildingPaths.Select(static path => path.buildingType)));

        // three assembly halls have the type ASSEMBLE; a search by this type must find the first one
        Assert.Equal("assemble_path", buildingDatabase.GetBuildingPathByBuildingType(BuildingType.ASSEMBLE)?.Data.id);
    }

    static bool IsHouseOrDecoration(BuildingType type) => type is BuildingType.RENT_HOUSE or BuildingType.DECORATION;

    static void AssertMenuOffersAllHousesAndDecorations()
    {
        var housesAndDecorations = buildingPaths.Where(static path => IsHouseOrDecoration(path.buildingType));
        var offeredIds = settings.Get<SettingsBuildingMenuUIScriptable>().Data.tabs.SelectMany(static tab => tab.entriesOnTab);
        Assert.Equal(housesAndDecorations.Select(static path => path.buildingsData[0].id).Order(), offeredIds.Order());
    }

    [Fact]
    public void Every_building_and_statue_has_a_model()
    {
        var buildingModels = buildingPaths.SelectMany(static path => path.buildingsData).Select(static level => level.addressableId);
        var statueModels = settings.Get<DatabaseStatueBuildingsScriptable>().RecordContainers.Select(static statue => statue.Data.id);
        string[] constructionSiteModels = ["construction_4x4", "closed_off"];

        var existingModels = new ModelLibrary(ContentFolder.GetSubfolderPath("models")).ModelNames;
        Assert.Empty(buildingModels.Concat(statueModels).Concat(constructionSiteModels).Except(existingModels));
    }

    [Fact]
    public void Every_material_has_a_picture_and_an_icon_for_texts() => Assert.All(Currencies.Materials, static material =>
    {
        var name = material.ToString();
        Assert.True(Icons.HasIcon(name.ToLowerInvariant()), $"There is no model material_{name.ToLowerInvariant()}");
        Assert.True(Enum.IsDefined(typeof(EnumIcons), name), $"{name} is missing in EnumIcons");
    });

    [Fact]
    public void Every_building_has_its_texts()
    {
        foreach (var languageFolder in Directory.GetDirectories(ContentFolder.GetSubfolderPath("texts")))
        {
            var language = Path.GetFileName(languageFolder);
            var buildingTexts = ReadTexts("Vantor4BuildingsLocalization", language);
            var decorationTexts = ReadTexts("Vantor4DecorationBuildingsLocalization", language);
            foreach (var level in buildingPaths.SelectMany(static path => path.buildingsData))
            {
                // houses and decorations have a table of their own, with other keys
                var (texts, keyPrefix) = IsHouseOrDecoration(level.buildingType)
                    ? (decorationTexts, level.GetDecorationNameKey())
                    : (buildingTexts, buildingDatabase.GetSuffixBuildingPath(level));
                foreach (var textKind in (string[])["name", "description", "construction"])
                    AddFaultUnless(texts.ContainsKey($"{keyPrefix}_building_{textKind}"), $"{language}: {level.id} has no {textKind}");
            }
        }

        Assert.Empty(faults);
    }

    static Dictionary<string, string> ReadTexts(string table, string language) => StringTables.GetTableFiles(table, language)
        .SelectMany(static file => GameJson.Deserialize<Dictionary<string, string>>(File.ReadAllText(file))!).ToDictionary();

    [Fact]
    public void City_lots_do_not_overlap()
    {
        var occupiedCells = new HashSet<GridCell>();
        foreach (var lot in lots)
            for (var x = 0; x < lot.size.x; x++)
                for (var y = 0; y < lot.size.y; y++)
                {
                    var isFree = occupiedCells.Add(new(lot.startCell.x + x, lot.startCell.y + y));
                    AddFaultUnless(isFree, $"{lot.id} lies on another lot");
                }

        Assert.Empty(faults);
    }

    [Fact]
    public void City_of_a_new_player_is_complete_but_most_buildings_are_broken()
    {
        AssertEachBuildingHasItsOwnLot();

        // players build their houses and decorations themselves, but own all other buildings from the beginning
        var expectedPaths = buildingPaths.Where(static path => !IsHouseOrDecoration(path.buildingType)).ToArray();
        foreach (var path in expectedPaths)
        {
            var ownedCount = newPlayerCity.GetAmountTypeBuilding(path.buildingType, path.id);
            Assert.Equal(GetLimitOfNewPlayer(path), ownedCount);
        }

        var expectedBuildingCount = expectedPaths.Sum(GetLimitOfNewPlayer);
        Assert.Equal(expectedBuildingCount, newPlayerCity.buildingsData.Count);

        var brokenCount = newPlayerCity.buildingsData.Count(static building => building.cityBuildingStatus == BuildingStatus.BROKEN);
        Assert.True(brokenCount > newPlayerCity.buildingsData.Count / 2);

        AssertStatuesMatchCollections();
    }

    /// <summary>Returns how many buildings of this kind a new player may own.</summary>
    static int GetLimitOfNewPlayer(BuildingPathData path) => path.buildingLimits[0].amount;

    /// <summary>Checks that a new player has the statues of all "big five" collections, and that each collection has a statue.</summary>
    static void AssertStatuesMatchCollections()
    {
        var statues = settings.Get<DatabaseStatueBuildingsScriptable>().RecordContainers.Select(static statue => statue.Data).ToArray();
        var bigFiveStatueIds = statues.Where(static statue => statue.statueType == CollectionType.BIG_5).Select(static statue => statue.id);
        var ownedStatueIds = newPlayerCity.statuesData.Select(static statue => statue.statueConfigId);
        Assert.Equal(bigFiveStatueIds, ownedStatueIds);

        // a statue has the same id as its collection
        var collectionIds = settings.Get<SettingsCollectionsScriptable>().Data.collections.Select(static collection => collection.collectionId);
        Assert.Equal(collectionIds, statues.Select(static statue => statue.id));
    }

    /// <summary>Checks that each building and statue of a new player has a lot of its own, and that at least one lot is still free.</summary>
    static void AssertEachBuildingHasItsOwnLot()
    {
        var lotsOfBuildings = newPlayerCity.buildingsData.Select(static building => building.lotConfigId);
        var lotsOfStatues = newPlayerCity.statuesData.Select(static statue => statue.lotConfigId);
        var usedLots = lotsOfBuildings.Concat(lotsOfStatues).ToArray();
        Assert.Distinct(usedLots);

        // the player must own the used lots, and the settings must contain the owned ones
        var ownedLots = newPlayerCity.lotsData.Select(static lot => lot.lotConfigId).ToArray();
        Assert.Empty(usedLots.Except(ownedLots));
        Assert.Empty(ownedLots.Except(lots.Select(static lot => lot.id)));

        var freeLot = newPlayerCity.GetFreeLotView();
        Assert.NotNull(freeLot);
    }
}
