namespace Vantor;

public sealed class GlobalMarketBadge : BuildingBadge
{
    public override string BuildingIdPrefix => "globalmarket";

    public override EndpointType BuildingDataEndpoint => EndpointType.GetMarketNegotiations;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel) =>
        badgePanel.Add<GlobalMarketNecessaryInteractionNotificationComponent>(static badge =>
        {
            badge.notificationIndicatorType = NotificationIndicatorType.COMPLETE;
            badge.smallBadgeIcon = "check";
        });
}

/// <summary>Badge with the number of the player's deals that have ended.</summary>
public class GlobalMarketNecessaryInteractionNotificationComponent : BuildingBaseNotificationComponent
{
    /// <summary>
    /// Returns whether any of the player's deals has ended. Also lets the deals load again later, because another player may accept an active one.
    /// </summary>
    public override bool CheckActiveNotification()
    {
        var now = Now;
        var itemsOfEndedDeals = new List<RuntimeItemData>();
        badge.CancelScheduledReload();
        foreach (var slot in GameData.GlobalMarket.globalMarketSlots ?? [])
        {
            // leaves out a deal that the player is still creating, because it has no end time yet
            var deal = slot.negotiationSaveData;
            if (deal?.itemData is null)
                continue;
            if (deal.endDateTime is not { } endTime)
                continue;

            if (deal.IsActive(now))
                badge.ScheduleReload(FindNextReloadTime(start: deal.startDateTime ?? endTime, endTime, now));
            else
                itemsOfEndedDeals.Add(deal.itemData);
        }

        return TryShowItemCount(itemsOfEndedDeals);
    }

    /// <summary>A deal is loaded again every hour after its start, and at its end. Returns the next of these times.</summary>
    static DateTime FindNextReloadTime(DateTime start, DateTime end, DateTime now)
    {
        var fullHours = Math.Floor((now - start).TotalHours);
        var nextHour = start.AddHours(fullHours + 1);
        return nextHour < end ? nextHour : end;
    }
}
