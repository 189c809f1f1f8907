namespace Vantor.SettingsData;

/// <summary>One building with all its levels.</summary>
public class BuildingPathData : BaseData
{
    /// <summary>The one by which its type is found.</summary>
    public bool featureBuilding;
    public BuildingType buildingType;

    /// <summary>How many of it a player may own.</summary>
    public LimitsBuildingData[] buildingLimits = [];
    public GridCell sizeOnGrid;
    public BuildingData[] buildingsData = [];

    /// <summary>The levels' containers, in the same order.</summary>
    [JsonIgnore] public SettingsBuildingScriptable[] settingsBuildingScriptables = [];

    /// <summary>The highest limit whose requirements a player meets; none when he may not own any.</summary>
    public LimitsBuildingData? GetLimitsBuildingData(PlayerStatusData status, PlayerCityData city) => GetLimit(buildingLimits, status, city);

    public static LimitsBuildingData? GetLimit(LimitsBuildingData[] limits, PlayerStatusData status, PlayerCityData city)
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

    /// <summary>The next level above a number that has a benefit.</summary>
    public SettingsBuildingScriptable? GetNextLevelWithTypeBenefit(int currentLevel, BenefitType benefitType) =>
        Array.Find(settingsBuildingScriptables, building => building.Data.level > currentLevel && building.Data.GetBenefitValue(0, benefitType) > 0);

    public SettingsBuildingScriptable? GetLastLevel() => settingsBuildingScriptables.MaxBy(static building => building.Data.level);
}

/// <summary>A number of buildings, for who meets all requirements.</summary>
public class LimitsBuildingData
{
    public int amount;
    public RequirementDataWithString[] requirementsData = [];
}
