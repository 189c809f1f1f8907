namespace Vantor;

/// <summary>Finds the places in the city at which missions show their badges.</summary>
public static class MissionNotificationLocationExtensions
{
    extension(HelperCore)
    {
        /// <summary>Returns the place of a building's mission badge, or NONE for a building to which no mission leads.</summary>
        public static MissionNotificationLocation BuildingTypeToMissionLocation(SettingsBuildingPathScriptable settingsBuildingPath) =>
            settingsBuildingPath.Data switch
            {
                { buildingType: BuildingType.REPAIRSHOP } => MissionNotificationLocation.REPAIR,
                { buildingType: not BuildingType.ASSEMBLE and var type } =>
                    Enum.TryParse<MissionNotificationLocation>(type.ToString(), out var location) ? location : MissionNotificationLocation.NONE,
                { id: "assemble_path" } => MissionNotificationLocation.ASSEMBLE_VEHICLE,
                { id: "assemble_aircraft_path" } => MissionNotificationLocation.ASSEMBLE_AIRCRAFT,
                { id: "assemble_watercraft_path" } => MissionNotificationLocation.ASSEMBLE_WATERCRAFT,
                _ => MissionNotificationLocation.NONE,
            };

        /// <summary>Returns the place of the mission badge for the building with this configuration ID, or NONE if the ID is unknown.</summary>
        public static MissionNotificationLocation GetMissionNotificationLocation(string buildingConfigId) =>
            GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(buildingConfigId) is { } path
                ? HelperCore.BuildingTypeToMissionLocation(path)
                : MissionNotificationLocation.NONE;
    }
}
