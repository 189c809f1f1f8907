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
    /// <summary>Updates the badge's number and picture. Returns whether there are materials or parts to collect, so that the badge must be visible.</summary>
    public override bool CheckActiveNotification()
    {
        var scrapyard = GameData.Scrapyard.playerDismantle;
        var presses = scrapyard?.itemDismantle;
        var crane = scrapyard?.frameDismantle;
        if (presses is null || crane is null)
            return false;

        var now = Now;
        ScheduleNextUpdate(presses, crane, now);
        badgeNumber = 1;
        largeBadgePicture = "material_brick";

        var hasMaterials = presses.GetMaterialToCollect(now) > 0;
        var hasParts = crane.GetAllSlotAmountCollectItems(now) > 0;
        return hasMaterials || hasParts;
    }

    /// <summary>Lets the badge be updated when the next press finishes, and when the next part comes off the vehicle on the crane.</summary>
    void ScheduleNextUpdate(ItemDismantle presses, FrameDismantle crane, DateTime now)
    {
        badge.ScheduleCheck(presses.GetSmallerEndDate());
        badge.ScheduleCheck(crane.GetSmallerDateNextDismantle(now));
    }
}
