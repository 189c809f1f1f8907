using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Schedules a notification for the end of a building's construction. Does nothing while the player visits another city.</summary>
public sealed class BuildingCompletedLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.PostPurchaseBuilding, EndpointType.PostCompleteBuilding, EndpointType.PostUpgradeBuilding, EndpointType.PostCompleteUpgradeBuilding,
    EndpointType.PostRepairBuilding, EndpointType.PostHurryUpBuilding, EndpointType.DeleteCityBuildingData)
{
    /// <summary>Schedules a notification for the end of each construction. Cancels those for buildings that aren't under construction.</summary>
    protected override void CheckActiveNotification()
    {
        if (GameData.Player.isVisitingCity)
            return;

        foreach (var building in GameData.PlayerCity.buildingsData)
        {
            var isUnderConstruction = building.cityBuildingStatus == BuildingStatus.BUILDING && building.endDateTime > ServerNow;
            if (isUnderConstruction)
                SendNotification(LocalNotificationFactory.NewBuildingNotification(building.playerBuildingId, building.endDateTime!.Value));
            else
                CancelNotification(BULDING_COMPLETED, building.playerBuildingId);
        }
    }
}

/// <summary>Creates the notification for the end of a building's construction.</summary>
public static class BuildingNotificationExtensions
{
    extension(LocalNotificationFactory)
    {
        public static LocalNotificationSettings NewBuildingNotification(string playerBuildingId, DateTime constructionEnd) =>
            LocalNotificationFactory.CreateNotification(BULDING_COMPLETED, playerBuildingId,
                LocalNotificationFactory.ToLocalTime(constructionEnd), "new_building_completed_notification");
    }
}
