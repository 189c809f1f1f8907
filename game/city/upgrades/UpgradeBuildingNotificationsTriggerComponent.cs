namespace Vantor;

/// <summary>The building can rise, and nothing else waits there.</summary>
public class UpgradeBuildingNotificationsTriggerComponent : BuildingBaseNotificationComponent
{
    public UpgradeBuildingNotificationsTriggerComponent() => (notificationType, icon) = (CityNotificationType.UPGRADE, "up");

    public override bool CheckActiveNotification() =>
        Player.currentCity.buildingsData.Find(building => building.playerBuildingId == badge.BuildingId) is { } record && CanRise(record);

    /// <summary>Its small steps are done, no builders are at work, and the player has all that the next level asks for.</summary>
    public static bool CanRise(BuildingSaveData record) =>
        !record.IsMaxLevel() && !record.IsDoingMinorLevels() && !record.IsUpgradeInProgress() && record.GetAmountUnfulfilledRequirementsAndCosts() == 0;
}

/// <summary>Counts the buildings that can rise, or have risen.</summary>
public class UpgradeMenuNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount()
    {
        var buildings = Containers.Get<RuntimePlayerCityScriptable>().Data.GetUpgradeMenuBuildings();
        buildings.ForEach(building => nextLook.Add(building.endDateTime));
        return buildings.Count(static building =>
            building.IsUpgradeInProgress() ? building.CheckEndDateTime(GameTimeController.GetServerCurrentTime()) : UpgradeBuildingNotificationsTriggerComponent.CanRise(building));
    }
}
