namespace Vantor;

/// <summary>Where goals are shown.</summary>
public static class GoalPlaces
{
    extension(HelperCore)
    {
        /// <summary>Where in the city a mission's badge belongs; NONE for most buildings.</summary>
        public static MissionNotificationLocation BuildingTypeToMissionLocation(SettingsBuildingPathScriptable settingsBuildingPath) => settingsBuildingPath.Data switch
        {
            { buildingType: BuildingType.REPAIRSHOP } => MissionNotificationLocation.REPAIR,
            { buildingType: not BuildingType.ASSEMBLE and var type } => Enum.TryParse<MissionNotificationLocation>(type.ToString(), out var location) ? location : MissionNotificationLocation.NONE,
            { id: "assemble_path" } => MissionNotificationLocation.ASSEMBLE_VEHICLE,
            { id: "assemble_aircraft_path" } => MissionNotificationLocation.ASSEMBLE_AIRCRAFT,
            { id: "assemble_watercraft_path" } => MissionNotificationLocation.ASSEMBLE_WATERCRAFT,
            _ => MissionNotificationLocation.NONE,
        };

        /// <summary>The same by the id of a path; NONE for one that nobody knows.</summary>
        public static MissionNotificationLocation LocationOfPath(string pathId) =>
            Containers.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(pathId) is { } path ? HelperCore.BuildingTypeToMissionLocation(path) : MissionNotificationLocation.NONE;
    }
}
