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
    /// <summary>Returns whether any of the player's deals has ended. Also schedules when the active deals are loaded again.</summary>
    public override bool CheckActiveNotification()
    {
        var now = Now;
        var itemsOfEndedDeals = new List<RuntimeItemData>();
        badge.CancelScheduledReload();
        foreach (var slot in GameData.GlobalMarket.globalMarketSlots ?? [])
        {
            var deal = slot.negotiationSaveData;
            if (deal?.itemData is null)
                continue;

            // a deal that the player is still creating has no end time yet
            if (deal.endDateTime is not { } endTime)
                continue;

            if (deal.IsActive(now))
                ScheduleReload(startTime: deal.startDateTime ?? endTime, endTime, now);
            else
                itemsOfEndedDeals.Add(deal.itemData);
        }

        return TryShowItemCount(itemsOfEndedDeals);
    }

    /// <summary>Loads an active deal again at its end, and every hour before, because another player may have accepted it.</summary>
    void ScheduleReload(DateTime startTime, DateTime endTime, DateTime now)
    {
        var fullHours = Math.Floor((now - startTime).TotalHours);
        var nextHour = startTime.AddHours(fullHours + 1);
        badge.ScheduleReload(nextHour < endTime ? nextHour : endTime);
    }
}
