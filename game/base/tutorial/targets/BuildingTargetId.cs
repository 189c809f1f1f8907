namespace Vantor.Tutorial;

/// <summary>A building by its id, or by what the tutorial's settings call it.</summary>
public class BuildingTargetId
{
    public BuildingTargetType buildingTargetType;
    public string buildingId = "";

    public string GetBuildingTargetId() => buildingTargetType == BuildingTargetType.LOCAL_BUILDING_ID ? buildingId
        : Containers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetBuildingId(buildingTargetType);

    /// <summary>The building at a level. The id names its path, or any of its levels.</summary>
    public BuildingData? GetSettings(int level)
    {
        var (buildings, id) = (Containers.Get<DatabaseBuildingsScriptable>(), GetBuildingTargetId());
        return (buildings.GetBuildingPathById(id) ?? buildings.GetBuildingPathByBuildingConfigId(id))?.Data.GetSettingsBuildingByLevel(level)?.Data;
    }
}
