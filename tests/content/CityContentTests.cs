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
            foreach (var (level, next) in path.buildingsData.Zip(path.buildingsData.Skip(1)))
            {
                AddFaultUnless(next.level == level.level + 1, $"{next.id} doesn't follow {level.id}");
                var steps = level.GetLastMinorLevel();
                AddFaultUnless(next.finalCost.Length > 0 && next.networth > level.networth + level.GetNwFromMinorLevels(steps),
                    $"{next.id} costs or adds nothing");
                foreach (var benefit in level.benefitsData)
                {
                    var before = level.GetBenefitValue(steps, benefit.benefitType);
                    var after = next.GetBenefitValue(0, benefit.benefitType);
                    AddFaultUnless(after > 0 && (benefit.benefitType == BenefitType.TIME ? after <= before : after >= before),
                        $"{next.id}: {benefit.benefitType} falls from {before} to {after}");
                }

                AddFaultUnless(level.GetCapCollectValue(steps) <= next.GetCapCollectValue() || !level.HasCollect(), $"{next.id} earns less than {level.id}");
                AddFaultUnless(!level.HasCollect() || level.minorLevel is null or { collectData: not null },
                    $"{level.id}: its minor levels have no collectData");
            }

        Assert.Empty(faults);
    }

    [Fact]
    public void More_expensive_rent_houses_hold_more_income()
    {
        var houses = buildingPaths.Where(static path => path.buildingType == BuildingType.RENT_HOUSE)
            .OrderBy(static path => path.buildingsData[0].initialCost[0].price).ToArray();
        foreach (var (cheap, dear) in houses.Zip(houses.Skip(1)).SelectMany(static pair => pair.First.buildingsData.Zip(pair.Second.buildingsData)))
            AddFaultUnless(dear.GetCapCollectValue() > cheap.GetCapCollectValue(), $"{dear.id} holds no more than {cheap.id}");
        Assert.Empty(faults);
    }

    [Fact]
    public void Building_ids_match_their_types_and_every_type_exists()
    {
        // no building may be defined twice, which could happen, because the section is spread over several files
        Assert.Equal(buildingPaths.Length, settings.StoredSettingsFolder!.ReadSection("BuildingsConfig", static json => json.GetArrayLength()));
        Assert.Distinct(buildingPaths.SelectMany(static path => path.buildingsData).Select(static level => level.id));
        foreach (var path in buildingPaths)
        {
            var type = path.buildingType == BuildingType.NONE ? "" : path.buildingType.ToString().ToLowerInvariant();
            AddFaultUnless(path.id.StartsWith(type) && path.id.EndsWith("_path"), $"{path.id} isn't named after its type");
            AddFaultUnless(path is { buildingLimits.Length: > 0, sizeOnGrid: { x: > 0, y: > 0 } }, $"{path.id} has no limit or size");
            AddFaultUnless(path.buildingsData.All(level => level.buildingType == path.buildingType), $"a level of {path.id} is of another type");

            // owning a building must require the same player level as constructing it, because the building's card only shows the first of them
            AddFaultUnless(path.buildingLimits[0].requirementsData is not [var limit]
                || path.buildingsData[0].requirementsData is [var first] && first.value == limit.value, $"{path.id} may be owned before it can be built");
        }

        Assert.Empty(new[] { "gallery_path", "assemble_path", "assemble_aircraft_path",
            "assemble_watercraft_path", "decoration_recreation_path", "decoration_square_path" }
            .Except(buildingPaths.Select(static path => path.id)));
        Assert.Empty(Enum.GetValues<BuildingType>().Except([BuildingType.NONE, BuildingType.STATUE])
            .Except(buildingPaths.Select(static path => path.buildingType)));
        Assert.Equal("assemble_path", buildingDatabase.GetBuildingPathByBuildingType(BuildingType.ASSEMBLE)?.Data.id);
        Assert.True(buildingPaths.Count(static path => path.buildingType == BuildingType.DECORATION) >= 12);
        Assert.True(buildingPaths.Count(static path => path.buildingType == BuildingType.RENT_HOUSE) >= 4);

        var offered = settings.Get<SettingsBuildingMenuUIScriptable>().Data.tabs.SelectMany(static tab => tab.entriesOnTab);
        Assert.Equal(buildingPaths.Where(static path => path.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE)
            .Select(static path => path.buildingsData[0].id).Order(), offered.Order());
        Assert.Empty(faults);
    }

    [Fact]
    public void Every_building_and_statue_has_a_model()
    {
        var models = new ModelLibrary(ContentFolder.GetSubfolderPath("models"));
        string[] sites = ["construction_4x4", "closed_off"];
        Assert.Empty(buildingPaths.SelectMany(static path => path.buildingsData).Select(static level => level.addressableId)
            .Concat(settings.Get<DatabaseStatueBuildingsScriptable>().RecordContainers.Select(static statue => statue.Data.id))
            .Concat(sites).Distinct().Except(models.ModelNames));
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
        foreach (var language in Directory.GetDirectories(ContentFolder.GetSubfolderPath("texts")))
        {
            var buildings = Read("Vantor4BuildingsLocalization");
            var decorations = Read("Vantor4DecorationBuildingsLocalization");
            foreach (var level in buildingPaths.SelectMany(static path => path.buildingsData))
                foreach (var text in (string[])["name", "description", "construction"])
                    if (level.buildingType is BuildingType.DECORATION or BuildingType.RENT_HOUSE)
                        AddFaultUnless(decorations.ContainsKey($"{level.GetDecorationNameKey()}_building_{text}"),
                            $"{Path.GetFileName(language)}: {level.id} has no {text}");
                    else
                        AddFaultUnless(buildings.ContainsKey($"{buildingDatabase.GetSuffixBuildingPath(level)}_building_{text}"),
                            $"{Path.GetFileName(language)}: {level.id} has no {text}");

            Dictionary<string, string> Read(string table) => StringTables.GetTableFiles(table, Path.GetFileName(language))
                .SelectMany(static file => GameJson.Deserialize<Dictionary<string, string>>(File.ReadAllText(file))!).ToDictionary();
        }

        Assert.Empty(faults);
    }

    [Fact]
    public void City_lots_do_not_overlap()
    {
        var taken = new Dictionary<GridCell, string>();
        foreach (var lot in lots)
            for (var x = 0; x < lot.size.x; x++)
                for (var y = 0; y < lot.size.y; y++)
                    AddFaultUnless(taken.TryAdd(new(lot.startCell.x + x, lot.startCell.y + y), lot.id), $"{lot.id} lies on another lot");
        Assert.Empty(faults);
    }

    [Fact]
    public void City_of_a_new_player_has_all_buildings_and_most_are_broken()
    {
        var used = newPlayerCity.buildingsData.Select(static building => building.lotConfigId)
            .Concat(newPlayerCity.statuesData.Select(static statue => statue.lotConfigId)).ToArray();
        Assert.Distinct(used);
        Assert.Empty(used.Except(newPlayerCity.lotsData.Select(static lot => lot.lotConfigId)));
        Assert.Empty(newPlayerCity.lotsData.Select(static lot => lot.lotConfigId).Except(lots.Select(static lot => lot.id)));
        Assert.NotNull(newPlayerCity.GetFreeLotView());

        var mine = buildingPaths.Where(static path => path.buildingType is not (BuildingType.DECORATION or BuildingType.RENT_HOUSE)).ToArray();
        Assert.All(mine, static path => Assert.Equal(path.buildingLimits[0].amount, newPlayerCity.GetAmountTypeBuilding(path.buildingType, path.id)));
        Assert.Equal(mine.Sum(static path => path.buildingLimits[0].amount), newPlayerCity.buildingsData.Count);
        Assert.True(
            newPlayerCity.buildingsData.Count(static building => building.cityBuildingStatus == BuildingStatus.BROKEN) > newPlayerCity.buildingsData.Count / 2);

        var monuments = settings.Get<DatabaseStatueBuildingsScriptable>().RecordContainers
            .Where(static statue => statue.Data.statueType == CollectionType.BIG_5);
        Assert.Equal(monuments.Select(static statue => statue.Data.id), newPlayerCity.statuesData.Select(static statue => statue.statueConfigId));
        Assert.Equal(settings.Get<SettingsCollectionsScriptable>().Data.collections.Select(static collection => collection.collectionId),
            settings.Get<DatabaseStatueBuildingsScriptable>().RecordContainers.Select(static statue => statue.Data.id));
    }
}
