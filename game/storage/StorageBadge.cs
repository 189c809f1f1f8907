namespace Vantor;

public sealed class StorageBadge : BuildingBadge
{
    public override string BuildingName => "deposit";

    public override void AddChecks(SceneObject panel) => panel.Add<DepositFullNotificationComponent>(static test => test.icon = "inventory");
}

/// <summary>Badge that is shown while the storage is full.</summary>
public class DepositFullNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() => !Player.playerInventory.HasSpace();
}
