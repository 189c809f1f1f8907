namespace Vantor.SettingsData;

/// <summary>A building path: one building with all its levels.</summary>
public class BuildingPathData : BaseData
{
    /// <summary>True for the path that is used when a building is searched by its type.</summary>
    public bool featureBuilding;
    public BuildingType buildingType;

    /// <summary>How many of these buildings a player may own.</summary>
    public LimitsBuildingData[] buildingLimits = [];
    public GridCell sizeOnGrid;
    public BuildingData[] buildingsData = [];

    /// <summary>The containers of the levels, in the same order as buildingsData.</summary>
    [JsonIgnore] public SettingsBuildingScriptable[] settingsBuildingScriptables = [];

    /// <summary>Returns the highest limit whose requirements the player meets, or null if the player may not own any.</summary>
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

    /// <summary>Returns the next level above currentLevel that has this benefit.</summary>
    public SettingsBuildingScriptable? GetNextLevelWithTypeBenefit(int currentLevel, BenefitType benefitType) =>
        Array.Find(settingsBuildingScriptables, building => building.Data.level > currentLevel && building.Data.GetBenefitValue(0, benefitType) > 0);

    public SettingsBuildingScriptable? GetLastLevel() => settingsBuildingScriptables.MaxBy(static building => building.Data.level);
}

/// <summary>Allows this number of buildings if the player meets all requirements.</summary>
public class LimitsBuildingData
{
    public int amount;
    public RequirementDataWithString[] requirementsData = [];
}
