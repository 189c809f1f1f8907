namespace Vantor.SettingsData;

/// <summary>How the build menu is divided.</summary>
public class SettingsBuildingMenuUIData : BaseData
{
    public BuildingMenuUITabData[] tabs = [];

    public BuildingMenuUITabData? GetTabByID(string id) => Array.Find(tabs, tab => tab.id == id);
}

public class BuildingMenuUITabData : BaseData
{
    public BuildingCategoryType tabType;

    /// <summary>The first levels of the buildings that it offers.</summary>
    public List<string> entriesOnTab = [];
}

/// <summary>What a tab of the build menu offers.</summary>
[TravelsByName(0)]
public enum BuildingCategoryType
{
    NONE = 0,
    COMMON = 1,
    DECORATION = 2,
    STATUE = 3,
    CITY_SKIN = 4,
    RENT_HOUSE = 5,
}
