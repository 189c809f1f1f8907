namespace Vantor;

/// <summary>Finds the places in the city at which missions show their badges.</summary>
public static class MissionNotificationLocationExtensions
{
    extension(HelperCore)
    {
        /// <summary>Returns the place of a building's mission badge, or NONE for a building to which no mission leads.</summary>
        public static MissionNotificationLocation BuildingTypeToMissionLocation(SettingsBuildingPathScriptable settingsBuildingPath)
        {
            var buildingPath = settingsBuildingPath.Data;
            if (buildingPath.buildingType == BuildingType.ASSEMBLE)
                return GetVehicleHallLocation(buildingPath.id);
            if (buildingPath.buildingType == BuildingType.REPAIRSHOP)
                return MissionNotificationLocation.REPAIR;

            // the places of all other buildings have the same names as the types of these buildings
            var isKnown = Enum.TryParse<MissionNotificationLocation>(buildingPath.buildingType.ToString(), out var location);
            return isKnown ? location : MissionNotificationLocation.NONE;
        }

        /// <summary>Returns the place of the mission badge for the building with this configuration ID, or NONE if the ID is unknown.</summary>
        public static MissionNotificationLocation GetMissionNotificationLocation(string buildingConfigId)
        {
            var buildingPath = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(buildingConfigId);
            return buildingPath is null ? MissionNotificationLocation.NONE : HelperCore.BuildingTypeToMissionLocation(buildingPath);
        }
    }

    static MissionNotificationLocation GetVehicleHallLocation(string buildingConfigId) => buildingConfigId switch
    {
        "assemble_path" => MissionNotificationLocation.ASSEMBLE_VEHICLE,
        "assemble_aircraft_path" => MissionNotificationLocation.ASSEMBLE_AIRCRAFT,
        "assemble_watercraft_path" => MissionNotificationLocation.ASSEMBLE_WATERCRAFT,
        _ => MissionNotificationLocation.NONE,
    };
}
