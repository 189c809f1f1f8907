namespace Vantor.Tutorial;

/// <summary>Identifies a building by its id, or by a name from the tutorial settings.</summary>
public class BuildingTargetId
{
    public BuildingTargetType buildingTargetType;
    public string buildingId = "";

    /// <summary>Returns the building's id: <see cref="buildingId"/>, or the id that the tutorial settings have for <see cref="buildingTargetType"/>.</summary>
    public string GetBuildingTargetId() =>
        buildingTargetType == BuildingTargetType.LOCAL_BUILDING_ID
            ? buildingId
            : GameData.TutorialSettings.tutorialValues.GetBuildingId(buildingTargetType);

    /// <summary>Returns the settings of the building at this level, or null if there are none.</summary>
    public BuildingData? FindBuildingSettings(int level)
    {
        var buildings = GameData.Get<DatabaseBuildingsScriptable>();
        var id = GetBuildingTargetId();

        // A building path contains all levels of a building. The ID belongs either to the path, or to one of its levels.
        var buildingPath = buildings.GetBuildingPathById(id);
        buildingPath ??= buildings.GetBuildingPathByBuildingConfigId(id);
        return buildingPath?.Data.GetSettingsBuildingByLevel(level)?.Data;
    }
}
