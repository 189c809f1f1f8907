namespace Vantor.Tutorial;

/// <summary>A building by its id, or by what the tutorial's settings call it.</summary>
public class BuildingTargetId
{
    public BuildingTargetType buildingTargetType;
    public string buildingId = "";

    public string GetBuildingTargetId() => buildingTargetType == BuildingTargetType.LOCAL_BUILDING_ID ? buildingId
        : Containers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetBuildingId(buildingTargetType);
}
