namespace Tests.Rules.City;

public class BuildingTests
{
    static readonly DateTime startTime = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>Creates the settings of a building with these levels, and links the levels to each other.</summary>
    static SettingsBuildingPathScriptable CreatePath(params BuildingData[] levels)
    {
        var path = new SettingsBuildingPathScriptable("mill_path");
        path.Data.buildingsData = levels;
        path.Data.settingsBuildingScriptables = Array.ConvertAll(levels, level =>
        {
            level.settingsBuildingPath = path;
            return new SettingsBuildingScriptable(level.id) { Data = level };
        });
        return path;
    }

    /// <summary>Creates a building that belongs to a player, and started to earn at startTime.</summary>
    static BuildingSaveData CreateMill(BuildingData level)
    {
        CreatePath(level);
        return new()
        {
            playerBuildingId = "mill",
            buildingConfigId = "mill_path",
            level = level.level,
            minorLevel = 0,
            cityBuildingStatus = BuildingStatus.NORMAL,
            collectDataStartTime = startTime,
            settingsBuildingScriptable = level.GetCurrentLevelBuilding(),
        };
    }

    /// <summary>Creates a building level that earns 10 coins an hour.</summary>
    static BuildingData CreateEarningLevel(float maxMinutes = 180) =>
        new()
        {
            id = "mill_1",
            level = 1,
            collectData = new() { amount = 10, collectType = CurrencyType.SC, timeMin = 60, timeCapMin = maxMinutes },
        };

    /// <summary>The mill earns 10 coins an hour, for at most three hours. They can be collected a moment after the first hour.</summary>
    [Theory]
    [InlineData(59 * 60 + 59, 0, false)]
    [InlineData(60 * 60, 10, false)]
    [InlineData(60 * 60 + 1, 10, true)]
    [InlineData(10 * 60 * 60, 30, true)]
    public void Income_grows_in_whole_periods_up_to_the_cap(int elapsedSeconds, int expectedIncome, bool canCollect)
    {
        var mill = CreateMill(CreateEarningLevel());
        var now = startTime.AddSeconds(elapsedSeconds);
        Assert.Equal(expectedIncome, mill.GetCurrentCollectValue(now));
        Assert.Equal(canCollect, mill.CanCollect(now));

        // the income of a damaged building can't be collected
        mill.cityBuildingStatus = BuildingStatus.MAINTENANCE;
        Assert.False(mill.CanCollect(now));
    }

    [Fact]
    public void Income_cap_counts_only_whole_periods()
    {
        var mill = CreateMill(CreateEarningLevel(maxMinutes: 150));
        Assert.Equal(20, mill.GetCapCollectValue()); // for two hours, without the half hour that remains
    }

    [Fact]
    public void Income_values_of_a_building_without_income_are_null()
    {
        var shed = CreateMill(new() { id = "shed", level = 1 });
        Assert.Null(shed.GetCurrentCollectValue(startTime));
        Assert.Null(shed.GetCapCollectValue());
        Assert.Null(shed.GetIncomePerMinute());
        Assert.Null(shed.GetCanCollectDateTime());
        Assert.False(shed.CanCollect(startTime));
    }

    /// <summary>The building level has 10 slots, and each minor level adds half a slot.</summary>
    [Theory]
    [InlineData(true, 1, 10)]
    [InlineData(true, 2, 11)]
    [InlineData(true, 3, 11)]
    [InlineData(false, 3, 11.5f)]
    public void Minor_levels_add_to_the_benefits_of_a_building_level(bool isRounded, int minorLevel, float expectedBenefit)
    {
        var level = new BuildingData
        {
            benefitsData = [new() { benefitType = BenefitType.SLOTS, value = 10 }],
            minorLevel = new()
            {
                amount = 4,
                benefitsData = [new() { benefitType = BenefitType.SLOTS, value = 0.5f, rounding = isRounded },
                    new() { benefitType = BenefitType.TIME, value = 1 }],
            },
        };
        Assert.Equal(expectedBenefit, level.GetBenefitValue(minorLevel, BenefitType.SLOTS));

        // this benefit must be 0, because only the minor levels within the building level define it, and not the building level itself
        Assert.Equal(0, level.GetBenefitValue(minorLevel, BenefitType.TIME));

        // the first two minor levels together add a whole slot
        Assert.Equal(2, level.GetMinorLevelForNextSlot(currentMinorLevel: 0));

        // the next whole slot comes with minor level 4, but this is the last one, which the method ignores
        const int noNextSlot = -1;
        Assert.Equal(noNextSlot, level.GetMinorLevelForNextSlot(currentMinorLevel: 3));
    }

    [Fact]
    public void Lowest_building_level_with_a_required_benefit_is_found()
    {
        // the three levels have 2, 4 and 6 slots
        var path = CreatePath([.. Enumerable.Range(1, 3).Select(static level =>
            new BuildingData { id = $"{level}_old_mill", level = level, benefitsData = [new() { benefitType = BenefitType.SLOTS, value = level * 2 }] })]);
        var firstLevel = path.Data.GetFirstLevel()!.Data;
        Assert.Equal(2, firstLevel.GetRequiredLevelForBenefit(BenefitType.SLOTS, benefitAmount: 3));

        // no level has seven slots
        Assert.Equal(int.MaxValue, firstLevel.GetRequiredLevelForBenefit(BenefitType.SLOTS, benefitAmount: 7));

        // there is no level after the last one
        Assert.Null(path.Data.GetLastLevel()!.Data.GetNextLevelBuilding());

        // the key of the building's name is the id without the number
        Assert.Equal("old_mill", firstLevel.GetDecorationNameKey());
    }

    [Fact]
    public void Settings_without_a_number_of_minor_levels_mean_100() => Assert.Equal(100, GameJson.Deserialize<MinorLevelsData>("{}")!.amount);

    /// <summary>The building has level 3. It also counts if the player has stored it.</summary>
    [Theory]
    [InlineData(BuildingStatus.BROKEN, false, 0)]
    [InlineData(BuildingStatus.BUILDING, false, 0)]
    [InlineData(BuildingStatus.NORMAL, false, 3)]
    [InlineData(BuildingStatus.NORMAL, true, 3)]
    public void Broken_and_unfinished_buildings_do_not_count_for_requirements(BuildingStatus status, bool isArchived, int expectedLevel)
    {
        var city = new PlayerCityData();
        var buildings = isArchived ? city.archivedBuildingsData : city.buildingsData;
        buildings.Add(new() { buildingConfigId = "mill_path", level = 3, cityBuildingStatus = status });
        Assert.Equal(expectedLevel, city.GetAmountRequirement(EnumType.BUILDING_MAJOR_LEVEL, "mill_path"));

        // the city knows nothing about requirements for the player's level
        Assert.Null(city.GetAmountRequirement(EnumType.STATUS, "LEVEL"));
    }

    [Theory]
    [InlineData(CollectionType.NORMAL, 0, StatuesLevel.BRONZE)]
    [InlineData(CollectionType.NORMAL, 1, StatuesLevel.BRONZE)]
    [InlineData(CollectionType.NORMAL, 3, StatuesLevel.GOLD)]
    [InlineData(CollectionType.SPECIAL, 1, StatuesLevel.GOLD)]
    public void Statue_metal_depends_on_the_statue_type_and_level(CollectionType type, int level, StatuesLevel expected) =>
        Assert.Equal(expected, StatueBuildingData.GetStatueLevel(new() { statueType = type }, level));

    [Fact]
    public void Unknown_building_type_in_JSON_is_read_as_NONE()
    {
        var city = GameJson.Deserialize<PlayerCityData>(
            """{ "BuildingsData": [ { "buildingType": "VOLCANO", "cityBuildingStatus": "NORMAL" } ], "other": 1 }""")!;
        var building = city.buildingsData[0];
        Assert.Equal(BuildingType.NONE, building.buildingType);

        // the other values must still be read, and those that are missing must have their default
        Assert.Equal(BuildingStatus.NORMAL, building.cityBuildingStatus);
        Assert.Equal(-1, building.level);
    }
}
