namespace Vantor.RuntimeData;

public static class MissionExtensions
{
    extension(PlayerMissionData mission)
    {
        /// <summary>The place at which the player can do something for his mission.</summary>
        public MissionNotificationLocation GetNotificationLocation() => mission.type switch
        {
            MissionType.OWN_DECORATION_X_AMOUNT_Y => MissionNotificationLocation.BUILDING_MENU,
            MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y or MissionType.REFORM_BUIDING_X => mission.@params is [var id, ..]
                && Containers.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(id) is { } path ? HelperCore.BuildingTypeToMissionLocation(path) : MissionNotificationLocation.NONE,
            MissionType.OWN_X_CATALOG_ITEMS => MissionNotificationLocation.CATALOG,
            MissionType.APPRAISE_X_ITEMS_COLLEGE => MissionNotificationLocation.COLLEGE,
            MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y or MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y or MissionType.EARN_X_SC_PAWNSHOP => MissionNotificationLocation.PAWNSHOP,
            MissionType.HAVE_X_ITEMS_COLLECTION_Y or MissionType.HAVE_COLLECTION_X_COMPLETED_Y_TIMES => MissionNotificationLocation.COLLECTION,
            MissionType.CLEAN_X_ITEMS => MissionNotificationLocation.CLEANING,
            MissionType.REPAIR_X_ITEMS => MissionNotificationLocation.REPAIR,
            MissionType.DISMANTLE_X_ITEMS => MissionNotificationLocation.DISMANTLE,
            MissionType.START_X_ASSEMBLE => mission.@params is [var name, ..] && Enum.TryParse<MissionNotificationLocation>(name, out var workshop) ? workshop : MissionNotificationLocation.NONE,
            MissionType.REACH_X_NW_GALLERY or MissionType.OWN_X_ROOMS_GALLERY => MissionNotificationLocation.GALLERY,
            _ => MissionNotificationLocation.NONE,
        };
    }
}
