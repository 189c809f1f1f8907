namespace Vantor.Tutorial;

/// <summary>Identifies a building by its id, or by a name from the tutorial settings.</summary>
public class BuildingTargetId
{
    public BuildingTargetType buildingTargetType;
    public string buildingId = "";

    public string GetBuildingTargetId() => buildingTargetType == BuildingTargetType.LOCAL_BUILDING_ID ? buildingId
        : GameData.TutorialSettings.tutorialValues.GetBuildingId(buildingTargetType);

    /// <summary>Returns the settings of the building at this level, or null if there are none.</summary>
    public BuildingData? GetBuildingSettings(int level)
    {
        var buildings = GameData.Get<DatabaseBuildingsScriptable>();
        var id = GetBuildingTargetId();
        return (buildings.GetBuildingPathById(id) ?? buildings.GetBuildingPathByBuildingConfigId(id))?.Data.GetSettingsBuildingByLevel(level)?.Data;
    }
}
