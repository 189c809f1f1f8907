namespace Vantor;

public sealed class ScrapyardBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "dismantle";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) => badgePanel.Add<DismantleCollectNotificationComponent>(static badge =>
        (badge.notificationIndicatorType, badge.smallBadgeIcon) = (NotificationIndicatorType.COMPLETE, "check"));
}

/// <summary>Shows a badge while the player can collect materials or parts in the scrapyard.</summary>
public class DismantleCollectNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        if (GameData.Get<RuntimeDismantleScriptable>().Data.playerDismantle is not { itemDismantle: { } items, frameDismantle: { } frames })
            return false;

        var now = Now;
        badge.ScheduleCheck(items.GetSmallerEndDate());
        badge.ScheduleCheck(frames.GetSmallerDateNextDismantle(now));
        badgeNumber = 1;
        largeBadgePicture = "material_brick";
        return items.GetMaterialToCollect(now) > 0 || frames.GetAllSlotAmountCollectItems(now) > 0;
    }
}
