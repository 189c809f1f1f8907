using static Vantor.LocalNotificationType;

namespace Vantor;

/// <summary>Rings when a building's scaffold comes down. In another player's city it rests.</summary>
public sealed class BuildingCompletedLocalNotification() : LocalNotificationTriggerComponent(
    EndpointType.PostPurchaseBuilding, EndpointType.PostCompleteBuilding, EndpointType.PostUpgradeBuilding, EndpointType.PostCompleteUpgradeBuilding,
    EndpointType.PostRepairBuilding, EndpointType.PostHurryUpBuilding, EndpointType.DeleteCityBuildingData)
{
    protected override void CheckActiveNotification()
    {
        if (Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity)
            return;
        foreach (var building in Containers.Get<RuntimePlayerCityScriptable>().Data.buildingsData)
            if (building.cityBuildingStatus == BuildingStatus.BUILDING && building.endDateTime > ServerNow)
                SendNotification(LocalNotificationFactory.NewBuildingNotification(building.playerBuildingId, building.endDateTime.Value));
            else
                CancelNotification(BULDING_COMPLETED, building.playerBuildingId);
    }
}

public static class BuildingNotifications
{
    extension(LocalNotificationFactory)
    {
        public static LocalNotificationSettings NewBuildingNotification(string playerBuildingId, DateTime end) =>
            LocalNotificationFactory.Make(BULDING_COMPLETED, playerBuildingId, LocalNotificationFactory.ToLocal(end), "new_building_completed_notification");
    }
}
