namespace Vantor;

/// <summary>Adds the badge above the storage building in the city.</summary>
public sealed class StorageBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "deposit";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) =>
        badgePanel.Add<DepositFullNotificationComponent>(static check => check.smallBadgeIcon = "inventory");
}

/// <summary>Badge that is shown while the storage is full.</summary>
public class DepositFullNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() => !GameData.Inventory.HasSpace();
}
