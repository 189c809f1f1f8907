namespace Vantor.SettingsData;

/// <summary>The tabs of the menu for placing buildings.</summary>
public class SettingsBuildingMenuUIData : BaseData
{
    public BuildingMenuUITabData[] tabs = [];

    public BuildingMenuUITabData? GetTabByID(string id) => Array.Find(tabs, tab => tab.id == id);
}

public class BuildingMenuUITabData : BaseData
{
    public BuildingCategoryType tabType;

    /// <summary>The ids of the buildings on this tab. Each is the id of a building's first level.</summary>
    public List<string> entriesOnTab = [];
}

/// <summary>The kinds of tabs in the menu for placing buildings.</summary>
[SerializedByName(0)]
public enum BuildingCategoryType
{
    NONE = 0,
    COMMON = 1,
    DECORATION = 2,
    STATUE = 3,
    CITY_SKIN = 4,
    RENT_HOUSE = 5,
}
