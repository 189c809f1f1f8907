namespace Vantor;

public sealed class GlobalMarketBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "globalmarket";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetMarketNegotiations;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) =>
        badgePanel.Add<GlobalMarketNecessaryInteractionNotificationComponent>(static badge =>
            (badge.notificationIndicatorType, badge.smallBadgeIcon) = (NotificationIndicatorType.COMPLETE, "check"));
}

/// <summary>Badge with the number of the player's deals that have ended.</summary>
public class GlobalMarketNecessaryInteractionNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification()
    {
        var now = Now;
        var ended = new List<RuntimeItemData>();
        badge.buildingLoadAgain?.SetReloadEndpointDate(null);
        foreach (var slot in GameData.Get<RuntimeGlobalMarketScriptable>().Data.globalMarketSlots ?? [])
            // leaves out a deal that the player is still creating, because it has no end time yet
            if (slot.negotiationSaveData is { itemData: { } item, endDateTime: { } end } deal)
                if (!deal.IsActive(now))
                    ended.Add(item);
                else
                    badge.buildingLoadAgain?.SetReloadEndpointDate(FindNextHour(deal.startDateTime ?? end, end, now));
        return ShowItemCount(ended);
    }

    /// <summary>A deal is loaded again every hour after its start, and at its end. Returns the next of these times.</summary>
    static DateTime FindNextHour(DateTime start, DateTime end, DateTime now) =>
        start.AddHours(Math.Floor((now - start).TotalHours) + 1) is var next && next < end ? next : end;
}
