namespace Vantor;

public sealed class StorageBadge : BuildingBadge
{
    public override string Building => "deposit";

    public override void AddTests(SceneObject panel) => panel.Add<DepositFullNotificationComponent>(static test => test.icon = "inventory");
}

/// <summary>No find has room any more.</summary>
public class DepositFullNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() => !Player.playerInventory.HasSpace();
}
