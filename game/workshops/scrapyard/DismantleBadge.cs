namespace Vantor;

public sealed class DismantleBadge : BuildingBadge
{
    public override string Building => "dismantle";

    public override void AddTests(SceneObject panel) => panel.Add<DismantleCollectNotificationComponent>(static test => (test.notificationIndicatorType, test.icon) = (NotificationIndicatorType.COMPLETE, "check"));
}

/// <summary>Shows a badge while materials or parts can be collected.</summary>
public class DismantleCollectNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        if (Containers.Get<RuntimeDismantleScriptable>().Data.playerDismantle is not { itemDismantle: { } items, frameDismantle: { } frames })
            return false;
        var now = Now;
        badge.LookAgainAt(items.GetSmallerEndDate());
        badge.LookAgainAt(frames.GetSmallerDateNextDismantle(now));
        (amount, thing) = (1, "material_brick");
        return items.GetMaterialToCollect(now) > 0 || frames.GetAllSlotAmountCollectItems(now) > 0;
    }
}
