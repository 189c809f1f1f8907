namespace Vantor.SettingsData;

/// <summary>A building with all its levels, which is called a building path.</summary>
public class BuildingPathData : BaseData
{
    /// <summary>True if a search by <see cref="buildingType" /> can return this building.
    /// Such a search ignores all buildings for which this is false.</summary>
    public bool featureBuilding;
    public BuildingType buildingType;

    /// <summary>The numbers of buildings of this kind that a player may own, each with its requirements.</summary>
    public LimitsBuildingData[] buildingLimits = [];
    public GridCell sizeOnGrid;
    public BuildingData[] buildingsData = [];

    /// <summary>The settings container of each level, in the same order as buildingsData.</summary>
    [JsonIgnore]
    public SettingsBuildingScriptable[] settingsBuildingScriptables = [];

    /// <summary>Returns the highest of the <see cref="buildingLimits" /> whose requirements the player meets now.
    /// The result is null if the player may not own any building of this kind.</summary>
    public LimitsBuildingData? GetLimitsBuildingData(PlayerStatusData status, PlayerCityData city) => FindHighestLimit(buildingLimits, status, city);

    public static LimitsBuildingData? FindHighestLimit(LimitsBuildingData[] limits, PlayerStatusData status, PlayerCityData city)
    {
        LimitsBuildingData? highest = null;
        foreach (var limit in limits)
            if (limit.amount > (highest?.amount ?? 0) && status.CheckRequirements(limit.requirementsData, city))
                highest = limit;
        return highest;
    }

    public SettingsBuildingScriptable? GetSettingsBuildingByLevel(int level) =>
        Array.Find(settingsBuildingScriptables, building => building.Data.level == level);

    public bool CheckBuildingPath(string pathId) => id == pathId;

    public SettingsBuildingScriptable? GetFirstLevel() => settingsBuildingScriptables.MinBy(static building => building.Data.level);

    /// <summary>Returns the first level above currentLevel that has this benefit, or null if there is none.</summary>
    public SettingsBuildingScriptable? GetNextLevelWithTypeBenefit(int currentLevel, BenefitType benefitType) =>
        Array.Find(settingsBuildingScriptables, building => building.Data.level > currentLevel && building.Data.GetBenefitValue(0, benefitType) > 0);

    public SettingsBuildingScriptable? GetLastLevel() => settingsBuildingScriptables.MaxBy(static building => building.Data.level);
}

/// <summary>A number of buildings of one kind that a player may own, and the requirements for owning so many.</summary>
public class LimitsBuildingData
{
    public int amount;
    public RequirementDataWithString[] requirementsData = [];
}
