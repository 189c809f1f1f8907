namespace Vantor;

/// <summary>Badge of a building that can be upgraded. It is shown only if the building has no other badge.</summary>
public class UpgradeBuildingNotificationsTriggerComponent : BuildingBaseNotificationComponent
{
    public UpgradeBuildingNotificationsTriggerComponent()
    {
        notificationType = CityNotificationType.UPGRADE;
        smallBadgeIcon = "up";
    }

    public override bool CheckActiveNotification()
    {
        var building = GameData.PlayerCity.buildingsData.Find(building => building.playerBuildingId == badge.BuildingId);
        return building is not null && CanStartMajorUpgrade(building);
    }

    /// <summary>
    /// Returns whether a building can start the upgrade to its next major level: all small upgrades before it (minor levels) are bought, no upgrade is running,
    /// and the player has everything that is required.
    /// </summary>
    public static bool CanStartMajorUpgrade(BuildingSaveData record)
    {
        var isMajorLevelNext = !record.IsMaxLevel() && !record.IsDoingMinorLevels();
        if (!isMajorLevelNext || record.IsUpgradeInProgress())
            return false;

        return record.GetAmountUnfulfilledRequirementsAndCosts() == 0;
    }
}

/// <summary>Counts the buildings that can be upgraded and those whose upgrade is finished.</summary>
public class UpgradeMenuNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount()
    {
        var buildings = GameData.PlayerCity.GetUpgradeMenuBuildings();
        // the number changes when an upgrade ends
        buildings.ForEach(building => nextUpdateTime.AddCandidateTime(building.endDateTime));
        return buildings.Count(NeedsAttention);
    }

    static bool NeedsAttention(BuildingSaveData building)
    {
        if (building.IsUpgradeInProgress())
            return building.CheckEndDateTime(GameTimeController.GetServerCurrentTime());
        return UpgradeBuildingNotificationsTriggerComponent.CanStartMajorUpgrade(building);
    }
}
