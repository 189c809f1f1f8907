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
    /// <summary>Returns whether there are materials or parts to collect. Also sets what the badge shows, and when the next check is necessary.</summary>
    public override bool CheckActiveNotification()
    {
        var scrapyard = GameData.Scrapyard.playerDismantle;
        var presses = scrapyard?.itemDismantle;
        var crane = scrapyard?.frameDismantle;
        if (presses is null || crane is null)
            return false;

        var now = Now;
        var nextItemFinishedAt = presses.GetSmallerEndDate();
        var nextPartOffAt = crane.GetSmallerDateNextDismantle(now);
        badge.ScheduleCheck(nextItemFinishedAt);
        badge.ScheduleCheck(nextPartOffAt);

        badgeNumber = 1;
        largeBadgePicture = "material_brick";

        var hasMaterials = presses.GetMaterialToCollect(now) > 0;
        var hasParts = crane.GetAllSlotAmountCollectItems(now) > 0;
        return hasMaterials || hasParts;
    }
}
