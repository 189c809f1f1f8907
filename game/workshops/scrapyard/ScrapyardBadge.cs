namespace Vantor;

public sealed class ScrapyardBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "dismantle";

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) => badgePanel.Add<DismantleCollectNotificationComponent>(static check =>
    {
        check.notificationIndicatorType = NotificationIndicatorType.COMPLETE;
        check.smallBadgeIcon = "check";
    });
}

/// <summary>Shows a badge while the player can collect materials or parts in the scrapyard.</summary>
public class DismantleCollectNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        var scrapyard = GameData.Scrapyard.playerDismantle;
        var presses = scrapyard?.itemDismantle;
        var crane = scrapyard?.frameDismantle;
        if (presses is null || crane is null)
            return false;

        var now = Now;
        badge.ScheduleCheck(presses.GetSmallerEndDate());
        badge.ScheduleCheck(crane.GetSmallerDateNextDismantle(now));

        badgeNumber = 1;
        largeBadgePicture = "material_brick";
        return presses.GetMaterialToCollect(now) > 0 || crane.GetAllSlotAmountCollectItems(now) > 0;
    }
}
