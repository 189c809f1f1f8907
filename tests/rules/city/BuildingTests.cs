namespace Tests.Rules.City;

public class BuildingTests
{
    const string MillConfigId = "mill_path";
    const int SecondsPerHour = 3600;

    static readonly DateTime startTime = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>Creates the settings of a mill with these levels.</summary>
    static SettingsBuildingPathScriptable CreateMillSettings(params BuildingData[] levels)
    {
        var mill = new SettingsBuildingPathScriptable(MillConfigId);
        mill.Data.buildingsData = levels;
        mill.Data.settingsBuildingScriptables = Array.ConvertAll(levels, static level => new SettingsBuildingScriptable(level.id) { Data = level });

        // each level finds the other levels through the settings of the whole building
        foreach (var level in levels)
            level.settingsBuildingPath = mill;
        return mill;
    }

    /// <summary>Creates a player's mill, which has only this level, and started to earn at startTime.</summary>
    static BuildingSaveData CreateMill(BuildingData level)
    {
        CreateMillSettings(level); // links the level to the settings of the mill
        return new()
        {
            playerBuildingId = "mill",
            buildingConfigId = MillConfigId,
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
    [InlineData(SecondsPerHour - 1, 0, false)]
    [InlineData(SecondsPerHour, 10, false)]
    [InlineData(SecondsPerHour + 1, 10, true)]
    [InlineData(10 * SecondsPerHour, 30, true)]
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
        var levelWithoutIncome = new BuildingData { id = "mill_1", level = 1 };
        var mill = CreateMill(levelWithoutIncome);
        Assert.Null(mill.GetCurrentCollectValue(startTime));
        Assert.Null(mill.GetCapCollectValue());
        Assert.Null(mill.GetIncomePerMinute());
        Assert.Null(mill.GetCanCollectDateTime());
        Assert.False(mill.CanCollect(startTime));
    }

    /// <summary>The building level has 10 slots. Each of its minor levels adds half a slot, and the sum is rounded down only if the settings say so.</summary>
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
                benefitsData =
                [
                    new() { benefitType = BenefitType.SLOTS, value = 0.5f, rounding = isRounded },
                    new() { benefitType = BenefitType.TIME, value = 1 },
                ],
            },
        };
        Assert.Equal(expectedBenefit, level.GetBenefitValue(minorLevel, BenefitType.SLOTS));

        // the building level itself doesn't have this benefit, so those of its minor levels must not count
        Assert.Equal(0, level.GetBenefitValue(minorLevel, BenefitType.TIME));

        AssertNextSlots(level);
    }

    /// <summary>Checks at which minor level the next slot comes, if there are four minor levels and each adds half a slot.</summary>
    static void AssertNextSlots(BuildingData level)
    {
        // the first two minor levels together add a whole slot
        Assert.Equal(2, level.GetMinorLevelForNextSlot(currentMinorLevel: 0));

        // the game always ignores the last minor level here, although it would add another slot
        const int noNextSlot = -1;
        Assert.Equal(noNextSlot, level.GetMinorLevelForNextSlot(currentMinorLevel: 3));
    }

    [Fact]
    public void Lowest_building_level_with_a_required_benefit_is_found()
    {
        // the first level has too few slots for three items, so the second one is needed
        var mill = CreateMillSettings(CreateLevel(1, slots: 2), CreateLevel(2, slots: 4), CreateLevel(3, slots: 6));
        var firstLevel = mill.Data.GetFirstLevel()!.Data;
        Assert.Equal(2, firstLevel.GetRequiredLevelForBenefit(BenefitType.SLOTS, benefitAmount: 3));

        // no level has as many as seven slots
        Assert.Equal(int.MaxValue, firstLevel.GetRequiredLevelForBenefit(BenefitType.SLOTS, benefitAmount: 7));

        // there is no level after the last one
        Assert.Null(mill.Data.GetLastLevel()!.Data.GetNextLevelBuilding());

        // all levels share one name; its key is the id without the level's number
        Assert.Equal("old_mill", firstLevel.GetDecorationNameKey());

        static BuildingData CreateLevel(int number, int slots) =>
            new() { id = $"{number}_old_mill", level = number, benefitsData = [new() { benefitType = BenefitType.SLOTS, value = slots }] };
    }

    [Fact]
    public void Settings_without_a_number_of_minor_levels_mean_100() => Assert.Equal(100, GameJson.Deserialize<MinorLevelsData>("{}")!.amount);

    /// <summary>The player has a building of level 3. An archived building, which the player has moved to the storage, counts as well.</summary>
    [Theory]
    [InlineData(BuildingStatus.BROKEN, false, 0)]
    [InlineData(BuildingStatus.BUILDING, false, 0)]
    [InlineData(BuildingStatus.NORMAL, false, 3)]
    [InlineData(BuildingStatus.NORMAL, true, 3)]
    public void Broken_and_unfinished_buildings_do_not_count_for_requirements(BuildingStatus status, bool isArchived, int expectedLevel)
    {
        var city = new PlayerCityData();
        var buildings = isArchived ? city.archivedBuildingsData : city.buildingsData;
        buildings.Add(new() { buildingConfigId = MillConfigId, level = 3, cityBuildingStatus = status });
        Assert.Equal(expectedLevel, city.GetAmountRequirement(EnumType.BUILDING_MAJOR_LEVEL, MillConfigId));

        // a requirement for the player's level isn't about the city, so there must be no value for it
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
